using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// How a file is built: noted beside it for the day on which it can't tell any more. No two need to be alike, since a removed
/// account makes the others move together.
/// </summary>
/// <param name="Steps">The numbers of those that it has taken.</param>
internal sealed record Layout(IReadOnlyList<int> Steps, IReadOnlyList<Layout.Entry> Directory)
{
    public static Layout Of(SqliteConnection connection) =>
        new(
            Schema.Taken(connection),
            connection.Query<Entry>("SELECT type, name, tbl_name, rootpage, sql FROM sqlite_master").AsList()
        );

    /// <param name="notes">Beside the first families' files there are none, and those are all built alike.</param>
    public static Layout Read(string notes)
    {
        if (notes != "")
            return JsonSerializer.Deserialize<Layout>(notes)!;
        using var connection = Rescue.Open(":memory:", SqliteOpenMode.Memory);
        connection.Execute(Schema.Current.First);
        return Of(connection);
    }

    public override string ToString() => JsonSerializer.Serialize(this);

    /// <summary>A row of SQLite's own table of tables and indexes.</summary>
    public sealed record Entry(string Type, string Name, string TblName, long Rootpage, string? Sql);
}
