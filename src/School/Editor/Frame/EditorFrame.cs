using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Editor;

/// <summary>The ground on which menu, header and pages lie.</summary>
public sealed class EditorFrame : IHasContent
{
    public const int SideWidth = 281;
    public const int HeaderHeight = 73;

    /// <summary>Where a picker ends, in units from the left.</summary>
    public const int BrowserRight = 904;

    public Widget Content { get; } = Layout.Load("EditorFrame").Root;
}
