using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>The current lesson when it is a test: its tasks in a row, of which only the first can be opened here.</summary>
public sealed class TestInfoView : WindowBase, IDisposable
{
    private const int TilesInRow = 3;

    private readonly ICurrentCoreGetter<ILesson> _currentLessonHolder;
    private readonly LessonsRoadView _lessonsRoadView;
    private readonly WeekPreloadController _weekPreloadController;
    private readonly Func<GameLabelView> _createTile;
    private readonly VerticalStackPanel _itemsParent;
    private ILesson? _currentTest;
    private bool _wasGameRun;

    public TestInfoView(
        SceneLife life,
        ICurrentCoreGetter<ILesson> currentLessonHolder,
        LessonsRoadView lessonsRoadView,
        WeekPreloadController weekPreloadController,
        Func<GameLabelView> createTile
    )
        : base(life, layout: "TestInfo")
    {
        _currentLessonHolder = currentLessonHolder;
        _lessonsRoadView = lessonsRoadView;
        _weekPreloadController = weekPreloadController;
        _createTile = createTile;
        _itemsParent = Find<VerticalStackPanel>("_itemsParent");
    }

    public void OpenTestPopup()
    {
        Logger.Log("<color=blue>[TestInfoView] Started Loading Lesson Info</color>");
        if (_currentLessonHolder.Value is not { } test)
            return;

        _currentTest = test;
        test.OnCompletedListUpdated -= UpdateLockedMiniGames;
        test.OnCompletedListUpdated += UpdateLockedMiniGames;
        test.OnCompleted -= ShowNextStep;
        if (!test.IsCompleted)
            test.OnCompleted += ShowNextStep;
        SetTestGames(test);
        ShowSelf();
        AmplitudeService.LogEvent("View_Test", ("test_name", test.Name ?? ""));
        test.TryLocalPreloadMiniGameFirstTest().Unawaited();
    }

    /// <summary>The test outlives this window.</summary>
    public void Dispose()
    {
        _currentTest?.OnCompletedListUpdated -= UpdateLockedMiniGames;
        _currentTest?.OnCompleted -= ShowNextStep;
    }

    public override void BackButtonAction()
    {
        _weekPreloadController.StopPreload();
        ClosePopup();
    }

    public void ClosePopup()
    {
        _lessonsRoadView.isLessonOpened = false;
        if (_currentTest is { } test)
        {
            test.OnCompletedListUpdated -= UpdateLockedMiniGames;
            test.OnMiniGameChanged -= ClosePopup;
            if (_wasGameRun)
                test.TryClearMiniGamesPreviews();
            else
                test.TryClearMiniGames(clearPreviews: true);
        }
        _wasGameRun = false;
        LeavePanel();
    }

    protected override void OnAppPaused(bool onPause)
    {
        if (onPause && IsContentActive && !_wasGameRun)
            BackButtonAction();
    }

    /// <summary>Once: a test that is taken again leads nowhere new, and the road stays where the child is.</summary>
    private void ShowNextStep()
    {
        _currentTest?.OnCompleted -= ShowNextStep;
        _lessonsRoadView.CreateNewRoad();
    }

    private void UpdateLockedMiniGames()
    {
        if (_currentTest is { } test)
            SetTestGames(test);
    }

    private void SetTestGames(ILesson test)
    {
        SetHeaderText(test.Name ?? "");
        _itemsParent.Widgets.Clear();
        for (var i = 0; i < test.MiniGames.Count; i++)
        {
            if (i % TilesInRow == 0)
                _itemsParent.Widgets.Add(new RowPanel { Spacing = 20 });
            var game = test.MiniGames[i];
            game.IsLocked = i > 0;
            var tile = _createTile();
            var isCompleted = ((MiniGameStatus)test.CompletedGames[i]).IsCompleted;
            tile.Set(game, test.GamesPreviews.ElementAtOrDefault(i), isCompleted, isTest: true, RunGame);
            ((RowPanel)_itemsParent.Widgets[^1]).Widgets.Add(tile.Content);
        }
    }

    private void RunGame(IMiniGame miniGame)
    {
        if (_currentTest is not { } test)
            return;
        _wasGameRun = true;
        test.OnMiniGameChanged -= ClosePopup;
        test.OnMiniGameChanged += ClosePopup;
        Run(async _ =>
        {
            if (!await test.SetCurrentMiniGame(miniGame))
                _wasGameRun = false;
        });
    }
}
