using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;

namespace Zorvishek.School.Shell;

/// <summary>Stops every tap while the curtain is closed, and none once it has opened halfway.</summary>
public sealed class CurtainPanel : Panel
{
    public bool LetsThrough { get; set; }

    public override Widget HitTest(Point place) => Visible && !LetsThrough ? this : null!;
}
