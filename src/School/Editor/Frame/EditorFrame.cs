using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Editor;

/// <summary>The ground on which menu, header and pages lie.</summary>
public sealed class EditorFrame : IHasContent
{
    public const int SideWidth = 281;
    public const int HeaderHeight = 73;

    public Widget Content { get; } = Layout.Load("EditorFrame").Root;
}
