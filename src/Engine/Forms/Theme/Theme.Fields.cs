using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

public partial class Theme
{
    private void AddFields()
    {
        Add("calm-field", "calm-field", Weight.Normal, 32, 92, 28);
        Add("calm-field-error", "calm-field-error", Weight.Normal, 32, 92, 28);
        Add("staff-field", "calm-field", Weight.Normal, 24, 56, 18);
        Add("staff-field-error", "calm-field-error", Weight.Normal, 24, 56, 18);
        TextBoxStyles[""] = TextBoxStyles["calm-field"];

        void Add(string name, string ground, int weight, int size, int height, int side) =>
            TextBoxStyles[name] = new TextBoxStyle
            {
                Font = Font(weight, size),
                TextColor = Palette.Ink,
                DisabledTextColor = Palette.Disabled,
                Background = Patch(ground, 20),
                FocusedBackground = Patch(ground == "calm-field" ? "calm-field-focus" : ground, 20),
                Cursor = new Caret(),
                Selection = new SolidBrush(new Color(0xD9, 0xCC, 0xFF)),
                Padding = new Thickness(side, 0),
                Height = height,
            };
    }

    private sealed class Caret : IImage
    {
        public Point Size => new(3, 0);

        public void Draw(RenderContext context, Rectangle dest, Color color) =>
            context.FillRectangle(dest, Palette.Link);
    }
}
