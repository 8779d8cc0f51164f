using System.Globalization;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Turns a line of a lesson's file into a game. A new kind of game brings one such class and an entry in
/// <see cref="GameKinds"/>; it needs no class of the program, only the names of the stored members.
/// </summary>
public interface IGameKind
{
    /// <summary>The number of the program's game type; 10 is the pairs game.</summary>
    int Type { get; }

    /// <summary>The words that begin its lines.</summary>
    IReadOnlyList<string> Words { get; }

    SampleGame Make(GameLine line);
}

/// <summary>Such as "найди: корова" in a lesson for children of three.</summary>
/// <param name="Lesson">The words of the lesson; the last one is new.</param>
/// <param name="IsLate">Whether the child has had some weeks to practise.</param>
/// <param name="Random">The same for the same line, or the records would change at every start.</param>
public sealed record GameLine(
    string Word,
    string Text,
    IReadOnlyList<string> Lesson,
    int Age,
    bool IsLate,
    Pictures Pictures,
    Questions Questions,
    Tasks Tasks,
    Func<Picture, int> RecordOf,
    Random Random
)
{
    /// <summary>From how many pictures the child chooses.</summary>
    public int Choices =>
        Age switch
        {
            <= 2 => IsLate ? 3 : 2,
            3 => IsLate ? 4 : 3,
            4 => 4,
            _ => IsLate ? 6 : 5,
        };

    /// <summary>The picture of a word or a number.</summary>
    public Picture PictureOf(string word) =>
        char.IsDigit(word[0]) ? Pictures.Digit(int.Parse(word, CultureInfo.InvariantCulture)) : Pictures.Word(word);

    public int RecordOfDrawing(string name) => RecordOf(Drawn(name, name));

    /// <summary>A word's picture, or one that <see cref="Drawings.Art.Draw"/> makes: "красный круг", "рыба*3".</summary>
    public Picture Named(string name) => WordOf(name) ?? Drawn(name, name);

    /// <summary>The words of the line, else those of the lesson that fit, with others beside them until there are enough.</summary>
    public IReadOnlyList<Picture> Own(int count, Func<Picture, bool>? fits = null)
    {
        fits ??= _ => true;
        var named = (Text == "" ? Lesson : Tasks.Words(Text)).Select(Named).Distinct().Reverse().ToList();
        var own = named.FindAll(picture => Text != "" || fits(picture));
        var groups = named.Select(picture => picture.Group).Where(group => group != "").Distinct().ToList();
        var others = Shuffle(groups.SelectMany(group => Pictures.Theme(group, Age)))
            .Concat(Shuffle(Pictures.Theme(named[0].Kind, Age).Where(picture => picture.IsThing)))
            .Where(fits);
        foreach (var other in others.TakeWhile(_ => own.Count < count))
            if (!own.Exists(picture => Pictures.AreAlike(picture, other)))
                own.Add(other);
        return Text == "" ? own[..Math.Min(count, own.Count)] : own;
    }

    /// <summary>A picture for a tile that <see cref="Drawings.Art.Draw"/> makes.</summary>
    public static Picture Drawn(string drawing, string word) =>
        new(drawing, word, word, Gender: "", Group: "", Kind: "", Age: 0) { IsDrawn = true };

    public T[] Shuffle<T>(IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        Random.Shuffle(shuffled);
        return shuffled;
    }

    private Picture? WordOf(string name) => Pictures.All.FirstOrDefault(picture => picture.Word == name);
}

/// <param name="Spoken">The task with the stresses that the narrator needs; sample/speech holds its sound.</param>
/// <param name="Parts">What the child sees, as authors read it: the pictures of each part of the task.</param>
public sealed record SampleGame(
    string ClassName,
    string Title,
    string Spoken,
    IReadOnlyList<Part> Parts,
    Action<GraphObject> AddMembers
)
{
    /// <summary>For its tile; else it shows a word of the lesson, or what kind of game it is.</summary>
    public Picture? Tile { get; init; }

    /// <summary>The new word that the task says before anybody asks for it.</summary>
    public string? Named { get; init; }

    /// <summary>How often a child has to tap, drag or draw; for a song, its seconds.</summary>
    public required int Steps { get; init; }

    /// <summary>What is heard instead of the task: a file of songs/.</summary>
    public string? Song { get; init; }

    /// <summary>The file of what is heard; that of a task is named by its words.</summary>
    public string Sound =>
        Song is null
            ? $"speech/{string.Concat(Task.Where(c => char.IsLetterOrDigit(c) || c == ' '))}.ogg"
            : $"songs/{Song}.ogg";

    /// <summary>The task as it is shown.</summary>
    public string Task => Spoken.Replace("+", "", StringComparison.Ordinal);
}

/// <param name="Name">Such as "верно", or the label of a box.</param>
public sealed record Part(string Name, IReadOnlyList<Picture> Pictures)
{
    public const string Target = "образец";
    public const string Right = "верно";
    public const string Wrong = "неверно";
}

internal static class Spoken
{
    /// <summary>"А, О и М".</summary>
    public static string List(IReadOnlyList<string> words) =>
        words.Count < 2 ? words[0] : $"{string.Join(", ", words.SkipLast(1))} и {words[^1]}";

    public static string Capital(string text)
    {
        var first = text[0] == '+' ? 1 : 0;
        return text[..first] + char.ToUpperInvariant(text[first]) + text[(first + 1)..];
    }
}

public static class GameKinds
{
    public static readonly IReadOnlyList<IGameKind> All =
    [
        new ChooseGame(),
        new CountGame(),
        new ReadingGame(),
        new PairsGame(),
        new SortingGame(),
        new RowGame(["ряд"], 12, "RestoreRow", "Восстанови ряд"),
        new RowGame(["порядок", "рост", "узор"], 1, "RestoreCards", "Восстанови картинки"),
        new RowGame(["слово"], 13, "CollectWord", "Собери слово"),
        new LinesGame(),
        new BalloonsGame(),
        new FigureGame(),
        new SongGame(),
        new ColouringGame(),
        new LetterGame("обведи", 2, "DrawLetter", "Обведи букву"),
        new LetterGame("закрась", 3, "PaintLetter", "Раскрась букву"),
        new JigsawGame(),
        new LetterGame("образец", 15, "SamplesInWords", "Обведи по точкам"),
        new PlainGame(),
    ];

    public static IGameKind Of(string word) =>
        All.FirstOrDefault(kind => kind.Words.Contains(word))
        ?? throw new InvalidDataException($"No kind of game begins with «{word}».");
}
