using System.Globalization;

namespace Zorvishek.Backend.Sample;

/// <summary>One line of pictures.csv.</summary>
/// <param name="Say">The word for the narrator, with its stress where the voice gets it wrong.</param>
/// <param name="Age">From this age most children know the word.</param>
public sealed record Picture(string File, string Word, string Say, string Group, string Kind, int Age)
{
    /// <summary>The picture in a question after "где", so that the word stands as it is.</summary>
    public string Asked => Ask(Word);

    public string AskedAloud => Ask(Say);

    private string Ask(string word) =>
        (Group, Word) switch
        {
            ("Цвета", _) => $"{word} цвет",
            ("Цифры", "десять") => $"число {word}",
            ("Цифры", _) => $"цифра {word}",
            _ => word,
        };
}

public sealed class Pictures
{
    private readonly List<Picture> _all;
    private readonly List<HashSet<string>> _alike;

    public Pictures(string folder)
    {
        _alike =
        [
            .. File.ReadLines(Path.Combine(folder, "alike.txt"))
                .Where(line => line[0] != '#')
                .Select(line => line.Split(", ").ToHashSet()),
        ];
        _all =
        [
            .. File.ReadLines(Path.Combine(folder, "pictures.csv"))
                .Skip(1)
                .Select(line => line.Split(','))
                .Select(c => new Picture(c[0], c[1], c[2], c[4], c[5], int.Parse(c[6], CultureInfo.InvariantCulture))),
        ];
    }

    public IReadOnlyList<Picture> All => _all;

    public Picture Word(string word) =>
        _all.Find(picture => picture.Word == word)
        ?? throw new InvalidDataException($"There is no picture of «{word}».");

    /// <summary>
    /// What children of this age know of a theme: a group or a whole kind. Where that is less than
    /// <paramref name="atLeast"/>, the next words that they will learn join in.
    /// </summary>
    public List<Picture> Theme(string theme, int age, int atLeast)
    {
        var words = _all.Where(p => p.Group == theme || p.Kind == theme).OrderBy(p => p.Age).ToList();
        if (words.Count == 0)
            throw new InvalidDataException($"There is no theme «{theme}».");
        return [.. words.Take(Math.Max(atLeast, words.Count(p => p.Age <= age)))];
    }

    /// <summary>Whether a child who is asked for one may rightly choose the other.</summary>
    public bool AreAlike(Picture one, Picture other) =>
        one == other || _alike.Exists(words => words.Contains(one.Word) && words.Contains(other.Word));

    /// <summary>Surely wrong answers: groups of one kind overlap, kinds do not.</summary>
    public List<Picture> Strangers(IEnumerable<Picture> right, int age)
    {
        var kinds = right.Select(p => p.Kind).ToHashSet();
        return [.. _all.Where(p => p.Age <= age && !kinds.Contains(p.Kind) && !Traps.Contains(p.Word))];
    }

    /// <summary>Things that children rightly put with another kind too.</summary>
    private static readonly HashSet<string> Traps = ["рыба", "курица", "гриб", "машина", "замок", "креветка", "краб"];
}
