using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>One lesson of a week: a video and games, with the child's status in each.</summary>
public interface ILesson : ILoader
{
    event Action? OnOpenLesson;
    event Action? OnCompleted;

    /// <summary>Called after every result of a game.</summary>
    event Action? OnCompletedListUpdated;

    /// <summary>The scene of a game made current is there.</summary>
    event Action? OnMiniGameChanged;

    /// <summary>The current game is being left.</summary>
    event Action? Exited;

    /// <summary>The place in the week, from 0.</summary>
    int InWeekIndex { get; set; }
    int WeekNum { get; set; }
    int AgeGroupId { get; }
    int Number { get; }
    int GamesCount { get; }
    int? AdditionalProgramId { get; }
    bool IsAdditional { get; }
    DateTime CreatedTime { get; }
    DateTime UpdatatedTime { get; }
    DateTime DeletedTime { get; }
    int? MainProgramId { get; }
    string? Name { get; set; }
    string? Description { get; set; }
    LessonType LessonType { get; set; }
    bool IsTest { get; set; }
    bool IsSeasonal { get; set; }
    bool IsCompleted { get; set; }
    bool IsPublic { get; set; }
    bool VideoPlayed { get; set; }

    /// <summary>One status for each game, index for index with <see cref="MiniGames"/>.</summary>
    List<uint> CompletedGames { get; set; }
    List<int> GamesRewardTaken { get; set; }
    bool IsLockedByProgress { get; set; }

    /// <summary>The rabbit stands here: this lesson comes next.</summary>
    bool IsRabbit { get; set; }
    string VideoLink { get; set; }
    string Icon { get; set; }

    /// <summary>
    /// Without a network the lesson shows these files in place of <see cref="VideoLink"/> and <see cref="Icon"/>. Nothing
    /// gives the server's links back.
    /// </summary>
    void UseFiles(string? video, string? icon);

    /// <summary>Ids of the games' preview pictures.</summary>
    List<int> MiniGamesPreviews { get; set; }
    List<TextureData> GamesPreviews { get; set; }
    IReadOnlyList<IMiniGame> MiniGames { get; }
    IMiniGame? CurrentMiniGame { get; }
    int CurrentMiniGameID { get; }

    /// <summary>From the tap on a game until it is left.</summary>
    bool IsPlayed { get; }

    /// <summary>Right answers since the test was opened.</summary>
    int test_atTime_completedGames { get; set; }

    /// <summary>Answers since the test was opened.</summary>
    int test_completedGames { get; set; }
    List<int> DownloadingMiniGame { get; }
    List<int> LocalPreloadedMiniGamesIds { get; }

    Task<bool> SetCurrentAdditionalMiniGame(int id);

    /// <summary>Closes the fade, waits until the game is here, makes it current and runs it.</summary>
    Task<bool> SetCurrentMiniGame(IMiniGame game);
    void OpenLesson();
    void UnSubscribeEvents();

    /// <summary>Sets the games aside, so that the account can be written without them.</summary>
    void ClearLessonContents();
    void ResetLessonContents();

    /// <summary>The whole game, or the given one when it can't be had. It lies on the device afterwards.</summary>
    /// <param name="mustBeWhole">Fail with an <see cref="IOException"/> when a part of it has not arrived there.</param>
    Task<IMiniGame> DownloadMiniGame(
        IMiniGame game,
        int weekNum,
        CancellationToken token = default,
        bool mustBeWhole = false
    );
    void TryClearMiniGames(bool clearPreviews);
    void TryClearMiniGamesPreviews();
    void SetAdditional();
    void TryLocalPreloadMiniGames();
    Task<IMiniGame?> TryLocalPreloadMiniGameFirstTest();
    void StopDownloadMiniGames();
}

public static class LessonExtensions
{
    /// <summary>The lesson's stars.</summary>
    public static int SolvedGames(this ILesson lesson) =>
        lesson.CompletedGames.Count(status => ((MiniGameStatus)status).IsCompleted);

    /// <summary>The place of a game in its lesson, -1 when it is not there.</summary>
    public static int IndexOfGame(this ILesson lesson, int id)
    {
        for (var i = 0; i < lesson.MiniGames.Count; i++)
        {
            if (lesson.MiniGames[i].ID == id)
                return i;
        }
        return -1;
    }

    /// <summary>Staff may have changed the games since the lesson came: what a child has done stays with its game.</summary>
    public static List<uint> ResultsOf(this ILesson lesson, IEnumerable<IMiniGame> games) =>
        lesson.MiniGames.Count == 0 // it came from the device's own file, which keeps none
            ? [.. games.Select((_, place) => lesson.CompletedGames.ElementAtOrDefault(place))]
            : [.. games.Select(game => lesson.CompletedGames.ElementAtOrDefault(lesson.IndexOfGame(game.ID)))];
}
