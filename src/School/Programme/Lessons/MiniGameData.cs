using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>A kind of games: what the program must know of it before one of them is played.</summary>
/// <param name="Title">What staff read in the editor, and the title of a new game.</param>
/// <param name="SceneName">The scene that plays it, also for <c>--scene</c>.</param>
/// <param name="Make">An empty game with this id.</param>
/// <param name="Sample">A game to play when the scene is opened without one.</param>
public sealed record MiniGameData(string Title, string SceneName, Func<int, MiniGame> Make, Func<MiniGame> Sample)
{
    /// <summary>The record tells its type itself.</summary>
    public GameType MiniGameType { get; } = Make(0).GameType;

    /// <summary>The name of a picture among the assets.</summary>
    public string PreviewTexture => $"games/{MiniGameType}";

    /// <summary>What is heard at <see cref="MiniGame.SoundAction"/>, by the number of the action.</summary>
    public Dictionary<int, UI_Effects> Sounds { get; } = [];

    /// <summary>
    /// Staff choose whether the child says by the check button that its answer is ready. Without that choice the game
    /// decides: its rules need one of the two.
    /// </summary>
    public bool HasCheckChoice { get; init; }

    /// <summary>Fills a new game, where the constructor does not.</summary>
    public ConfigBase? Config { get; init; }
}

/// <summary>What a blank game of one kind is filled with.</summary>
public abstract class ConfigBase
{
    public abstract void SetParams(MiniGame game);
}
