using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>The current lesson: its video, which plays by itself the first time, and its games.</summary>
public sealed class LessonInfoView : WindowBase, IDisposable
{
    private static readonly TimeSpan s_doubleTap = TimeSpan.FromSeconds(0.4);
    private static readonly TimeSpan s_fadingAway = TimeSpan.FromSeconds(0.4);

    private readonly ICurrentCoreGetter<ILesson> _currentLessonHolder;
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly LessonsRoadView _lessonsRoadView;
    private readonly LockedGamePopup _lockedGamePopup;
    private readonly WeekPreloadController _weekPreloadController;
    private readonly LessonPreviews _previews;
    private readonly LessonFilm _film;
    private readonly TimeProvider _time;
    private readonly Widget _guard;
    private readonly PictureBox _categoryImage;
    private readonly TextLabel _categoryText;
    private readonly List<GameLabelView> _miniGameTiles;
    private readonly HintsManager _hints;
    private readonly Hint _hint;
    private ILesson? _currentLesson;
    private GameLabelView? _nextGame;
    private bool _isLessonSelected;

    public LessonInfoView(
        SceneLife life,
        ICurrentCoreGetter<ILesson> currentLessonHolder,
        ICurrentCoreGetter<IChild> currentChildHolder,
        LessonsRoadView lessonsRoadView,
        LockedGamePopup lockedGamePopup,
        WeekPreloadController weekPreloadController,
        LessonPreviews previews,
        LessonFilm film,
        Func<GameLabelView> createTile,
        HintsManager hints,
        TimeProvider time
    )
        : base(life, layout: "LessonInfo")
    {
        _currentLessonHolder = currentLessonHolder;
        _currentChildHolder = currentChildHolder;
        _lessonsRoadView = lessonsRoadView;
        _lockedGamePopup = lockedGamePopup;
        _weekPreloadController = weekPreloadController;
        _previews = previews;
        _film = film;
        _time = time;
        _hints = hints;
        _hint = new Hint("OpenGame", HintsEnum.OpenGame, () => Hint.PlaceOf(_nextGame?.Content));
        hints.AddHintToList(_hint);
        _guard = Find<Panel>("_guard");
        _categoryImage = Find<PictureBox>("_categoryImage");
        _categoryText = Find<TextLabel>("_categoryText");

        Find<Panel>("video_player").Widgets.Add(film.Content);
        _miniGameTiles = [.. Enumerable.Range(1, 5).Select(place => Find<Panel>($"game{place}")).Select(MakeTile)];

        GameLabelView MakeTile(Panel place)
        {
            var tile = createTile();
            tile.Hint = _hint;
            place.Widgets.Add(tile.Content);
            return tile;
        }
    }

    /// <summary>The child has gone back to the road.</summary>
    public event Action? WentBack;

    /// <summary>One by one: a game opens when the one before it is done, and never closes again once it was solved.</summary>
    public static bool IsLocked(IReadOnlyList<uint> completedGames, int index, StudyMode mode) =>
        mode == StudyMode.Serial
        && index > 0
        && !((MiniGameStatus)completedGames[index]).IsCompleted
        && !((MiniGameStatus)completedGames[index - 1]).IsDone;

    public void Dispose() => _currentLessonHolder.Value?.OnCompletedListUpdated -= UpdateLockedMiniGames;

    public override void BackButtonAction()
    {
        _weekPreloadController.StopPreload(); // else the game would start in a window that has forgotten its lesson
        _isLessonSelected = false;
        base.BackButtonAction();
        ForgetThatItIsOpen();
        WentBack?.Invoke();
    }

    public void ClosePopup()
    {
        ForgetThatItIsOpen();
        LeavePanel();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        if (_currentLessonHolder.Value is not { IsTest: false } lesson)
            return;

        Logger.Log("<color=blue>[LessonInfoView] Started Loading Lesson Info");
        Run(IgnoreSecondTap);
        if (_currentLesson != lesson)
            FreeLesson(); // the child came straight from one lesson to the next
        _currentLesson = lesson;
        lesson.OnCompletedListUpdated -= UpdateLockedMiniGames;
        lesson.OnCompletedListUpdated += UpdateLockedMiniGames;
        foreach (var tile in _miniGameTiles)
            tile.SetDefault();
        _categoryImage.Source = SubjectPictures.Of(lesson);
        _categoryText.Text = lesson.LessonType.GetDescription();
        SetLessonGames(lesson);
        Run(async _ =>
        {
            if (await _previews.BringBack(lesson) && _currentLesson == lesson)
                SetLessonGames(lesson);
        });
        _film.Show(lesson);
        Run(async _ =>
        {
            await _film.PlayFirstTime(lesson);
            if (_currentLesson == lesson)
                ShowHint(); // a film that can't be played doesn't hold up the child
        });
        AmplitudeService.LogEvent("Open_Lesson", ("lesson_ID", $"{lesson.ID}"), ("lesson_name", lesson.Name ?? ""));
        lesson.TryLocalPreloadMiniGames();
    }

