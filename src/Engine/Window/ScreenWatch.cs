using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.Engine.Window;

/// <summary>
/// Tells whether the widgets look otherwise than a frame ago. The toolkit has no notice of that; going through what is
/// shown takes far less than drawing it.
/// </summary>
internal sealed class ScreenWatch
{
    private const int CaretBlink = 225;
    private const int TooltipDelay = 250;

    private ulong _last;
    private ulong _now;

    public bool HasChanged(Desktop desktop)
    {
        _now = 14695981039346656037;
        for (var i = 0; i < desktop.Widgets.Count; i++)
            Look(desktop.Widgets[i]);

        var changed = _now != _last;
        _last = _now;
        return changed;
    }

    private void Look(Widget widget)
    {
        if (!widget.Visible)
            return;

        var place = widget.ToGlobal(Vector2.Zero);
        var size = widget.Bounds.Size;
        Add(widget);
        Add(HashCode.Combine(place.X, place.Y, size.X, size.Y, widget.Scale.X, widget.Scale.Y, widget.Rotation));
        Add(HashCode.Combine(widget.Opacity, widget.Enabled, widget.IsKeyboardFocused));
        Add(widget.GetCurrentBackground());
        if (!string.IsNullOrEmpty(widget.Tooltip) && widget.IsMouseInside)
            Add(Environment.TickCount / TooltipDelay);

        (widget as IFindsChanges)?.FindChanges();
        switch (widget)
        {
            case Label label:
                Add(label.Text);
                Add(label.Font);
                Add((int)label.TextColor.PackedValue);
                if (label is TextLabel text)
                    Add((int)(text.Rim?.PackedValue ?? 0));
                break;
            case PictureBox box:
                Add(box.Source);
                Add(box.Picture);
                Add(HashCode.Combine(box.Color, box.Fill, box.Flipped, box.Fit, box.Grey, box.Picture?.IsDestroyed));
                break;
            case Image image:
                Add(image.Renderable);
                Add((int)image.Color.PackedValue);
                break;
            case TextBox box:
                Add(box.Text);
                Add(HashCode.Combine(box.CursorPosition, box.SelectStart, box.SelectEnd, box.PasswordField));
                if (box.IsKeyboardFocused)
                    Add(Environment.TickCount / CaretBlink);
                break;
            case ButtonBase2 button:
                Add(button.IsPressed ? 1 : 0);
                break;
            case ProgressBar bar:
                Add(HashCode.Combine(bar.Value, bar.Minimum, bar.Maximum));
                break;
        }

        var children = (List<Widget>)Children(widget);
        for (var i = (widget as Pile)?.Lowest ?? 0; i < children.Count; i++)
            Look(children[i]);
    }

    private void Add(object? thing) => Add(RuntimeHelpers.GetHashCode(thing));

    private void Add(int value) => _now = (_now ^ (uint)value) * 1099511628211;

    // the toolkit's own public list of children makes a new one at each call
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "get_ChildrenCopy")]
    private static extern IEnumerable<Widget> Children(Widget widget);
}
