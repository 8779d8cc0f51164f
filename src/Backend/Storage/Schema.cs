using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

public sealed record SchemaStep(int Number, string Sql);

/// <summary>
/// The file's tables grow by numbered steps, so that the files of all earlier versions get what is new.
/// <para>
/// To change a table, add a file with the next number to the folder Schema, for instance with "ALTER TABLE tokens ADD COLUMN
/// …". The numbers may have gaps; a school takes what it lacks, in their order. Never edit a step that has landed: schools
/// that have taken it take it no more. Foreign keys are off meanwhile, so a step may replace a table, but must itself delete
/// what refers to a deleted row.
/// </para>
/// </summary>
public sealed class Schema(IReadOnlyList<SchemaStep> steps)
{
    public static Schema Current { get; } = new([.. Written()]);

    private IEnumerable<int> Numbers => steps.Select(step => step.Number);

    /// <summary>
    /// A table of its own tells, since the file's user_version counts the changes of the programme. The first families'
    /// files lack it: they take the first step as well, which leaves alone what is there.
    /// </summary>
    public static IReadOnlyList<int> Taken(SqliteConnection connection) =>
        connection.ExecuteScalar<bool>("SELECT count(*) FROM sqlite_master WHERE name = 'schema_steps'")
            ? connection.Query<int>("SELECT number FROM schema_steps").AsList()
            : [];

    /// <summary>The form of a file that has taken these steps.</summary>
    public Schema After(IReadOnlyList<int> taken) => new([steps[0], .. steps.Skip(1).Except(Missing(taken))]);

    /// <summary>Takes the steps that the file still lacks. One that was broken off is taken again from its beginning.</summary>
    /// <exception cref="NewerSchoolException">The file is left as it is.</exception>
    public void Prepare(SqliteConnection connection)
    {
        if (Missing(Taken(connection)).Count == 0)
            return;

        connection.Execute("PRAGMA foreign_keys = OFF"); // or dropping a table would delete all that refers to it
        while (TakeNext(connection)) { }
        connection.Execute("PRAGMA foreign_keys = ON");
    }

    private bool TakeNext(SqliteConnection connection)
    {
        using var transaction = connection.BeginTransaction(); // another program of the same school may be at it, too
        if (Missing(Taken(connection)) is not [var next, ..])
            return false;

        connection.Execute(next.Sql);
        connection.Execute(
            """
            CREATE TABLE IF NOT EXISTS schema_steps (number INTEGER PRIMARY KEY);
            INSERT INTO schema_steps (number) VALUES (@Number)
            """,
            next
        );
        transaction.Commit();
        return true;
    }

    private List<SchemaStep> Missing(IReadOnlyList<int> taken) =>
        taken.Except(Numbers).Any()
            ? throw new NewerSchoolException()
            : [.. steps.Where(step => !taken.Contains(step.Number))];

    private static IEnumerable<SchemaStep> Written()
    {
        const string folder = "Schema/";
        var assembly = typeof(Schema).Assembly;
        return assembly
            .GetManifestResourceNames()
            .Where(name => name.StartsWith(folder, StringComparison.Ordinal))
            .Select(name =>
            {
                using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
                var number = Path.GetFileNameWithoutExtension(name[folder.Length..]);
                return new SchemaStep(int.Parse(number, CultureInfo.InvariantCulture), reader.ReadToEnd());
            })
            .OrderBy(step => step.Number);
    }
}

/// <summary>An older program would misunderstand the file, and spoil it.</summary>
public sealed class NewerSchoolException()
    : InvalidOperationException("A newer version of the program has kept this school: only that one can open it.");
