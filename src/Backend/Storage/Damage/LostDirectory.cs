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

    private const byte WriteAhead = 2;

    /// <param name="copy">Of the damaged file.</param>
    /// <param name="scratch">A path for a file that is needed meanwhile.</param>
    public static void Restore(string copy, string scratch, Layout layout)
    {
        using (var empty = Rescue.Open(scratch, SqliteOpenMode.ReadWriteCreate))
            empty.Execute("CREATE TABLE first (id); DROP TABLE first"); // a file that never had a table has no head
        var head = File.ReadAllBytes(scratch).AsSpan(0, PageSize);
        File.Delete(scratch);

        head[Journal] = head[Journal + 1] = WriteAhead;
        head[PageCount..(FreePages + 8)].Clear(); // SQLite then counts the pages, and takes none for free
        using (var file = File.OpenWrite(copy))
            file.Write(head);

        using var connection = Rescue.Open(copy, SqliteOpenMode.ReadWrite);
        connection.Execute("PRAGMA writable_schema = ON");
        connection.Execute(
            """
            INSERT INTO sqlite_master (type, name, tbl_name, rootpage, sql)
            VALUES (@Type, @Name, @TblName, @Rootpage, @Sql)
            """,
            layout.Directory
        );
    }
}
