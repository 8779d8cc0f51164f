using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>Shows something without being in a finger's way: it reaches what lies behind.</summary>
public class GlassPanel : Panel
{
    public override Widget? HitTest(Point p) => null;
}
