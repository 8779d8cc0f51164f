using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.WorkDesk;

/// <summary>How a stop looks.</summary>
public enum StopState
{
    Open,
    Done,

    /// <summary>The child's next lesson: it glows and bobs, and the rabbit stands beside it.</summary>
    Next,
    Locked,
}

/// <summary>The look of a stop: a thick button with the subject's picture, its name, and the stars earned there.</summary>
public sealed class StopNode : Node
{
    public const int MostStars = 5;

    private const float StarCircle = 118;
    private const float BetweenStars = 0.12f;
    private const int NarrowCaption = 220;
    private const int WideCaption = 312;
    private const int CaptionMargin = 24;

    private const float HopSeconds = 1.2f;
    private const float HopHeight = 60;
    private const int Hops = 4;

    private static readonly object s_breath = new();
    private static readonly object s_hop = new();

    private readonly IconNode _glow;
    private readonly Node _body;
    private readonly IconNode _disc;
    private readonly IconNode _picture;
    private readonly IconNode _lock;
    private readonly IconNode[] _stars;
    private readonly PlateNode _plate;
    private readonly TextNode _caption;
    private readonly IconNode _rabbit;
    private int _shownStars;

    public StopNode()
    {
        _glow = Add(new IconNode("glow") { Active = false, CatchesPointer = false });
        _rabbit = Add(new IconNode("mascot-road") { Active = false });
        RabbitIsOnTheRight = false;
        _body = Add(new Node());
        _disc = _body.Add(new IconNode("stop-open") { Place = new Vector2(0, -9) });
        _picture = _body.Add(new IconNode("subjects/None") { Size = new Vector2(120) });
        _stars = [.. Enumerable.Range(0, MostStars).Select(i => _body.Add(MakeStar(i)))];
        _plate = Add(new PlateNode("plate-caption") { Pivot = new Vector2(0.5f, 1), Place = new Vector2(0, -100) });
        _caption = _plate.Add(new TextNode { LineGap = -8, WrapWidth = WideCaption - CaptionMargin });
        _lock = Add(new IconNode("lock") { Place = new Vector2(78, -52), Size = new Vector2(68, 76) });

        PointerDown += _ => _body.Press();
        PointerUp += _ => _body.Release();
        Clicked += _ => ControlSounds.Tapped?.Invoke(null); // like any button
    }

    public string Caption
    {
        get => _caption.Text;
        set
        {
            _caption.Text = value;
            _caption.Fit(height: 72, 28, 24);
        }
    }

    public StopState State { get; private set; }

    /// <summary>What a child presses.</summary>
    public Node Disc => _disc;

    /// <summary>How many stars the lesson has. New ones wait for <see cref="ShowNewStars"/>.</summary>
    public int Stars
    {
        get;
        set
        {
            field = value;
            _shownStars = Math.Min(_shownStars, value);
            ShowStars();
        }
    }

    public bool RabbitIsOnTheRight
    {
        set
        {
            _rabbit.Scale = new Vector2(value ? -1 : 1, 1);
            _rabbit.Place = new Vector2(value ? 177 : -171, -1.5f);
        }
    }

    /// <param name="picture">Of <c>assets/pictures</c>.</param>
    public void Show(StopState state, string picture)
    {
        var isLocked = state is StopState.Locked;
        _disc.Show(
            state switch
            {
                StopState.Done => "stop-done",
                StopState.Next => "stop-next",
                StopState.Locked => "stop-locked",
                _ => "stop-open",
            }
        );
        _picture.Show(picture, isLocked);
        _picture.Opacity = isLocked ? 0.42f : 1;
        _caption.Colour = isLocked ? Palette.Locked : Palette.Ink;
        _lock.Active = isLocked;
        if (State != state)
            Move(state is StopState.Next);
        State = state;
        ShowStars();
        _rabbit.Active = _glow.Active = state is StopState.Next;
    }

    /// <summary>They pop in one after the other, for the child to see what it has won.</summary>
    public Task ShowNewStars()
    {
        var first = _shownStars;
        ShowStarsAtOnce();
        return first < Stars
            ? Task.WhenAll(_stars[first..Stars].Select((star, i) => PopIn(star, i * BetweenStars)))
            : Task.CompletedTask;
    }

    public void ShowStarsAtOnce()
    {
        _shownStars = Stars;
        ShowStars();
    }

    public void HideStars()
    {
        _shownStars = 0;
        ShowStars();
    }

    /// <summary>The rabbit hops over from the stop where it was.</summary>
    public async Task FetchRabbit(StopNode from)
    {
        var way = from.Place + from._rabbit.Place - Place - _rabbit.Place;
        _rabbit.ToFront(); // not behind the captions on its way
        await _rabbit.Animate(
            HopSeconds,
            t =>
                _rabbit.Nudge =
                    way * (1 - Ease.InOut(t)) + new Vector2(0, HopHeight * MathF.Abs(MathF.Sin(t * Hops * MathF.PI))),
            s_hop
        );
        _rabbit.Order = _glow.Order + 1;
    }

    protected override void SizeChildren()
    {
        _caption.LayOut();
        var width = Math.Clamp(_caption.Size.X + 2 * CaptionMargin, NarrowCaption, WideCaption);
        _plate.Size = new Vector2(width, _caption.Size.Y + 28);
        _caption.Place = new Vector2(0, -_caption.Size.Y / 2 - 8);
    }

    /// <summary>The next step bobs, and its glow breathes.</summary>
    private void Move(bool isNext)
    {
        EndMotion(s_breath);
        _body.Nudge = Vector2.Zero;
        if (!isNext)
            return;

        const float bothPeriods = 4.8f; // 3 times 1.6 seconds up and down, 2 breaths of 2.4
        RepeatSlightly(
            bothPeriods,
            t =>
            {
                _body.Nudge = new Vector2(0, 4 * MathF.Sin(t * 3 * MathF.Tau));
                _glow.Opacity = 0.925f + 0.075f * MathF.Cos(t * 2 * MathF.Tau);
            },
            s_breath
        );
    }

    private void ShowStars()
    {
        for (var i = 0; i < MostStars; i++)
        {
            _stars[i].Show(i < _shownStars ? "star-full" : "star-empty");
            _stars[i].Active = i < _shownStars || State is not StopState.Locked;
        }
    }

    private static async Task PopIn(Node star, float after)
    {
        star.Swell = 0;
        if (await star.Wait(after))
            await star.Animate(0.24f, t => star.Swell = t < 0.7f ? 1.15f * Ease.Out(t / 0.7f) : 1.15f - (t - 0.7f) / 2);
    }

    private static IconNode MakeStar(int index)
    {
        var angle = (index - MostStars / 2) * 25 * MathF.PI / 180;
        return new IconNode("star-empty")
        {
            Size = new Vector2(48),
            Place = StarCircle * new Vector2(MathF.Sin(angle), MathF.Cos(angle)),
        };
    }
}
