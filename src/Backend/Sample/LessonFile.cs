using System.Globalization;

namespace Zorvishek.Backend.Sample;

/// <param name="Theme">A group or a kind of pictures.csv.</param>
/// <param name="Video">The number of its film; 0 for none.</param>
/// <param name="Games">Each game's first word and what follows its colon.</param>
public sealed record LessonLine(string Name, string Theme, int Video, IReadOnlyList<(string Word, string Text)> Games)
{
    public bool IsTest => Name.StartsWith("Тест", StringComparison.Ordinal);
}

/// <summary>
/// Reads the weeks of a programme:
/// <code>
/// Неделя 1
/// Кто живёт рядом | Домашние животные | 101
///   найди: корова
///   пары
/// </code>
/// A lesson without games of its own gets five about its theme.
/// </summary>
public static class LessonFile
{
    public static List<List<LessonLine>> Read(string path)
    {
        List<List<LessonLine>> weeks = [];
        foreach (var line in File.ReadLines(path).Where(line => line.Trim() != "" && line[0] != '#'))
        {
            if (line.StartsWith("Неделя", StringComparison.Ordinal))
                weeks.Add([]);
            else if (line[0] == ' ')
                ((List<(string, string)>)weeks[^1][^1].Games).Add(Game(line));
            else
                weeks[^1].Add(Lesson(line));
        }
        return weeks;
    }

    private static LessonLine Lesson(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        return new LessonLine(
            parts[0],
            parts[1],
            parts.Length > 2 ? int.Parse(parts[2], CultureInfo.InvariantCulture) : 0,
            new List<(string, string)>()
        );
    }

    private static (string, string) Game(string line)
    {
        var parts = line.Split(':', 2, StringSplitOptions.TrimEntries);
        return (parts[0], parts.ElementAtOrDefault(1) ?? "");
    }
}
