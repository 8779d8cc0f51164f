/*
 * Holds a lesson's data and drives its games from opening to result. Both ways of choosing a game
 * lead through Start, which hands GameOpening one callback that fetches the game and one that
 * makes it current and runs it. The game's Ended event then brings the result back into
 * CompletedGames and, when all are done, completes the lesson; Exiting may free the game's memory.
 * LessonGames does the loading and works on this lesson's own MiniGames list, which CompletedGames
 * matches place by place. Construct must come before anything is opened or loaded.
 */
using System.Globalization;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Programme;

/// <summary>
/// A lesson or a test: makes one of its games current, takes the result back and knows when everything is done.
/// </summary>
[StoredAs("Core.Lesson")]
public sealed class Lesson : ContentData, IRecordKind, ILesson, IStoredHooks
{
    [NotStored]
    private readonly LessonGames _games;

    [NotStored]
    private LessonServices _services = null!;

    /// <summary>
    /// Holds the games between ClearLessonContents and ResetLessonContents; null when nothing is
    /// set aside.
    /// </summary>
    [NotStored]
    private List<MiniGame>? _gamesSetAside;

    [NotStored]
    private string? _videoFile;

    [NotStored]
    private string? _iconFile;

    /// <summary>
    /// Keeps IsPlayed true while a game is still being fetched and none runs yet; otherwise a
    /// general clearing could free games in the middle of an opening.
    /// </summary>
    [NotStored]
    private bool _isGameOpening;

    /// <summary>
    /// Taken when the fetch begins, which is after the curtain has closed, so the reported load
    /// time leaves the fade out.
    /// </summary>
    [NotStored]
    private DateTimeOffset _gameStartTime;

    public Lesson()
        : this(0) { }

    public Lesson(int id)
    {
        ID = id;
        _games = new(this);
    }

    /// <summary>Records are made by their reader; their services come afterwards.</summary>
    public void Construct(LessonServices services)
    {
        _services = services;
        _games.Construct(services);
    }

    public static new IReadOnlyList<string> MetaTags => [.. ContentData.MetaTags, nameof(Lesson)];

    public event Action? OnOpenLesson;
    public event Action? OnCompleted;
    public event Action? OnCompletedListUpdated;
    public event Action? OnMiniGameChanged;
    public event Action? Exited;

    [NotInRecord]
    public int InWeekIndex { get; set; }

    [NotInRecord]
    public List<int> GamesRewardTaken { get; set; } = [];

    [NotInRecord]
    public int WeekNum { get; set; }
    public int AgeGroupId { get; internal init; }
    public int Number { get; internal init; }
    public int GamesCount { get; internal init; }
    public int? AdditionalProgramId { get; internal init; }
    public bool IsAdditional { get; set; }
    public DateTime CreatedTime { get; internal init; }
    public DateTime UpdatatedTime { get; internal init; }
    public DateTime DeletedTime { get; internal init; }
    public int? MainProgramId { get; internal init; }

    [NotStored]
    public bool IsRabbit { get; set; }
    public string? Description { get; set; }
    public bool IsTest { get; set; }
    public bool IsSeasonal { get; set; }

    /// <summary>
    /// A file given through UseFiles hides the link when read. Setting the property changes only
    /// the link beneath, which shows again once the file is null.
    /// </summary>
    [NotInRecord]
    public string VideoLink
    {
        get => _videoFile ?? field;
        set;
    } = "";

    [NotInRecord]
    public string Icon
    {
        get => _iconFile ?? field;
        set;
    } = "";
    public bool IsPublic { get; set; }
    public bool IsCompleted { get; set; }
    public LessonType LessonType { get; set; }
    public bool VideoPlayed { get; set; }
    /// <summary>
    /// One status for each game, in the order of MiniGames. Start and OnMiniGameEnded index it
    /// without a check, so it must not be shorter than that list.
    /// </summary>
    public List<uint> CompletedGames { get; set; } = [];
    public bool IsLockedByProgress { get; set; }
    public List<TextureData> GamesPreviews { get; set; } = [];

    /// <summary>Placeholders with a name and an id, until the games themselves take their places.</summary>
    public List<MiniGame> MiniGames { get; set; } = [];
    IReadOnlyList<IMiniGame> ILesson.MiniGames => MiniGames;
    public int CurrentMiniGameID { get; set; }
    public List<int> MiniGamesPreviews { get; set; } = [];

    [NotStored]
    public IMiniGame? CurrentMiniGame { get; private set; }

    [NotStored]
    public int test_atTime_completedGames { get; set; }

    [NotStored]
    public int test_completedGames { get; set; }

    public bool IsPlayed => _isGameOpening || CurrentMiniGame is MiniGame { IsRunning: true };

    public List<int> DownloadingMiniGame => _games.Loading;
    public List<int> LocalPreloadedMiniGamesIds => _games.InMemory;

    public void SetAdditional() => IsAdditional = true;

