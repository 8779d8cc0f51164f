using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Forms;

public partial class Theme
{
    private void AddLabels()
    {
        // the child's world
        Add("", Weight.Heavy, 36, Palette.Ink);
        Add("victory", Weight.Black, 128, Color.White, Palette.VioletLip);
        Add("title", Weight.Black, 58, Palette.Ink);
        Add("plate-title", Weight.Black, 58, Color.White, Palette.VioletLip);
        Add("child-name", Weight.Black, 60, Palette.Ink);
        Add("number", Weight.Black, 52, Color.White);
        Add("popup", Weight.Heavy, 50, Palette.Ink);
        Add("popup-long", Weight.Heavy, 40, Palette.Ink);
        Add("popup-longest", Weight.Heavy, 32, Palette.Ink);
        Add("task", Weight.Heavy, 36, Palette.Ink);
        Add("caption", Weight.Heavy, 28, Palette.Ink);
        Add("caption-locked", Weight.Heavy, 28, Palette.Locked);

        // parents
        Add("calm-title", Weight.Black, 58, Palette.Ink);
        Add("calm-heading", Weight.Black, 36, Palette.Ink);
        Add("calm-digit", Weight.Black, 52, Palette.Ink);
        Add("calm-accent", Weight.Black, 36, Palette.Chosen);
        Add("calm", Weight.Bold, 30, Palette.Ink);
        Add("calm-good", Weight.Heavy, 30, Palette.Good);
        Add("calm-second", Weight.Bold, 28, Palette.Second);
        Add("calm-error", Weight.Bold, 28, Palette.Error);
        Add("calm-link", Weight.Bold, 30, Palette.Link);

        // staff
        Add("staff-title", Weight.Heavy, 28, Palette.Ink);
        Add("staff-heading", Weight.Heavy, 24, Palette.Ink);
        Add("staff", Weight.Bold, 22, Palette.Ink);
        Add("staff-second", Weight.Bold, 20, Palette.Second);
        Add("staff-good", Weight.Bold, 20, Palette.Good);
        Add("staff-error", Weight.Bold, 20, Palette.Error);
        Add("staff-number", Weight.Bold, 22, Palette.Second);
        Add("staff-chip", Weight.Heavy, 20, Palette.Chosen);
        Add("staff-link", Weight.Bold, 22, Palette.Link);

        TooltipStyle = new LetterStyle
        {
            Font = Font(Weight.Bold, 22),
            TextColor = Palette.Ink,
            Background = Patch("calm-field", 20, 20, 20, 24),
            Padding = new(16, 10),
        };

        void Add(string name, int weight, int size, Color color, Color? rim = null) =>
            LabelStyles[name] = Letter(weight, size, color, rim);
    }

    private LetterStyle Letter(int weight, int size, Color color, Color? rim = null, Color? disabled = null) =>
        new()
        {
            Font = Font(weight, size),
            TextColor = color,
            DisabledTextColor = disabled ?? Palette.Disabled,
            Rim = rim,
        };
}
