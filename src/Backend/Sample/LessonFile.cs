using System.Globalization;

namespace Zorvishek.Backend.Sample;

/// <param name="Words">What it is about: first what the child surely knows, last what is new.</param>
/// <param name="Film">The number of its film.</param>
/// <param name="Games">Each game's first word and what follows its colon.</param>
/// <param name="Place">File and line, for whoever has to mend it.</param>
public sealed record LessonLine(
    string Name,
    IReadOnlyList<string> Words,
    int Film,
    IReadOnlyList<(string Word, string Text)> Games,
    string Place = ""
)
{
    /// <summary>Shown below the name, in additional programmes only.</summary>
    public string Theme { get; init; } = "";

    public bool IsTest => Name.StartsWith("Тест", StringComparison.Ordinal);
}

/// <summary>
/// Reads the weeks of a programme:
/// <code>
/// Неделя 1
/// Кто живёт рядом | кошка, собака + корова | 103
///   найди: корова
///   пары
/// </code>
/// A lesson without games of its own gets the five of its subject.
/// </summary>
public static class LessonFile
{
    public static List<List<LessonLine>> Read(string path)
    {
        List<List<LessonLine>> weeks = [];
        foreach (var (index, line) in File.ReadLines(path).Index())
        {
            if (line.Trim() == "" || line[0] == '#')
                continue;
            if (line.StartsWith("Неделя", StringComparison.Ordinal))
                weeks.Add([]);
            else if (line[0] == ' ')
                ((List<(string, string)>)weeks[^1][^1].Games).Add(Game(line));
            else
                weeks[^1].Add(Lesson(line, $"{Path.GetFileName(path)}:{index + 1}"));
        }
        return weeks;
    }

    private static LessonLine Lesson(string line, string place)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        return new LessonLine(
            parts[0],
            parts[1].Split([", ", " + "], StringSplitOptions.TrimEntries),
            int.Parse(parts[2], CultureInfo.InvariantCulture),
            new List<(string, string)>(),
            place
        )
        {
            Theme = parts.ElementAtOrDefault(3) ?? "",
        };
    }

    private static (string, string) Game(string line)
    {
        var parts = line.Split(':', 2, StringSplitOptions.TrimEntries);
        return (parts[0], parts.ElementAtOrDefault(1) ?? "");
    }
}
