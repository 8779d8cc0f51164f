using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>Widgets one above the other, of which the lower ones may lie behind an opaque ground.</summary>
public abstract class Pile : Panel
{
    /// <summary>Those below this one can't be seen, and rest.</summary>
    internal int Lowest { get; private protected set; }

    public override void InternalRender(RenderContext context)
    {
        for (var i = Lowest; i < Widgets.Count; i++)
            Widgets[i].Render(context);
    }
}
