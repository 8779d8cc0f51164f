using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// The file's tables grow by numbered steps, so that the files of all earlier versions get what is new.
/// <para>
/// To change a table, add the next number to the folder Schema: "3.sql" with "ALTER TABLE tokens ADD COLUMN …". Never edit a
/// step that has landed: files that have taken it take it no more. Foreign keys are off meanwhile, so a step may replace a
/// table, but must itself delete what refers to a deleted row.
/// </para>
/// </summary>
public sealed class Schema(IReadOnlyList<string> steps)
{
    public static Schema Current { get; } = new([.. Written()]);

    /// <summary>The tables of the first families.</summary>
    public string First => steps[0];

    /// <summary>The form of a file that may be damaged.</summary>
    public Schema Of(SqliteConnection connection)
    {
        try
        {
            return new([.. steps.Take(Math.Max(Taken(connection), 1))]);
        }
        catch (SqliteException e) when (Database.IsDamage(e))
        {
            return this;
        }
    }

    /// <summary>Takes the steps that the file still lacks. One that was broken off is taken again from its beginning.</summary>
    /// <exception cref="NewerSchoolException">The file is left as it is.</exception>
    public void Prepare(SqliteConnection connection)
    {
        if (Taken(connection) == steps.Count)
            return;

        connection.Execute("PRAGMA foreign_keys = OFF"); // or dropping a table would delete all that refers to it
        while (TakeNext(connection)) { }
        connection.Execute("PRAGMA foreign_keys = ON");
    }

    private bool TakeNext(SqliteConnection connection)
    {
        using var transaction = connection.BeginTransaction(); // another program of the same school may be at it, too
        var taken = Taken(connection);
        if (taken == steps.Count)
            return false;

        connection.Execute(steps[taken]);
        connection.Execute(
            """
            CREATE TABLE IF NOT EXISTS schema_steps (number INTEGER PRIMARY KEY);
            INSERT INTO schema_steps (number) VALUES (@number)
            """,
            new { number = taken + 1 }
        );
        transaction.Commit();
        return true;
    }

    /// <summary>
    /// A table of its own tells, since the file's user_version counts the changes of the programme. The first families'
    /// files lack it: they take the first step as well, which leaves alone what is there.
    /// </summary>
    private int Taken(SqliteConnection connection)
    {
        var isNoted = connection.ExecuteScalar<bool>("SELECT count(*) FROM sqlite_master WHERE name = 'schema_steps'");
        var taken = isNoted ? connection.ExecuteScalar<int>("SELECT max(number) FROM schema_steps") : 0;
        return taken <= steps.Count ? taken : throw new NewerSchoolException();
    }

    private static IEnumerable<string> Written()
    {
        var assembly = typeof(Schema).Assembly;
        for (var number = 1; assembly.GetManifestResourceStream($"Schema/{number}.sql") is { } file; number++)
        {
            using var reader = new StreamReader(file);
            yield return reader.ReadToEnd();
        }
    }
}

/// <summary>An older program would misunderstand the file, and spoil it.</summary>
public sealed class NewerSchoolException()
    : InvalidOperationException("A newer version of the program has kept this school: only that one can open it.");
