using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>All kinds of games that can be played.</summary>
public sealed class MiniGameDataStorage(IReadOnlyList<MiniGameData> games)
{
    public IReadOnlyList<MiniGameData> games { get; } = games;

    /// <summary>The game that the content editor copied and keeps for pasting.</summary>
    public IMiniGame? SavedGame { get; set; }

    public MiniGameData? GetMiniGameData(GameType gameType) => games.FirstOrDefault(g => g.MiniGameType == gameType);
}
