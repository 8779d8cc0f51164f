using System.Text.Unicode;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

internal sealed record KeyColumn(string Name, bool IsNumber);

internal sealed record StoredTable(
    string Name,
    IReadOnlyList<string> Columns,
    IReadOnlyList<KeyColumn> Key,
    IReadOnlyList<string> Parents
)
{
    /// <summary>Where its rows are read.</summary>
    public string Place { get; private init; } = Name;

    public static StoredTable Of(SqliteConnection connection, string name)
    {
        var columns = connection
            .Query<(string Name, string Type, int Key)>(
                "SELECT name, type, pk FROM pragma_table_info(@name)",
                new { name }
            )
            .ToList();
        var parents = connection.Query<string>("SELECT \"table\" FROM pragma_foreign_key_list(@name)", new { name });
        return new(
            name,
            columns.ConvertAll(column => column.Name),
            [
                .. columns
                    .Where(column => column.Key > 0)
                    .OrderBy(column => column.Key)
                    .Select(column => new KeyColumn(column.Name, column.Type == "INTEGER")),
            ],
            [.. parents.Where(parent => parent != name)]
        );
    }

    /// <summary>The same rows, without their long texts, as an index holds them. Not every table has one, nor older files.</summary>
    public StoredTable? Again(SqliteConnection connection)
    {
        var index = Name + "_again";
        var columns = connection
            .Query<string?>("SELECT name FROM pragma_index_xinfo(@index)", new { index })
            .Select(column => column ?? Key[0].Name) // the row's own number
            .ToList();
        return columns.Count == 0 ? null : this with { Columns = columns, Place = $"{Name} INDEXED BY {index}" };
    }
}

/// <summary>Copies rows of one table from a damaged file, as far as it can be read.</summary>
internal sealed class RowCopy : IDisposable
{
    public const int Constraint = 19;

    private const int Missing = 1299; // a value that every row has

    private readonly SqliteConnection _from;
    private readonly SqliteCommand _insert;
    private readonly string _select;
    private readonly string _backwards;

    public RowCopy(SqliteConnection from, SqliteConnection to, StoredTable table)
    {
        _from = from;
        var known = StoredTable.Of(from, table.Name).Columns;
        var columns = table.Columns.Where(known.Contains).ToList();
        _select = $"SELECT {string.Join(", ", columns)} FROM {table.Place} WHERE";
        _backwards = $"ORDER BY {string.Join(", ", table.Key.Select(column => $"{column.Name} DESC"))}";
        _insert = to.CreateCommand();
        _insert.CommandText =
            $"INSERT INTO {table.Name} ({string.Join(", ", columns)}) "
            + $"VALUES ({string.Join(", ", columns.Select(column => "@" + column))}) ON CONFLICT DO NOTHING";
        foreach (var column in columns)
            _insert.Parameters.Add(new SqliteParameter { ParameterName = "@" + column });
    }

    /// <param name="condition">Ends with AND, or is empty.</param>
    /// <returns>Whether every row could be read.</returns>
    public bool Run(string condition, bool fromTheEnd = false)
    {
        if (_insert.Parameters.Count == 0)
            return true; // the damaged file is older than this table
        using var command = _from.CreateCommand();
        command.CommandText = $"{_select} {condition} true {(fromTheEnd ? _backwards : "")}";
        var isWhole = true;
        try
        {
            using var rows = command.ExecuteReader();
            while (rows.Read())
            {
                for (var i = 0; i < rows.FieldCount; i++)
                    _insert.Parameters[i].Value = rows.GetValue(i);
                isWhole &= HasSoundTexts(rows) && Insert();
            }
            return isWhole;
        }
        catch (SqliteException e) when (Database.IsDamage(e))
        {
            return false;
        }
    }

    public void Dispose() => _insert.Dispose();

    /// <summary>SQLite itself notices no damage in the midst of a text.</summary>
    public static bool HasSoundTexts(SqliteDataReader row)
    {
        for (var i = 0; i < row.FieldCount; i++)
        {
            if (row.GetFieldType(i) != typeof(string) || row.IsDBNull(i))
                continue;
            var text = row.GetFieldValue<byte[]>(i);
            if (text.Contains((byte)0) || !Utf8.IsValid(text))
                return false;
        }
        return true;
    }

    /// <returns>Whether the row was as it had been written.</returns>
    private bool Insert()
    {
        try
        {
            _insert.ExecuteNonQuery();
            return true;
        }
        catch (SqliteException e) when (e.SqliteErrorCode == Constraint)
        {
            return e.SqliteExtendedErrorCode != Missing; // else what it belongs to is lost
        }
    }
}
