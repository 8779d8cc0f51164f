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

internal sealed class ShownChildren(ILayout layout) : ILayout
{
    public Point Measure(IEnumerable<Widget> widgets, Point availableSize) =>
        layout.Measure(widgets.Where(w => w.Visible), availableSize);

    public void Arrange(IEnumerable<Widget> widgets, Rectangle bounds) =>
        layout.Arrange(widgets.Where(w => w.Visible), bounds);
}
