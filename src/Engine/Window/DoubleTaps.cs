using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Window;

/// <summary>
/// Lets a quick second tap do nothing where the first one has opened another window. Who taps twice by habit would
/// find himself two screens further, or typing into the wrong field.
/// </summary>
/// <param name="windowAt">What a tap at this pixel would reach.</param>
/// <param name="growth">How many pixels lie where a usual screen has one.</param>
/// <param name="time">Since any moment.</param>
public sealed class DoubleTaps(
    Func<MouseInfo> pointer,
    Func<Point, object?> windowAt,
    Func<float> growth,
    Func<TimeSpan> time
)
{
    private const float Near = 40; // pixels of a usual screen
    private static readonly TimeSpan s_quick = TimeSpan.FromSeconds(0.35);

    private object? _window;
    private Point _place;
    private TimeSpan _lastTap = TimeSpan.MinValue / 2;
    private bool _isDown;
    private bool _isIgnored;

    public MouseInfo Read()
    {
        var now = pointer();
        if (now.IsLeftButtonDown && !_isDown)
            Begin(now.Position);
        else if (_isDown)
            _lastTap = time();
        _isDown = now.IsLeftButtonDown;
        now.IsLeftButtonDown &= !_isIgnored;
        return now;
    }

    private void Begin(Point place)
    {
        var window = windowAt(place);
        var isRepeated = time() - _lastTap < s_quick && (place - _place).ToVector2().Length() < Near * growth();
        _isIgnored = isRepeated && !Equals(window, _window);
        _place = place;
        if (!_isIgnored)
            _window = window;
    }
}
