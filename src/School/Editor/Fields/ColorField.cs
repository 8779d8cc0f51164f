using Myra.Graphics2D;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.Editor;

/// <summary>A button in the colour that it stands for.</summary>
public sealed class ColorField : PressButton
{
    private static readonly ColorData s_none = new(new(1, 0.9137255f, 0.74509805f, 1));

    public ColorField()
        : base("staff-white")
    {
        Width = 56;
        Show(null);
    }

    /// <param name="color">None for the colour of a game's task that has none of its own.</param>
    public void Show(ColorData? color) =>
        PressedBackground =
            OverBackground =
            Background =
                new NinePatch(Theme.Current.Picture("calm-colour"), new Thickness(16))
                {
                    Tint = (color ?? s_none).ToColor() with { A = byte.MaxValue },
                };
}
