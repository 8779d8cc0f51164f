using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// The end of a game: a party with tickets and balloons for a win, a kind word for a loss, and the score of a test.
/// </summary>
public sealed class CongratulationPopup : IHasContent, IDisposable
{
    private const float BeforeTheFlight = 3;
    private const float BeforeTheLossPage = 0.5f;
    private const float WaitTime = 1;

    private readonly CongratulationServices _services;
    private readonly CongratulationPopupLogic _logic;
    private readonly CongratulationBallons _balloons;
    private readonly SceneLife _life;
    private readonly Stage _stage;
    private readonly WinLook _look;
    private readonly FlyingTickets _ticketsForMove;
    private readonly Widget _ticketsPanel;
    private readonly TextLabel _overallTickets;
    private readonly TextLabel _tickets;
    private readonly bool _wasTestCompletedBefore;
    private readonly List<Widget> _covered = [];
    private readonly IDisposable _deskHidden;
    private bool _blockButtons;

    public CongratulationPopup(
        CongratulationServices services,
        SceneLife life,
        SceneComponents components,
        FrameTimes frames,
        WidgetMotions motions,
        Random random
    )
    {
        _services = services;
        _life = life;
        var layout = Layout.Load("Congratulation");
        Content = layout.Root;
        _overallTickets = layout.Find<TextLabel>("_overallTickets");
        _tickets = layout.Find<TextLabel>("_tickets");
        _ticketsPanel = layout.Find<PictureBox>("_ticketsPanel");

        // the game plays on a stage of its own, below this page
        components.Add(_stage = new Stage(frames));
        layout.Find<Panel>("Stage").Widgets.Add(_stage);
        _look = new WinLook(layout, _stage, motions, life, random);
        _balloons = new CongratulationBallons(
            services,
            _stage,
            layout.Find<Panel>("HintContent"),
            _ticketsPanel,
            random
        );
        _ticketsForMove = _stage.Root.Add(new FlyingTickets());
        _logic = new CongratulationPopupLogic(this, _balloons, services);

        _look.RestartButton.Click += (_, _) => OnButton(_logic.RestartHandler);
        _look.NextButton.Click += (_, _) => OnButton(_logic.NextHandler);
        _look.CloseButton.Click += (_, _) => OnButton(_logic.CloseHandler);
        _wasTestCompletedBefore = WasCompleted(services.CurrentLesson.Value);
        services.Game.AddTicketsForGameWin = false; // nothing is won yet, whatever its last run left there
        SetOverallTickets(_logic.Child?.Tickets ?? 0);
        _logic.Child?.OnTicketsChanged += SetOverallTickets;
        _deskHidden = services.Desk.HideCanvas();
    }

    public Widget Content { get; }

    public CongratulationPopupLogic GetLogic() => _logic;

    /// <summary>The page of a win, and of a test that is over.</summary>
    public void ShowWin(bool isWin, int waitTime) =>
        _life.Run(async ended =>
        {
            SetTicketsCount(_services.Game.TicketsToAchieve);
            await Wait(waitTime, ended);

            if (_logic.PlayMode == GamePlayMode.Normal)
                AmplitudeService.LogEvent("View_Congratulation", ("game_ID", _services.Game.GameCodeID));
            var paid = isWin && _logic.GivesTickets;
            _services.Effects.Play(UI_Effects.Applause);
            ActivateContent(true);
            if (_logic.IsTest)
                ShowScore(_services.CurrentLesson.Value!, paid);
            else
                _look.ShowWin(paid);
            if (paid && !_logic.IsTest)
                _balloons.CreateBalloons(_logic);

            if (paid)
                await FlyTickets(ended);
            FreeButtons();
        });

    public void ShowLose() =>
        _life.Run(async ended =>
        {
            SetTicketsCount(_services.Game.TicketsToAchieve);
            await Wait(BeforeTheLossPage, ended);

            if (_logic is { PlayMode: GamePlayMode.Normal, IsTest: false })
                AmplitudeService.LogEvent("Lose_Task", ("game_ID", _services.Game.GameCodeID));
            ActivateContent(true);
            _look.ShowLose(onlyNext: _logic.IsTest);
            FreeButtons();
        });

    public void ActivateContent(bool active)
    {
        Content.Visible = active;
        _ticketsPanel.Parent.Visible = _logic.PlayMode != GamePlayMode.Standalone; // there are none to win
        ShowGame(!active);
        if (active)
            return;
        _look.EndParty();
        _services.Effects.Stop();
    }

    public void SetOverallTickets(int tickets) => _overallTickets.Text = $"{tickets}";

    public void SetTicketsCount(int tickets) => _tickets.Text = $"+{tickets}";

    public void FreeButtons()
    {
        _blockButtons = false;
        _look.ShowButtons(free: true);
    }

    public void Dispose()
    {
        _deskHidden.Dispose();
        // whoever leaves before the tickets have flown has won them all the same
        AddTickets();
        _balloons.PayAtOnce(_logic);
        _logic.Child?.OnTicketsChanged -= SetOverallTickets;
        _stage.Dispose();
    }

    /// <summary>The page covers the game, which then need not be drawn.</summary>
    private void ShowGame(bool shown)
    {
        if (shown)
        {
            foreach (var widget in _covered)
                widget.Visible = true;
            _covered.Clear();
        }
        else
        {
            _covered.AddRange(Content.Parent.GetChildren().Where(widget => widget.Visible && widget != Content));
            foreach (var widget in _covered)
                widget.Visible = false;
        }
    }

    /// <summary>A second tap, or one while tickets fly, counts for nothing.</summary>
    private void OnButton(Action handler)
    {
        if (_blockButtons)
            return;

        _blockButtons = true;
        _look.ShowButtons(free: false);
        _life.Run(async ended =>
        {
            if (_balloons.HaveExplodedBall)
            {
                _balloons.AddBonus();
                await Wait(WaitTime, ended);
            }
            await _balloons.Landed;
            AddTickets();
            await Wait(WaitTime, ended);
            handler();
        });
    }

    private void ShowScore(ILesson test, bool paid)
    {
        _look.ShowScore(test.Name ?? "", _logic.ScoreOf(test), _logic.IsLastGame, paid);
        if (_logic.IsLastGame && !_wasTestCompletedBefore)
            _balloons.CreateBalloons(_logic);
    }

    private async Task FlyTickets(CancellationToken ended)
    {
        await Wait(BeforeTheFlight, ended);
        _services.Effects.Play(UI_Effects.General_13_17);
        var landed = _ticketsForMove.Fly(
            _stage.PlaceOf(_look.Prize),
            _stage.PlaceOf(_ticketsPanel),
            _services.Game.TicketsToAchieve,
            () => _services.Effects.Play(UI_Effects.AddTicket)
        );
        if (await landed)
            AddTickets();
    }

    private void AddTickets()
    {
        if (!_logic.GivesTickets)
            return;
        _services.Game.AddTicketsForGameWin = false;
        _logic.AddTicketsToOverall(_services.Game.TicketsToAchieve);
    }

    private bool WasCompleted(ILesson? lesson) =>
        lesson is { IsTest: true }
        && (
            _services.CurrentCourse.Value is { IsMain: false } additional
                ? additional.CompletedTests.Contains(lesson.ID)
                : _services.Progress.IsTestCompleted(lesson.ID)
        );

    private Task Wait(float seconds, CancellationToken ended) =>
        Task.Delay(TimeSpan.FromSeconds(seconds), _services.Time, ended);
}
