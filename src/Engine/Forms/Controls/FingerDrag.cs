using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>A widget that moves its content with the finger, along one line or both.</summary>
public interface IFollowsFinger
{
    bool FollowsAcross { get; }
    bool FollowsDown { get; }
}

/// <summary>A widget in which a drag has a meaning of its own, so that nothing around it follows the finger.</summary>
public interface IKeepsDrags;

/// <summary>
/// Tells a drag from a tap for a widget that follows the finger. A tap that becomes a drag does not click what it
/// began on, and of widgets within one another the innermost follows.
/// </summary>
internal sealed class FingerDrag
{
    /// <summary>Units that a finger may tremble during a tap.</summary>
    private const float Tremble = 16;

    /// <summary>Seconds after which a finger that leaves throws nothing.</summary>
    private const double Rest = 0.1;

    private readonly Widget _owner;
    private Widget? _pressed;
    private Vector2 _start;
    private Vector2 _last;
    private Vector2 _speed;
    private double _lastMove;

    public FingerDrag(Widget owner)
    {
        _owner = owner;
        var desktop = new WholeDesktop(owner);
        desktop.Changed += Forget;
        desktop.Pressed += Begin;
        desktop.Dragged += Move;
        desktop.Released += End;
    }

    /// <summary>How far the finger went since the last call, in the owner's units.</summary>
    public event Action<Vector2>? Moved;

    /// <summary>The finger left, after a drag: with its speed in units a second.</summary>
    public event Action<Vector2>? Ended;

    public bool IsDragging { get; private set; }

    private void Forget()
    {
        _pressed = null;
        IsDragging = false;
    }

    private void Begin()
    {
        _pressed = null;
        if (!_owner.IsTouchInside || _owner.Desktop is not { TouchPosition: { } touch } desktop)
            return;

        var hit = desktop.Root?.HitTest(touch);
        for (var widget = hit; widget is not null; widget = widget.Parent)
        {
            if (widget == _owner)
            {
                _pressed = hit;
                _start = _last = Place(touch);
                _speed = Vector2.Zero;
                _lastMove = WidgetFrames.Time;
                return;
            }
            if (widget is TextBox or Slider or IKeepsDrags || Takes(widget))
                return;
        }
    }

    private bool Takes(Widget inner) =>
        inner is IFollowsFinger finger
        && _owner is IFollowsFinger mine
        && (finger.FollowsAcross && mine.FollowsAcross || finger.FollowsDown && mine.FollowsDown);

    private void Move()
    {
        if (_pressed is null || _owner.Desktop?.TouchPosition is not { } touch)
            return;

        var place = Place(touch);
        if (!IsDragging && !Begins(place - _start))
            return;

        var way = place - _last;
        var now = WidgetFrames.Time;
        _speed = Vector2.Lerp(_speed, way / (float)Math.Max(0.001, now - _lastMove), 0.5f);
        (_last, _lastMove) = (place, now);
        Moved?.Invoke(way);
    }

    private bool Begins(Vector2 way)
    {
        var follower = (IFollowsFinger)_owner;
        var across = Math.Abs(way.X) > Tremble && Math.Abs(way.X) >= Math.Abs(way.Y) && follower.FollowsAcross;
        var down = Math.Abs(way.Y) > Tremble && Math.Abs(way.Y) >= Math.Abs(way.X) && follower.FollowsDown;
        if (!across && !down)
            return false;

        IsDragging = true;
        _last = _start;
        for (var widget = _pressed; widget is not null && widget != _owner; widget = widget.Parent)
            (widget as PressButton)?.LetGo();
        return true;
    }

    private void End()
    {
        _pressed = null;
        if (!IsDragging)
            return;

        IsDragging = false;
        Ended?.Invoke(WidgetFrames.Time - _lastMove > Rest ? Vector2.Zero : _speed);
    }

    private Vector2 Place(Point touch) => _owner.ToLocal(touch.ToVector2());
}
