using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Decides which page the end of a game shows, and counts the tickets won to the child.</summary>
public sealed partial class CongratulationPopupLogic : ICongratulation
{
    private readonly CongratulationPopup _view;
    private readonly CongratulationBallons _balloons;
    private readonly CongratulationServices _services;
    private bool _isWin;

    internal CongratulationPopupLogic(
        CongratulationPopup view,
        CongratulationBallons balloons,
        CongratulationServices services
    )
    {
        (_view, _balloons, _services) = (view, balloons, services);
        Child = services.CurrentChild.Value;
    }

    /// <summary>Who plays. A page that is left late must not pay the next one.</summary>
    public IChild? Child { get; }

    public GamePlayMode PlayMode { get; private set; }

    /// <summary>The child had solved this game before it was opened.</summary>
    public bool GameCompletedBefore { get; private set; }

    /// <summary>Out of 100.</summary>
    public static int ScoreOf(int won, int games) => (int)Math.Round(100.0 * won / games);

    public void SetPlayMode(GamePlayMode mode) => PlayMode = mode;

    public void SetGameCompleted(bool completedBefore) => GameCompletedBefore = completedBefore;

    public void Show(bool gameWin, int waitTime)
    {
        _isWin = gameWin;
        // a test tells its score even when its last task was not solved
        if (gameWin || IsTest && IsLastGame)
            _view.ShowWin(gameWin, waitTime);
        else
            _view.ShowLose();
    }

    public void AddTicketsToOverall(int tickets)
    {
        if (Child is { } child)
            _services.Progress.GiveTickets(child, tickets);
    }

    /// <summary>None for a test that was left in the middle: its answers of before would be missing in the mark.</summary>
    internal int? ScoreOf(ILesson test) =>
        test.test_completedGames == test.IndexOfGame(_services.Game.ID) + 1
            ? ScoreOf(test.test_atTime_completedGames, test.CompletedGames.Count)
            : null;

    internal bool IsTest => PlayMode == GamePlayMode.Normal && _services.CurrentLesson.Value is { IsTest: true };

    internal bool IsLastGame =>
        PlayMode == GamePlayMode.Normal
        && _services.CurrentLesson.Value is { MiniGames: [.., var last] }
        && last.ID == _services.Game.ID;

    /// <summary>Only the first win of a game in its lesson is paid.</summary>
    internal bool GivesTickets => PlayMode != GamePlayMode.Standalone && _services.Game.AddTicketsForGameWin;
}
