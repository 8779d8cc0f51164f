using System.Buffers.Binary;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// The pages that tell where each table begins. A bad spot there closes the whole file, though it has hit no row; and the
/// first page is written most often, so it is the likeliest to break.
/// </summary>
internal static class LostDirectory
{
    private const int PageSize = 4096;

    // places in the file's head, as SQLite's description of its format has them
    private const int Journal = 18;
    private const int PageCount = 28;
    private const int FreePages = 32;
    private const int Head = 100;

    private const byte WriteAhead = 2;
    private const byte Inner = 5;

    /// <summary>
    /// Takes the directory of a new file: the tables of the first step begin on the same pages in every school. Those of
    /// later steps don't, and are left out.
    /// </summary>
    /// <param name="copy">Of the damaged file.</param>
    /// <param name="scratch">A path for the new file.</param>
    /// <param name="form">That of the damaged file.</param>
    public static void Restore(string copy, string scratch, Schema form)
    {
        var first = Make(scratch, connection => connection.Execute(Schema.Current.First));
        var pages = File.ReadAllBytes(scratch);
        var last = Make(scratch, form.Prepare);
        File.Delete(scratch);

        using (var file = File.OpenWrite(copy))
        {
            pages[Journal] = pages[Journal + 1] = WriteAhead;
            BinaryPrimitives.WriteInt32BigEndian(pages.AsSpan(PageCount), (int)(file.Length / PageSize));
            pages.AsSpan(FreePages, 8).Clear();
            foreach (var page in DirectoryOf(pages))
            {
                file.Position = (page - 1L) * PageSize;
                file.Write(pages, (page - 1) * PageSize, PageSize);
            }
        }

        var kept = last.Where(entry => first.Exists(e => (e.Name, e.Page) == (entry.Name, entry.Page))).ToList();
        using var connection = Rescue.Open(copy, SqliteOpenMode.ReadWrite);
        connection.Execute("PRAGMA writable_schema = ON");
        connection.Execute("UPDATE sqlite_master SET sql = @Sql WHERE name = @Name", kept); // columns may have changed
        connection.Execute(
            "DELETE FROM sqlite_master WHERE name NOT IN @names",
            new { names = kept.Select(e => e.Name) }
        );
    }

    private static List<Entry> Make(string file, Action<SqliteConnection> fill)
    {
        File.Delete(file);
        using var connection = Rescue.Open(file, SqliteOpenMode.ReadWriteCreate);
        fill(connection);
        return connection.Query<Entry>("SELECT name, rootpage AS page, sql FROM sqlite_master").AsList();
    }

    /// <summary>The first page, and those that it names when the directory is too long for one.</summary>
    private static IEnumerable<int> DirectoryOf(byte[] pages)
    {
        yield return 1;
        if (pages[Head] != Inner)
            yield break;
        yield return BinaryPrimitives.ReadInt32BigEndian(pages.AsSpan(Head + 8));
        for (var entry = 0; entry < BinaryPrimitives.ReadInt16BigEndian(pages.AsSpan(Head + 3)); entry++)
        {
            var place = BinaryPrimitives.ReadUInt16BigEndian(pages.AsSpan(Head + 12 + 2 * entry));
            yield return BinaryPrimitives.ReadInt32BigEndian(pages.AsSpan(place));
        }
    }

    private sealed record Entry(string Name, long Page, string? Sql);
}
