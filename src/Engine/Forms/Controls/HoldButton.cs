using Myra.Graphics2D.UI.Styles;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>A button that also tells when the finger stays on it.</summary>
public class HoldButton(string styleName = Stylesheet.DefaultStyleName) : PressButton(styleName)
{
    private float _held;
    private bool _counts;

    /// <summary>Raised once for each press that lasts. The click at its end comes all the same.</summary>
    public event EventHandler? Held;

    public float HoldSeconds { get; set; } = 0.25f;

    public override void OnPressedChanged()
    {
        base.OnPressedChanged();
        _held = 0;
        if (IsPressed && !_counts)
        {
            _counts = true;
            WidgetFrames.Animate(Count);
        }
    }

    private bool Count(float seconds)
    {
        _held += seconds;
        _counts = IsPressed && _held < HoldSeconds;
        if (IsPressed && !_counts)
            Held?.Invoke(this, EventArgs.Empty);
        return _counts;
    }
}
