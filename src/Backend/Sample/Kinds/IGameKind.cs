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

    public T[] Shuffle<T>(IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        Random.Shuffle(shuffled);
        return shuffled;
    }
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
        new PlainGame(),
    ];

    public static IGameKind Of(string word) =>
        All.FirstOrDefault(kind => kind.Words.Contains(word))
        ?? throw new InvalidDataException($"No kind of game begins with «{word}».");
}