    public void UseFiles(string? video, string? icon) => (_videoFile, _iconFile) = (video, icon);

    /// <summary>
    /// The two counters describe one sitting, so they return to zero before listeners hear of the
    /// opening. Complete compares test_completedGames with the number of games.
    /// </summary>
    public void OpenLesson()
    {
        test_atTime_completedGames = 0;
        test_completedGames = 0;
        OnOpenLesson?.Invoke();
    }

    /// <summary>
    /// When the argument is the list's own entry and not yet in memory, LessonGames fetches the
    /// whole game; another object with that id is taken as already whole and put in the entry's
    /// place.
    /// </summary>
    public Task<bool> SetCurrentMiniGame(IMiniGame game) => Start(game.ID, index => _games.Get(index, (MiniGame)game));

    /// <summary>
    /// Fetches a new game for each run and does not put it into MiniGames or the ids in memory,
    /// which is why it is freed on its own after leaving. The id must still belong to the list, or
    /// Start refuses it.
    /// </summary>
    public Task<bool> SetCurrentAdditionalMiniGame(int id) => Start(id, _ => _games.Fetch(id));

    /// <summary>
    /// Acts only on an empty list, so games already listed or loaded are not replaced by bare
    /// placeholders.
    /// </summary>
    internal void UseStoredGames(IReadOnlyList<int> ids)
    {
        if (MiniGames.Count == 0)
            MiniGames = [.. ids.Select(id => new MiniGame(id))];
    }

    public void UnSubscribeEvents()
    {
        CurrentMiniGame?.UnSubscribeEvents();
        OnOpenLesson = null;
        OnCompleted = null;
        OnCompletedListUpdated = null;
        OnMiniGameChanged = null;
    }

    /// <summary>
    /// Puts new lists in place instead of emptying the old ones: emptying would also lose the games
    /// that were just set aside.
    /// </summary>
    public void ClearLessonContents()
    {
        _gamesSetAside = MiniGames;
        MiniGames = [];
        GamesPreviews = [];
    }

    public void ResetLessonContents()
    {
        MiniGames = _gamesSetAside ?? MiniGames;
        _gamesSetAside = null;
    }

    /// <summary>
    /// A game in memory is returned as it is unless mustBeWhole asks for a load. If no record
    /// comes, the argument itself is returned, and LessonGames tells by that comparison that
    /// nothing was loaded. A cancelled token throws.
    /// </summary>
    public Task<IMiniGame> DownloadMiniGame(
        IMiniGame game,
        int weekNum,
        CancellationToken token = default,
        bool mustBeWhole = false
    ) => _games.Download((MiniGame)game, weekNum, token, mustBeWhole);

    public void TryLocalPreloadMiniGames() => _games.PreloadAll();

    public Task<IMiniGame?> TryLocalPreloadMiniGameFirstTest() => _games.PreloadFirst();

    public void StopDownloadMiniGames() => _games.StopLoading();

    public void TryClearMiniGames(bool clearPreviews) => _games.TryClear(clearPreviews);

    public void TryClearMiniGamesPreviews() => _games.ClearPreviews();

    void IStoredHooks.OnSerializing()
    {
        // Previews keep the places of their games, so a game without one gets an empty entry. With
        // no games, as after ClearLessonContents, GamesPreviews is left as it stands.
        if (MiniGames.Count > 0)
            GamesPreviews = [.. MiniGames.Select(game => game.PreviewTexture ?? new TextureData())];
    }

    /// <summary>The record's own memory is freed, so the lesson must not hold it any longer.</summary>
    internal void ForgetCurrentMiniGame() => CurrentMiniGame = null;

    /// <summary>
    /// Tells whether a game plays. It is false for an id outside the lesson and when fetching or
    /// running fails; get receives the game's place in MiniGames.
    /// </summary>
    private async Task<bool> Start(int id, Func<int, Task<MiniGame?>> get)
    {
        Logger.Log($"<color=blue><b>[Lesson]</b>Устанавливаем текущую игру с ID = {id}!</color>");
        var index = this.IndexOfGame(id);
        if (index < 0)
        {
            Logger.LogError($"<color=red><b>[Lesson]</b>У урока нет такой MiniGame {id}!</color>");
            return false;
        }
        if (CurrentMiniGame is MiniGame { IsRunning: true })
            return true; // asked for twice

        _isGameOpening = true;
        // If GameOpening is still busy with an earlier request, its task is returned and neither
        // callback below runs.
        var plays = await _services.Opening.Open(
            () =>
            {
                _gameStartTime = _services.Clock.GetUtcNow();
                return get(index);
            },
            async game =>
            {
                // The lesson's list keeps the status between runs: it goes into the game before
                // the run, and OnMiniGameEnded writes it back to the same place.
                game.CompletionStatus = CompletedGames[index];
                SetCurrent(game);
                if (!await game.Run(isStandalone: false, isAdmin: false, IsTest))
                    return false;
                OnGameSceneLoaded();
                return true;
            }
        );
        _isGameOpening = false;
        return plays;
    }

