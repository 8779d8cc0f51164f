/*
 * Shows one palette colour with a cross over its corner and passes the clicks on either to two
 * settable callbacks.
 */
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>A colour of the palette: a press changes it, the cross takes it away.</summary>
public sealed class ColorItemView : Panel
{
    public ColorItemView()
    {
        var color = new ColorField { Margin = new Thickness(0, 10, 10, 0) };
        var cross = new PressButton("round-white")
        {
            Icon = "icon-close",
            Size = 30,
            HorizontalAlignment = HorizontalAlignment.Right,
            VerticalAlignment = VerticalAlignment.Top,
        };
        Widgets.Add(color);
        Widgets.Add(cross);
        Color = color;
        color.Click += (_, _) => OnClickColor?.Invoke();
        cross.Click += (_, _) => OnRemoveClick?.Invoke();
    }

    /// <summary>
    /// A plain delegate, not an event: Game8EditorView assigns it anew at each showing, which
    /// replaces the handler for the colour shown before.
    /// </summary>
    public Action? OnClickColor { get; set; }
    public Action? OnRemoveClick { get; set; }

    private ColorField Color { get; }

    public void Set(ColorData color) => Color.Show(color);
}
