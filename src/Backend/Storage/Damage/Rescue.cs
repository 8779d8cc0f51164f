using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// Puts a sound file in the place of a damaged one, with all that could still be read. Whenever it is broken off, the
/// next start goes on with it, and at no moment is there a school that has lost what could be saved.
/// </summary>
/// <param name="notes">What <see cref="Layout"/> told of the file while it was sound.</param>
internal sealed class Rescue(string path, string notes)
{
    /// <summary>The document that tells the sample programme which tables have lost a part.</summary>
    public const string Losses = "losses";

    private const string Unfinished = ".unfinished";
    private const string Ready = ".rescued";

    /// <summary>A file, its log, and the log's index, which a new file must not find.</summary>
    private static readonly string[] s_parts = ["", "-wal", "-shm"];

    /// <returns>Where the damaged file is kept with its log; none when the file is sound.</returns>
    public string? Run()
    {
        if (TakePlace() is { } kept)
            return kept;
        if (!File.Exists(path) || IsSound())
            return null;

        var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        Fill(aside + Unfinished);
        File.Move(aside + Unfinished, aside + Ready);
        return TakePlace();
    }

    /// <summary>The damaged files of all times: nobody can take a single family out of them.</summary>
    public static void RemoveKept(string path)
    {
        foreach (var kept in Directory.GetFiles(Path.GetDirectoryName(path)!, $"{Path.GetFileName(path)}.damaged-*"))
            File.Delete(kept);
    }

    private bool IsSound()
    {
        try
        {
            using var connection = Open(path, SqliteOpenMode.ReadOnly);
            return connection.ExecuteScalar<string>("PRAGMA integrity_check(1)") == "ok" && HasSoundTexts(connection);
        }
        catch (SqliteException e) when (Database.IsDamage(e))
        {
            return false;
        }
    }

    /// <summary>The records have hashes by which they are looked over later: they are nearly the whole file.</summary>
    private static bool HasSoundTexts(SqliteConnection connection)
    {
        var texts = connection.Query<(string Table, string Columns)>(
            """
            SELECT t.name, group_concat(c.name) FROM sqlite_master t JOIN pragma_table_info(t.name) c
            WHERE t.type = 'table' AND t.name NOT IN ('records', 'sqlite_sequence') AND c.type = 'TEXT' GROUP BY t.name
            """
        );
        foreach (var (table, columns) in texts)
        {
            using var command = connection.CreateCommand();
            command.CommandText = $"SELECT {columns} FROM {table}";
            using var rows = command.ExecuteReader();
            while (rows.Read())
            {
                if (!RowCopy.HasSoundTexts(rows))
                    return false;
            }
        }
        return true;
    }

    private void Fill(string file)
    {
        var noted = Layout.Read(notes);
        var copy = file + "-copy";
        var source = path; // it is only read, which leaves its log alone, too
        if (!HasDirectory())
        {
            File.Copy(path, copy);
            if (File.Exists(path + "-wal"))
                File.Copy(path + "-wal", copy + "-wal");
            LostDirectory.Restore(copy, file, noted);
            source = copy;
        }
        using (var damaged = Open(source, SqliteOpenMode.ReadOnly))
        using (var rescued = Open(file, SqliteOpenMode.ReadWriteCreate))
        {
            // the steps that it lacks come later: they are meant for its rows, too
            Schema.Current.After(StepsOf(damaged) ?? noted.Steps).Prepare(rescued);
            using var transaction = rescued.BeginTransaction();
            var losses = new Salvage(damaged, rescued).CarryOver();
            rescued.Execute(
                """
                DELETE FROM documents WHERE name = 'sample'; -- so that it is brought again
                INSERT OR REPLACE INTO documents (name, json) VALUES (@Losses, @json)
                """,
                new { Losses, json = JsonSerializer.Serialize(losses) }
            );
            transaction.Commit();
        }
        foreach (var part in s_parts)
            File.Delete(copy + part);
    }

    private static IReadOnlyList<int>? StepsOf(SqliteConnection damaged)
    {
        try
        {
            return Schema.Taken(damaged);
        }
        catch (SqliteException e) when (Database.IsDamage(e))
        {
            return null;
        }
    }

    private bool HasDirectory()
    {
        try
        {
            using var connection = Open(path, SqliteOpenMode.ReadOnly);
            return connection.ExecuteScalar<bool>("SELECT count(*) FROM sqlite_master");
        }
        catch (SqliteException e) when (Database.IsDamage(e))
        {
            return false;
        }
    }

    private string? TakePlace()
    {
        var (folder, name) = (Path.GetDirectoryName(path)!, Path.GetFileName(path));
        foreach (var unfinished in Directory.GetFiles(folder, $"{name}.damaged-*{Unfinished}*"))
            File.Delete(unfinished);
        if (Directory.GetFiles(folder, $"{name}.damaged-*{Ready}") is not [var ready, ..])
            return null;

        var aside = ready[..^Ready.Length];
        foreach (var part in s_parts)
            if (File.Exists(path + part))
                File.Move(path + part, aside + part);
        File.Move(ready, path);
        return aside;
    }

    internal static SqliteConnection Open(string file, SqliteOpenMode mode)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = file,
                Mode = mode,
                ForeignKeys = true,
                Pooling = false,
            }.ToString()
        );
        connection.Open();
        return connection;
    }
}
