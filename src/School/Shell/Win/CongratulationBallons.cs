using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Balloons to pop after a win. Each gives a ticket, up to ten; they ride on the score balloon until they are paid.
/// </summary>
public sealed class CongratulationBallons
{
    private const int MaxBalloonCountForBonus = 10;
    private const int BalloonCount = 14;
    private const int MaxBalloonCountAdded = 5;
    private const float Edge = 120;

    /// <summary>Units in a physics step, as the sideways speed; "added" is by how much one differs from the next.</summary>
    private const float SpeedStandart = 2.9f;
    private const float SpeedAdded = 0.2f;

    /// <summary>The first one comes to the middle, where it may be pointed at, when the game's tickets have landed.</summary>
    private const float FirstSpeed = 0.7f;
    private const float ShiftXSpeed = 0.8f;
    private const float ShiftXSpeedAdded = 0.4f;
    private const int ShiftXDistance = 90;
    private const int ShiftXDistanceAdded = 40;
    private const int LeastShift = 75;
    private const int ShiftYStep = 110;
    private const int ShiftYCount = 7;
    private const float TicketMoveSpeed = 800;
    private const float TransitionSeconds = 0.5f;
    private const float TapSeconds = 1.2f;
    private const float HandSize = 190;
    private const float MaxTransitionValue = 0.5f;

    private static readonly string[] s_pictures = ["balloon-coral", "balloon-green", "balloon-blue", "balloon-yellow"];
    private static readonly float[] s_sizes = [0.85f, 1, 1.15f];
    private static readonly UI_Effects[] s_pops =
    [
        UI_Effects.General_12_0,
        UI_Effects.General_12_1,
        UI_Effects.General_12_2,
        UI_Effects.General_12_3,
        UI_Effects.General_12_4,
        UI_Effects.General_12_5,
        UI_Effects.General_12_6,
        UI_Effects.General_12_7,
        UI_Effects.General_12_8,
        UI_Effects.General_12_9,
    ];

    private readonly CongratulationServices _services;
    private readonly Random _random;
    private readonly Stage _stage;
    private readonly Widget _ticketsPanel;
    private readonly Node _flight;
    private readonly ScoreBalloon _scoreBalloon;
    private readonly Widget _hintContent;
    private readonly Hint _hint;
    private readonly IconNode _hand;
    private readonly List<Balloon> _balloons = [];
    private CongratulationPopupLogic? _logic;
    private int _explodedBalloonsCount;

    internal CongratulationBallons(
        CongratulationServices services,
        Stage stage,
        Widget hintContent,
        Widget ticketsPanel,
        Random random
    )
    {
        _services = services;
        _stage = stage;
        _ticketsPanel = ticketsPanel;
        _random = random;
        _flight = stage.Root.Add(new Node { Name = "balloons", Anchors = Anchors.At(new(0.5f, 0)) });
        _hintContent = hintContent;
        // the page itself grows dim, below the balloons: each of them may be popped
        _hint = new Hint("PopBubble", HintsEnum.PopBubble, () => null);
        _hand = stage.Root.Add(
            new IconNode("hand")
            {
                Name = "hint-PopBubble",
                Size = new Vector2(HandSize),
                Active = false,
                CatchesPointer = false,
            }
        );
        services.Hints.AddHintToList(_hint);
        _scoreBalloon = stage.Root.Add(new ScoreBalloon());
    }

    /// <summary>Popped balloons wait to be paid.</summary>
    public bool HaveExplodedBall => _explodedBalloonsCount > 0;

    /// <summary>Ends when no paid balloons are on their way to the counter.</summary>
    internal Task Landed { get; private set; } = Task.CompletedTask;

    /// <summary>Lets a new flight rise.</summary>
    public void CreateBalloons(CongratulationPopupLogic logic)
    {
        _logic = logic;
        LosePoints();
        _scoreBalloon.Appear();
        for (var i = 0; i < BalloonCount + _random.Next(MaxBalloonCountAdded); i++)
            Release(isFirst: i == 0);
    }

    public void LosePoints()
    {
        _explodedBalloonsCount = 0;
        _scoreBalloon.Count = 0;
    }

