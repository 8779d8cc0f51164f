namespace Zorvishek.Backend.Sample;

/// <summary>One line of a table of tasks.</summary>
/// <param name="Spoken">With the stresses that the narrator needs.</param>
/// <param name="Columns">All others.</param>
public sealed record SampleTask(int Group, string Spoken, IReadOnlyList<string> Columns)
{
    public string Text => Spoken.Replace("+", "", StringComparison.Ordinal);
}

/// <summary>Tasks that somebody has written, a table for each kind of game, and other tables of the sample.</summary>
public sealed class Tasks(string folder)
{
    private readonly Dictionary<string, List<string[]>> _tables = [];

    public SampleTask Find(string table, string text)
    {
        var column = Array.IndexOf(Lines($"tasks/{table}.csv").First().Split(';'), "task");
        return Table($"tasks/{table}")
                .Select(line => new SampleTask(
                    line[0][0] - '0',
                    line[column],
                    [.. line[1..column], .. line[(column + 1)..]]
                ))
                .FirstOrDefault(task => task.Text == text)
            ?? throw new InvalidDataException($"{table}.csv has no task «{text}».");
    }

    /// <summary>The words of a column.</summary>
    public static string[] Words(string column) => column.Split(", ", StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The cells of a table's lines, without its head.</summary>
    public List<string[]> Table(string name)
    {
        if (!_tables.TryGetValue(name, out var lines))
            _tables[name] = lines = [.. Lines(name + ".csv").Skip(1).Select(line => line.Split(';'))];
        return lines;
    }

    public IEnumerable<string> Lines(string file) => File.ReadLines(Path.Combine(folder, file));
}
