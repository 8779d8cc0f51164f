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

/// <summary>Such as "найди: корова" in a lesson about «Домашние животные» for children of three.</summary>
/// <param name="Random">The same for the same line, or the records would change at every start.</param>
public sealed record GameLine(
    string Word,
    string Text,
    string Theme,
    int Age,
    Pictures Pictures,
    Func<Picture, int> RecordOf,
    Random Random
)
{
    public T[] Shuffle<T>(IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        Random.Shuffle(shuffled);
        return shuffled;
    }
}

/// <param name="Task">Shown and spoken; sample/speech holds its sound.</param>
/// <param name="Preview">The picture on the game's tile.</param>
public sealed record SampleGame(
    string ClassName,
    string Title,
    string Task,
    Picture Preview,
    Action<GraphObject> AddMembers
)
{
    /// <summary>The task for the voice that records it, with stresses where it needs them.</summary>
    public string Spoken { get; init; } = Task;
}

public static class GameKinds
{
    public static readonly IReadOnlyList<IGameKind> All = [new ChooseGame(), new PairsGame(), new PlainGame()];

    public static IGameKind Of(string word) =>
        All.FirstOrDefault(kind => kind.Words.Contains(word))
        ?? throw new InvalidDataException($"No kind of game begins with «{word}».");
}