    private void SetCurrent(MiniGame game)
    {
        CurrentMiniGame?.UnSubscribeEvents();
        CurrentMiniGame = game;
        CurrentMiniGameID = game.ID;
        var child = _services.CurrentChild.Value;
        // each of the two is told once; a result may come when another game is already current
        game.Ended += OnEnded;
        game.Exiting += OnExiting;
        // Not awaited, so Run may begin before this has finished.
        game.Load().Unawaited();

        void OnEnded(bool won)
        {
            game.Ended -= OnEnded;
            // an answer that comes late may find another child; what this one has finished is stored when it returns
            if (_services.CurrentChild.Value == child)
                OnMiniGameEnded(game, won);
        }

        void OnExiting()
        {
            game.Exiting -= OnExiting;
            // In an ordinary lesson a game held in memory stays there for another run. Games of a
            // test, and those fetched for a single run, go to TryClearAfter, which waits until the
            // game has finished leaving.
            if (IsTest || !_games.InMemory.Contains(game.ID))
                _games.TryClearAfter(game).Unawaited();
            Exited?.Invoke();
        }
    }

    private void OnGameSceneLoaded()
    {
        // Covers the fetch and the run up to its success. The invariant culture keeps a dot in the
        // text whatever the device's language: 3.456 seconds become "3.46".
        var loadTime = _services.Clock.GetUtcNow() - _gameStartTime;
        _services.CurrentCourse.Report(
            _services.CurrentChild,
            "View_Task",
            "View_Additional_Task",
            ("game_ID", CurrentMiniGame?.GameCodeID ?? ""),
            ("load_time", loadTime.TotalSeconds.ToString("#0.00", CultureInfo.InvariantCulture))
        );
        OnMiniGameChanged?.Invoke();
    }

    private void OnMiniGameEnded(MiniGame game, bool won)
    {
        Logger.Log("<color=blue><b>[Lesson]</b>Minigame was set as completed</color>");
        var course = _services.CurrentCourse.Value;
        if (course is { IsMain: false })
            _services.CurrentChild.Value?.notViewedAdditional.Remove(course.ID);

        var index = this.IndexOfGame(game.ID);
        CompletedGames[index] = game.CompletionStatus;
        if (IsTest)
        {
            test_completedGames++;
            if (won)
                test_atTime_completedGames++;
        }

        // This holds again when a game of a finished lesson is replayed, so Complete can run more
        // than once and has to guard what may happen only once.
        if (CompletedGames.Count(status => ((MiniGameStatus)status).IsDone) == MiniGames.Count)
            Complete(course);
        OnCompletedListUpdated?.Invoke();
        course?.SetRabbitLesson();
        // Frees the game before this one, except after the first and the last: with five games,
        // ending the one at index 2 frees index 1 and leaves a placeholder there.
        if (IsTest)
            _games.ForgetBefore(index);
    }

    /// <summary>
    /// For a test of five games left after three, reopening resets the counter; the remaining two
    /// bring it to 2, not 5, so no result is stored or reported. An ordinary lesson is stored and
    /// reported only while IsCompleted is false. Unlocking the next lesson and OnCompleted follow
    /// in every case.
    /// </summary>
    private void Complete(ICourse? course)
    {
        if (IsTest)
        {
            // a test counts when it was answered in one go
            if (test_completedGames == MiniGames.Count)
            {
                Logger.Log($"<color=blue><b>[Lesson]</b>Test {Name} was set as completed</color>");
                _services.Progress.StoreCompletedTest(this).Unawaited();
                ReportTest();
            }
        }
        else if (!IsCompleted)
        {
            Logger.Log($"<color=blue><b>[Lesson]</b>Lesson {Name} was set as completed</color>");
            _services.Progress.StoreCompletedLesson(this).Unawaited();
            AmplitudeService.LogEvent(
                "Done_Lesson",
                ("lesson_ID", $"{ID}"),
                ("lesson_type", LessonType.GetDescription()),
                ("lesson_name", Name ?? ""),
                ("age_group_id", AgeGroupOfChild)
            );
        }

        IsCompleted = true;
        if (course?.GetNextLesson() is { } next)
            next.IsLockedByProgress = false;
        OnCompleted?.Invoke();
    }

    private string AgeGroupOfChild => _services.CurrentChild.Value?.AgeGroup.ToString() ?? "";

    /// <summary>
    /// Reads the percentage from a result built out of the lesson as it is now, and uses that one
    /// number for both the result and its title.
    /// </summary>
    private void ReportTest()
    {
        var percent = new CompletedTestData(this, synchronized: true).Percent;
        _services.CurrentCourse.Report(
            _services.CurrentChild,
            "Done_Test",
            "Done_Test_Additional_Program",
            ("test_name", Name ?? ""),
            ("age_group_id", AgeGroupOfChild),
            ("result", $"{percent}%"),
            ("status", TestTitles.Of(percent))
        );
    }
}
