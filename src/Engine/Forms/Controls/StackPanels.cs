/*
 * Lays out only visible widgets, so hidden ones take up neither room nor spacing. The row and
 * column panels wrap the layout they inherit in a filter that serves measuring and arranging
 * alike. The flow panel breaks lines itself: both of its passes walk the same placement, so at
 * equal widths they agree.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>The <c>HorizontalStackPanel</c> of our layouts: what is hidden leaves no gap.</summary>
public class RowPanel : HorizontalStackPanel
{
    public RowPanel() => ChildrenLayout = new ShownChildren(ChildrenLayout);
}

/// <summary>The <c>VerticalStackPanel</c> of our layouts: what is hidden leaves no gap.</summary>
public class ColumnPanel : VerticalStackPanel
{
    public ColumnPanel() => ChildrenLayout = new ShownChildren(ChildrenLayout);
}

/// <summary>From left to right and, where a line is full, on in the next one.</summary>
public class FlowPanel : Panel
{
    public int Spacing { get; set; }

    protected override Point InternalMeasure(Point availableSize)
    {
        var size = Point.Zero;
        foreach (var (_, place) in Places(availableSize.X))
            size = new Point(Math.Max(size.X, place.Right), Math.Max(size.Y, place.Bottom));
        return size;
    }

    protected override void InternalArrange()
    {
        var bounds = ActualBounds;
        foreach (var (widget, place) in Places(bounds.Width))
            widget.Arrange(new Rectangle(bounds.Location + place.Location, place.Size));
    }

    private IEnumerable<(Widget Widget, Rectangle Place)> Places(int width)
    {
        var (corner, lineEnd) = (Point.Zero, 0);
        foreach (var widget in Widgets.Where(w => w.Visible))
        {
            var size = widget.Measure(new Point(width, 10_000));
            // A line's first widget stays there even when it is wider than the panel. With width
            // 100 and Spacing 10, a 60 by 20 widget moves the corner to 70; one 50 wide would
            // reach 120, so it starts at (0, 30).
            if (corner.X > 0 && corner.X + size.X > width)
                corner = new Point(0, lineEnd + Spacing);
            yield return (widget, new Rectangle(corner, size));
            // The lowest bottom so far, so that the next line clears the tallest widget.
            lineEnd = Math.Max(lineEnd, corner.Y + size.Y);
            corner.X += size.X + Spacing;
        }
    }
}

internal sealed class ShownChildren(ILayout layout) : ILayout
{
    public Point Measure(IEnumerable<Widget> widgets, Point availableSize) =>
        layout.Measure(widgets.Where(w => w.Visible), availableSize);

    public void Arrange(IEnumerable<Widget> widgets, Rectangle bounds) =>
        layout.Arrange(widgets.Where(w => w.Visible), bounds);
}
