using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>Pages side by side, one seen at a time. A swipe goes to the next one, a half-hearted one falls back.</summary>
public class PageScroll : Panel, IFollowsFinger
{
    private const float SlideSeconds = 0.5f;
    private const float Swipe = 400; // units a second

    private readonly FingerDrag _drag;
    private float _position;
    private float _from;
    private float _time;
    private bool _slides;

    public PageScroll()
    {
        ClipToBounds = true;
        ArrangeUpdated += (_, _) => Place();
        _drag = new FingerDrag(this);
        _drag.Moved += way =>
        {
            _position = Math.Clamp(_position - way.X / Math.Max(1, Bounds.Width), -0.2f, Count - 0.8f);
            Place();
        };
        _drag.Ended += speed =>
        {
            var target =
                Math.Abs(speed.X) > Swipe
                    ? (speed.X < 0 ? MathF.Floor(_position) + 1 : MathF.Ceiling(_position) - 1)
                    : MathF.Round(_position);
            GoTo((int)target);
        };
    }

    /// <summary>Another page is the current one.</summary>
    public event Action<int>? PageChanged;

    /// <summary>The current page has come to rest.</summary>
    public event Action<int>? Settled;

    public int Current { get; private set; }
    public int Count => Widgets.Count;
    public bool FollowsAcross => Count > 1;
    public bool FollowsDown => false;

    // without a ground of its own the gaps of a page would not be swiped
    public override bool InputFallsThrough(Point localPos) => Count < 2;

    public void Add(Widget page)
    {
        Widgets.Add(page);
        Place();
    }

    /// <summary>Removes all pages and begins anew at the first.</summary>
    public void Clear()
    {
        Widgets.Clear();
        Current = 0;
        _position = 0;
    }

    /// <summary>Beyond the ends, the nearest page is meant.</summary>
    public void GoTo(int page, bool slide = true)
    {
        page = Math.Clamp(page, 0, Math.Max(0, Count - 1));
        var changed = page != Current;
        if (slide && _slides && !changed)
            return; // it is on its way: quick taps must not keep it from arriving
        Current = page;
        _from = slide ? _position : page;
        _time = slide ? 0 : SlideSeconds;
        if (!_slides)
        {
            _slides = true;
            WidgetFrames.Animate(Slide);
        }
        if (changed)
            PageChanged?.Invoke(page);
    }

    private bool Slide(float seconds)
    {
        if (_drag.IsDragging)
            return _slides = false;

        _time = Math.Min(SlideSeconds, _time + seconds);
        _position = float.Lerp(_from, Current, Ease.InOut(_time / SlideSeconds));
        Place();
        _slides = _time < SlideSeconds;
        if (!_slides)
            Settled?.Invoke(Current);
        return _slides;
    }

    private void Place()
    {
        for (var i = 0; i < Count; i++)
            Widgets[i].Left = (int)MathF.Round((i - _position) * Bounds.Width);
    }
}
