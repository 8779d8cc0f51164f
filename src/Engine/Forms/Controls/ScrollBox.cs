using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Myra.Graphics2D.UI.Styles;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>The <c>ScrollViewer</c> of our layouts: its content also follows the finger and rolls on.</summary>
public class ScrollBox : ScrollViewer, IFollowsFinger
{
    private const float Friction = 4;

    private readonly FingerDrag _drag;
    private int? _grip;
    private Vector2 _speed;
    private Vector2 _rest;

    public ScrollBox(string styleName = Stylesheet.DefaultStyleName)
        : base(styleName)
    {
        _drag = new FingerDrag(this);
        _drag.Moved += way =>
        {
            if (_grip is null)
                Roll(-way);
        };
        _drag.Ended += speed =>
        {
            _speed = _grip is null ? -speed : Vector2.Zero;
            WidgetFrames.Animate(RollOn);
        };
        var desktop = new WholeDesktop(this);
        desktop.Dragged += MoveHandle;
        desktop.Released += () => _grip = null;
    }

    public event EventHandler? Scrolled;

    public bool FollowsAcross => ScrollMaximum.X > 0;
    public bool FollowsDown => ScrollMaximum.Y > 0;

    /// <summary>From 0 at the left to 1 at the right.</summary>
    public float Across
    {
        get => ScrollMaximum.X == 0 ? 0 : (float)ScrollPosition.X / ScrollMaximum.X;
        set =>
            ScrollPosition = new Point((int)MathF.Round(Math.Clamp(value, 0, 1) * ScrollMaximum.X), ScrollPosition.Y);
    }

    /// <summary>From 0 at the top to 1 at the bottom.</summary>
    public float Down
    {
        get => ScrollMaximum.Y == 0 ? 0 : (float)ScrollPosition.Y / ScrollMaximum.Y;
        set =>
            ScrollPosition = new Point(ScrollPosition.X, (int)MathF.Round(Math.Clamp(value, 0, 1) * ScrollMaximum.Y));
    }

    /// <summary>The share of the content's height that is seen, which is the share of the bar that its handle takes.</summary>
    public float SeenShare =>
        Content is { Bounds.Height: > 0 and var all } ? Math.Min(1, (float)ActualBounds.Height / all) : 1;

    public override Widget Content
    {
        get => base.Content;
        set
        {
            if (base.Content is { } before)
                before.LocationChanged -= TellScrolled;
            base.Content = value;
            if (value is not null)
                value.LocationChanged += TellScrolled;
        }
    }

    private int HandleHeight => Math.Max(VerticalScrollKnob.Size.Y, (int)(ActualBounds.Height * SeenShare));

    // the gaps between things can be taken hold of, too
    public override bool InputFallsThrough(Point localPos) =>
        !FollowsAcross && !FollowsDown && base.InputFallsThrough(localPos);

    /// <summary>Takes the handle of the bar, or brings it here. The toolkit's own lags behind when the canvas is scaled.</summary>
    public override void OnTouchDown()
    {
        _grip = null;
        if (!FollowsDown || !ShowVerticalScrollBar || Desktop?.TouchPosition is not { } touch)
            return;

        var bounds = ActualBounds;
        var place = ToLocal(touch);
        if (place.X < bounds.Right - VerticalScrollKnob.Size.X - 6)
            return;
        var handle = bounds.Y + (int)(Down * (bounds.Height - HandleHeight));
        var isOnHandle = place.Y >= handle && place.Y < handle + HandleHeight;
        _grip = isOnHandle ? place.Y - handle : HandleHeight / 2;
        MoveHandle();
    }

    /// <summary>A notch is as far in a long list as in a short one.</summary>
    public override void OnMouseWheel(float delta) => Roll(new Vector2(0, -delta));

    /// <summary>Scrolls just so far that all of the widget is seen.</summary>
    public void Show(Widget inside)
    {
        Desktop?.UpdateLayout();
        var place = ToLocal(inside.ToGlobal(Vector2.Zero)) - ActualBounds.Location.ToVector2();
        Roll(
            new Vector2(
                Missing(place.X, inside.Bounds.Width, ActualBounds.Width),
                Missing(place.Y, inside.Bounds.Height, ActualBounds.Height)
            )
        );

        static float Missing(float from, int length, int room) =>
            from < 0 ? from : Math.Max(0, Math.Min(from, from + length - room));
    }

    /// <summary>The toolkit lets what is scrolled away be seen in the margin, over whatever stands there.</summary>
    public override void InternalRender(RenderContext context)
    {
        var outside = context.Scissor;
        if (FollowsAcross || FollowsDown)
            context.Scissor = Rectangle.Intersect(outside, context.Transform.Apply(ActualBounds));
        base.InternalRender(context);
        context.Scissor = outside;
    }

    private void MoveHandle()
    {
        if (_grip is { } grip && Desktop?.TouchPosition is { } touch)
            Down = (ToLocal(touch).Y - grip - ActualBounds.Y) / (float)Math.Max(1, ActualBounds.Height - HandleHeight);
    }

    private void TellScrolled(object? sender, EventArgs e) => Scrolled?.Invoke(this, EventArgs.Empty);

    private void Roll(Vector2 way)
    {
        _rest += way;
        var whole = new Point((int)_rest.X, (int)_rest.Y);
        _rest -= whole.ToVector2();
        var (position, end) = (ScrollPosition + whole, ScrollMaximum);
        ScrollPosition = new Point(Math.Clamp(position.X, 0, end.X), Math.Clamp(position.Y, 0, end.Y));
    }

    private bool RollOn(float seconds)
    {
        if (_drag.IsDragging)
            return false;
        Roll(_speed * seconds);
        _speed *= MathF.Exp(-Friction * seconds);
        return _speed.Length() > 20;
    }
}
