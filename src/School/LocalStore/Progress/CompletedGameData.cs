using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A game played at least once, with its last result.</summary>
[StoredAs("Core.Services.CompletedGameData")]
public sealed class CompletedGameData : ProgressRecord
{
    public int PreviewID;
    public GameType GameType;
    public MiniGameStatus GameStatus;
    public string? GameDescription;
    public int LessonID;

    /// <summary>The game's place in its lesson, from 0.</summary>
    public int GameIndex;
    public int TicketsCount;

    /// <summary>The server has paid the game's tickets.</summary>
    public bool WasRewarded;

    /// <summary>The server has to pay them when it receives this result, also if that is a loss after the win.</summary>
    public bool ShouldAddTickets;

    public CompletedGameData() { }

    /// <summary>A result that the server doesn't know.</summary>
    public CompletedGameData(ILesson lesson, int gameIndex, bool wasRewarded, bool shouldAddTickets)
        : base(lesson.MiniGames[gameIndex].ID, lesson, synchronized: false)
    {
        var game = lesson.MiniGames[gameIndex];
        // the pictures themselves are let go whenever the account is saved
        PreviewID = lesson.MiniGamesPreviews.ElementAtOrDefault(gameIndex);
        GameType = game.GameType;
        GameStatus = game.CompletionStatus;
        GameDescription = game.Description;
        LessonID = lesson.ID;
        GameIndex = gameIndex;
        TicketsCount = game.TicketsToAchieve;
        WasRewarded = wasRewarded;
        ShouldAddTickets = shouldAddTickets || (GameStatus.IsCompleted && !wasRewarded);
    }

    /// <summary>The server knows it, and by its status whether its tickets are paid.</summary>
    public CompletedGameData(int id, MiniGameStatus status, bool wasRewarded)
    {
        ID = id;
        GameStatus = status;
        WasRewarded = wasRewarded;
        Synchronized = true;
    }

    /// <summary>Takes what the list of played games shows.</summary>
    public void Describe(IMiniGame game)
    {
        PreviewID = game.PreviewTexture?.ID ?? 0;
        GameType = game.GameType;
        GameDescription = game.Description;
    }

    internal override int OfLesson => LessonID;

    public override void Sent()
    {
        base.Sent();
        WasRewarded |= GameStatus.IsCompleted || ShouldAddTickets;
        ShouldAddTickets = false;
    }
}