    protected override void ContentDeactivated()
    {
        _hint.JustHideHint();
        if (!_isLessonSelected && _currentLesson is not null)
        {
            FreeLesson();
            Run(ClearMemoryOnceGone);
        }
        base.ContentDeactivated();
        Logger.Log("<color=blue>[LessonInfoView] Lesson closed</color>");
    }

    protected override void OnAppPaused(bool onPause)
    {
        base.OnAppPaused(onPause);
        if (!onPause || !IsContentActive || _isLessonSelected)
            return; // a window whose game is about to open stays: else a child would be chosen anew below the game
        _weekPreloadController.StopPreload(); // else the curtain would stay closed before a lesson that is forgotten
        ClosePopup();
    }

    /// <summary>Small fingers tap a stop, or a game's back button, twice. The second tap isn't meant for what appears there.</summary>
    private async Task IgnoreSecondTap(CancellationToken sceneEnded)
    {
        _guard.Visible = true;
        await Task.Delay(s_doubleTap, _time, sceneEnded);
        _guard.Visible = false;
    }

    private void SetLessonGames(ILesson lesson)
    {
        var games = lesson.MiniGames;
        if (games.Count != _miniGameTiles.Count)
        {
            Logger.LogError(
                $"<color=red>[LessonInfoView] Lesson {lesson.ID} has {games.Count} games for {_miniGameTiles.Count} tiles</color>"
            );
            return;
        }

        var mode = _currentChildHolder.Value?.Study_mode ?? StudyMode.Easy;
        _nextGame = null;
        for (var i = 0; i < games.Count; i++)
        {
            MiniGameStatus status = lesson.CompletedGames[i];
            games[i].IsLocked = IsLocked(lesson.CompletedGames, i, mode);
            var tile = _miniGameTiles[i];
            tile.Set(games[i], lesson.GamesPreviews.ElementAtOrDefault(i), status.IsCompleted, isTest: false, RunGame);
            tile.SetNext(false);
            if (!games[i].IsLocked && !status.IsCompleted)
                _nextGame ??= tile;
        }
        _nextGame?.SetNext(true);
    }

    private void ShowHint()
    {
        if (IsContentActive && _nextGame is not null && _hints.AreWanted)
            _hint.Show(checkShowHints: false);
    }

    /// <summary>Also while the window is hidden behind a game.</summary>
    private void UpdateLockedMiniGames()
    {
        if (_currentLesson is { } lesson)
            SetLessonGames(lesson);
        _lessonsRoadView.CreateNewRoad();
    }

    private void RunGame(IMiniGame miniGame)
    {
        if (_currentLesson is not { } lesson)
            return;
        if (miniGame.IsLocked)
        {
            _lockedGamePopup.OpenLockedGamePopup(LoadLastActiveLesson);
            return;
        }

        AmplitudeService.LogEvent(
            "Open_Task",
            ("game_ID", miniGame.GameCodeID),
            ("number", $"{lesson.IndexOfGame(miniGame.ID) + 1}")
        );
        _isLessonSelected = true;
        // a game that failed to open has left them here
        StopListening(lesson);
        lesson.OnMiniGameChanged += ClosePopup;
        lesson.Exited += OnLessonExited;
        Run(async _ =>
        {
            if (!await lesson.SetCurrentMiniGame(miniGame))
                _isLessonSelected = false;
        });
    }

    private void OnLessonExited()
    {
        Logger.Log("Exited from mini game");
        _isLessonSelected = false;
        _currentLesson?.Exited -= OnLessonExited;
    }

    /// <summary>The game that the locked one waits for.</summary>
    private void LoadLastActiveLesson()
    {
        if (_currentLesson is not { } lesson)
            return;
        _miniGameTiles
            .Find(tile =>
                tile.MiniGame is { IsLocked: false } game
                && !((MiniGameStatus)lesson.CompletedGames[lesson.IndexOfGame(game.ID)]).IsCompleted
            )
            ?.Click();
    }

    private void ForgetThatItIsOpen()
    {
        _currentLesson?.OnMiniGameChanged -= ClosePopup;
        _lessonsRoadView.isLessonOpened = false;
    }

    private void FreeLesson()
    {
        if (_currentLesson is not { } lesson)
            return;

        StopListening(lesson);
        if (lesson.DownloadingMiniGame.Count > 0)
            lesson.StopDownloadMiniGames();
        lesson.TryClearMiniGames(clearPreviews: true);
        _film.Clear();
        _currentLesson = null;
    }

    /// <summary>Collecting takes about two frames: nobody sees them once the window has faded away.</summary>
    private async Task ClearMemoryOnceGone(CancellationToken sceneEnded)
    {
        await Task.Delay(s_fadingAway, _time, sceneEnded);
        if (!IsContentActive)
            MemoryCleaner.ClearMemory();
    }

    private void StopListening(ILesson lesson)
    {
        lesson.OnMiniGameChanged -= ClosePopup;
        lesson.Exited -= OnLessonExited;
    }
}
