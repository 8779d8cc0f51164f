namespace Zorvishek.Backend.Sample;

/// <summary>One line of a table of tasks.</summary>
/// <param name="Spoken">With the stresses that the narrator needs.</param>
/// <param name="Columns">What follows the task.</param>
public sealed record SampleTask(int Group, string Spoken, IReadOnlyList<string> Columns)
{
    public string Text => Spoken.Replace("+", "", StringComparison.Ordinal);
}

/// <summary>Tasks that somebody has written, a table for each kind of game.</summary>
public sealed class Tasks(string folder)
{
    private readonly Dictionary<string, List<SampleTask>> _tables = [];

    public SampleTask Find(string table, string text)
    {
        if (!_tables.TryGetValue(table, out var tasks))
            _tables[table] = tasks = Read(table);
        return tasks.Find(task => task.Text == text)
            ?? throw new InvalidDataException($"{table}.csv has no task «{text}».");
    }

    /// <summary>The words of a column.</summary>
    public static string[] Words(string column) => column.Split(", ", StringSplitOptions.RemoveEmptyEntries);

    private List<SampleTask> Read(string table)
    {
        var lines = File.ReadLines(Path.Combine(folder, "tasks", table + ".csv"))
            .Select(line => line.Split(';'))
            .ToList();
        var task = Array.IndexOf(lines[0], "task");
        return
        [
            .. lines
                .Skip(1)
                .Select(line => new SampleTask(
                    line[0][0] - '0',
                    line[task],
                    [.. line.Where((_, i) => i > 0 && i != task)]
                )),
        ];
    }
}