    /// <summary>The score balloon flies into the counter, and the tickets are the child's.</summary>
    public void AddBonus()
    {
        if (!HaveExplodedBall || !Landed.IsCompleted)
            return;

        _services.Effects.Play(UI_Effects.General_13_17);
        LeaveHint();
        foreach (var balloon in _balloons.ToArray())
            balloon.Explode();
        Landed = Fly();
    }

    public void RemoveAllBalloons()
    {
        LeaveHint();
        foreach (var balloon in _balloons)
            balloon.Destroy();
        _balloons.Clear();
    }

    public void ResetParameters()
    {
        RemoveAllBalloons();
        LosePoints();
        _scoreBalloon.Leave();
    }

    /// <summary>For a page that goes before the score balloon has flown.</summary>
    internal void PayAtOnce(CongratulationPopupLogic logic)
    {
        if (HaveExplodedBall)
            CountTickets(logic);
    }

    private void Release(bool isFirst)
    {
        var half = Math.Max(Edge, _stage.Root.Size.X / 2 - Edge);
        var place = isFirst
            ? new Vector2(0, -50)
            : new Vector2((_random.NextSingle() * 2 - 1) * half, -ShiftYStep * _random.Next(1, ShiftYCount) - 150);
        var balloon = new Balloon(
            s_pictures[_random.Next(s_pictures.Length)],
            place,
            SpeedStandart * (isFirst ? FirstSpeed : 1 + Spread(SpeedAdded)),
            ShiftXSpeed + Spread(ShiftXSpeedAdded),
            Math.Max(LeastShift, ShiftXDistance + Spread(ShiftXDistanceAdded)),
            _random
        )
        {
            Name = "balloon",
            Scale = new Vector2(s_sizes[_random.Next(s_sizes.Length)]),
        };
        balloon.OnExploded += OnExploded;
        if (isFirst)
            balloon.CameToTheMiddle += ShowHint;
        _balloons.Add(_flight.Add(balloon));
    }

    private void OnExploded(Balloon balloon, bool addPoints)
    {
        _balloons.Remove(balloon);
        if (!addPoints)
            return;

        _hint.Hide();
        ShowHintContent(false);
        FreezeAllBalloons(false);
        if (_explodedBalloonsCount >= MaxBalloonCountForBonus)
            return;
        _scoreBalloon.Count = ++_explodedBalloonsCount;
        if (_logic?.Child is { } child)
            _services.Progress.AddBalloonTickets(child, 1);
        _services.Effects.PlayRandom(s_pops);
        if (_explodedBalloonsCount == MaxBalloonCountForBonus)
            AddBonus();
    }

    /// <summary>A child that has never popped one sees them wait for it.</summary>
    private void ShowHint(Balloon balloon)
    {
        if (!_hint.Show(checkShowHints: false))
            return;
        ShowHintContent(true);
        PointAt(balloon);
        FreezeAllBalloons(true);
    }

    private void LeaveHint()
    {
        _hint.JustHideHint();
        ShowHintContent(false);
    }

    private void ShowHintContent(bool shown)
    {
        _hand.Active = _hintContent.Visible = shown;
        if (shown)
            _ = _flight.Animate(TransitionSeconds, t => _hintContent.Opacity = t * MaxTransitionValue, _hintContent);
    }

    /// <summary>A finger comes from below, taps and goes back.</summary>
    private void PointAt(Balloon balloon)
    {
        var place = balloon.WorldPlace + new Vector2(20, -100);
        _hand.Repeat(
            TapSeconds,
            t =>
            {
                var away = MathF.Abs(MathF.Cos(t * MathF.PI));
                _hand.Place = place - new Vector2(0, 50 * away);
                _hand.Swell = 0.9f + 0.1f * away;
            },
            _hand
        );
    }

    private void FreezeAllBalloons(bool frozen)
    {
        foreach (var balloon in _balloons)
            balloon.Frozen = frozen;
    }

    private async Task Fly()
    {
        if (!await _scoreBalloon.FlyTo(_stage.PlaceOf(_ticketsPanel), TicketMoveSpeed))
            return;
        _scoreBalloon.Leave();
        _services.Effects.Play(UI_Effects.AddTicket);
        CountTickets(_logic!);
    }

    private void CountTickets(CongratulationPopupLogic logic)
    {
        var count = _explodedBalloonsCount;
        LosePoints();
        logic.AddTicketsToOverall(count);
    }

    private float Spread(float reach) => (_random.NextSingle() * 2 - 1) * reach;
}
