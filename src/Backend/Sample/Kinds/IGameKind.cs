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
/// <param name="RecordOfDrawing">Of a picture by a name that <see cref="Drawings.Art.Draw"/> knows.</param>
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
    Func<string, int> RecordOfDrawing,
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

    /// <summary>Of a word's picture, or of one made of words: "рыба", "рыба*3", "красный круг".</summary>
    public int RecordOfName(string name) => WordOf(name) is { } word ? RecordOf(word) : RecordOfDrawing(name);

    /// <summary>The words among these names, for the game's tile; if there are none, those of the lesson.</summary>
    public IReadOnlyList<Picture> TilesOf(IEnumerable<string> names) =>
        names.Select(WordOf).OfType<Picture>().ToList() is { Count: > 0 } words
            ? words
            : [.. Lesson.Select(WordOf).OfType<Picture>()];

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
/// <param name="Tiles">Pictures for the game's tile, the best first: a lesson shows each only once.</param>
public sealed record SampleGame(
    string ClassName,
    string Title,
    string Spoken,
    IReadOnlyList<Picture> Tiles,
    Action<GraphObject> AddMembers
)
{
    /// <summary>What is heard instead of the task: a file of songs/.</summary>
    public string? Song { get; init; }

    /// <summary>The task as it is shown.</summary>
    public string Task => Spoken.Replace("+", "", StringComparison.Ordinal);
}

public static class GameKinds
{
    public static readonly IReadOnlyList<IGameKind> All =
    [
        new ChooseGame(),
        new CountGame(),
        new PairsGame(),
        new SortingGame(),
        new RowGame("ряд", 12, "RestoreRow", "Восстанови ряд"),
        new RowGame("порядок", 1, "RestoreCards", "Восстанови картинки"),
        new RowGame("слово", 13, "CollectWord", "Собери слово"),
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
