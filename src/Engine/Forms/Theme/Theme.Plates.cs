using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

public partial class Theme
{
    private void AddPlates()
    {
        Add("panel", Patch("panel", 64, 64, 64, 88), new(48, 48, 48, 72));
        Add("panel-title", Patch("panel-title", 46, 46, 46, 62), new(48, 4, 48, 22));
        Add("tile", Patch("tile", 42, 42, 42, 60), new(20, 20, 20, 38));
        Add("tile-locked", Patch("tile-locked", 42, 42, 42, 60), new(20, 20, 20, 38));
        Add("plate-white", Patch("plate-white", 40), new(32, 0));
        Add("plate-ink", Patch("plate-ink", 40), new(32, 0));
        Add("plate-caption", Patch("plate-caption", 32, 30, 32, 34), new(24, 0, 24, 4));
        Add("header-bar", Patch("header-bar", 60, 10, 60, 70), new(0));
        Add("speech", Patch("speech", 80, 44, 44, 76), new(24, 20, 24, 40));
        Add("selected-ring", Patch("selected-ring", 50), new(0));
        Add("selected-ring-big", Patch("selected-ring-big", 70), new(0));
        Add("picture-frame", Patch("picture-frame", 32), new(0));
        Add("picture-frame-locked", Patch("picture-frame-locked", 32), new(0));
        Add("calm-card", Patch("calm-card", 28, 28, 28, 32), new(32, 28, 32, 32));
        Add("calm-field", Patch("calm-field", 20, 20, 20, 24), new(20));
        Add("calm-chosen", Patch("calm-tab-on", 20, 20, 20, 24), new(0));
        Add("calm-chip", Patch("calm-chip", 12), new(14, 4));
        Add("calm-thumbnail", Patch("calm-chip", 12), new(4));
        Add("calm-drop-list", Patch("calm-drop-list", 22, 20, 22, 32), new(8, 8, 8, 20));
        Add("calm-frame", Patch("calm-frame", 20, 20, 20, 24), new(0));
        Add("calm-frame-on", Patch("calm-frame-on", 20, 20, 20, 24), new(0));
        Add("veil", new SolidBrush(Palette.Veil), new(0));
        Add("page", new SolidBrush(Palette.Page), new(0));
        Add("side", new SolidBrush(Microsoft.Xna.Framework.Color.White), new(0));
        Add("preview", new SolidBrush(Palette.Preview), new(0));
        // nothing to be seen, yet the pointer does not get through
        Add("guard", new SolidBrush(Microsoft.Xna.Framework.Color.Transparent), new(0));

        void Add(string name, IBrush ground, Thickness room) =>
            PlateStyles[name] = new WidgetStyle { Background = ground, Padding = room };
    }
}
