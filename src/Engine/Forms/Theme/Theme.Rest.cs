using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

public partial class Theme
{
    private void AddRest()
    {
        CheckBoxStyle = Marked("calm-switch-off", "calm-switch-on");
        RadioButtonStyle = Marked("calm-radio-off", "calm-radio-on");

        HorizontalProgressBarStyle = new()
        {
            Background = Patch("progress-track", 24, 20, 24, 20),
            Filler = Patch("progress-fill", 24, 16, 24, 16),
            Padding = new Thickness(4),
            Height = 44,
        };
        HorizontalProgressBarStyles["calm"] = new()
        {
            Background = Patch("calm-progress-track", 10),
            Filler = Patch("calm-progress-fill", 10),
            Height = 20,
        };
        VerticalProgressBarStyle = HorizontalProgressBarStyle;

        var knob = new ImageButtonStyle
        {
            ImageStyle = new PressableImageStyle { Image = new NinePatch(Picture("calm-knob")) },
        };
        HorizontalSliderStyle = new()
        {
            KnobStyle = knob,
            Background = new Rail(),
            Height = 48,
        };
        VerticalSliderStyle = new() { KnobStyle = knob, Width = 48 };

        var line = new SeparatorStyle { Image = new Line(), Thickness = 2 };
        HorizontalSeparatorStyle = line;
        VerticalSeparatorStyle = line;

        ScrollViewerStyle = new()
        {
            HorizontalScrollBackground = Patch("calm-scroll-track-flat", 5),
            HorizontalScrollKnob = Patch("calm-scroll-flat", 5),
            VerticalScrollBackground = Patch("calm-scroll-track", 5),
            VerticalScrollKnob = Patch("calm-scroll", 5),
        };

        ListBoxStyle = new()
        {
            Background = Patch("calm-field", 20),
            Padding = new Thickness(6, 10),
            ListItemStyle = new ImageTextButtonStyle
            {
                PressedBackground = Patch("calm-tab-on", 20, 20, 20, 24),
                OverBackground = Patch("calm-tab-on", 20, 20, 20, 24),
                Padding = new Thickness(18, 8),
                LabelStyle = Letter(Weight.Normal, 24, Palette.Ink),
            },
            SeparatorStyle = line,
        };
        ComboBoxStyle = new()
        {
            Background = Patch("calm-field", 20),
            PressedBackground = Patch("calm-field-focus", 20),
            Padding = new Thickness(20, 8),
            ListBoxStyle = ListBoxStyle,
            LabelStyle = Letter(Weight.Normal, 24, Palette.Ink),
        };
        SpinButtonStyle = new() { TextBoxStyle = TextBoxStyles["staff-field"] };
        WindowStyle = new()
        {
            Background = Patch("calm-card", 28, 28, 28, 32),
            Padding = new Thickness(32, 24, 32, 32),
            TitleStyle = LabelStyles["staff-heading"],
        };

        ImageTextButtonStyle Marked(string off, string on) =>
            new()
            {
                ImageStyle = new PressableImageStyle
                {
                    Image = new NinePatch(Picture(off)),
                    PressedImage = new NinePatch(Picture(on)),
                },
                ImageTextSpacing = 18,
                LabelStyle = Letter(Weight.Bold, 30, Palette.Ink),
            };
    }

    /// <summary>The groove of a slider, thinner than its knob.</summary>
    private sealed class Rail : IBrush
    {
        public void Draw(RenderContext context, Rectangle dest, Color color)
        {
            var middle = dest.Y + 22;
            context.FillRectangle(
                new Rectangle(dest.X + 8, middle - 5, dest.Width - 16, 10),
                new Color(0xD9, 0xCF, 0xF3)
            );
        }
    }

    private sealed class Line : IImage
    {
        public Point Size => new(2, 2);

        public void Draw(RenderContext context, Rectangle dest, Color color) =>
            context.FillRectangle(dest, new Color(0xE0, 0xD9, 0xF2));
    }
}
