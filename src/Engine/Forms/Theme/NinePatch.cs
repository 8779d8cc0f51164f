using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// A picture of the theme whose border keeps its width when the rest is stretched. The toolkit's own regions are
/// sampled to the nearest pixel, which frays every edge as soon as the canvas is scaled to the window.
/// </summary>
public sealed class NinePatch(ThemePicture picture, Thickness border = default) : IImage
{
    public Point Size => picture.Size;

    internal ThemePicture Picture => picture;
    internal Thickness Border => border;

    /// <summary>Turns the picture's white into another colour, for icons on light ground.</summary>
    public Color Tint { get; init; } = Color.White;

    public void Draw(RenderContext context, Rectangle target, Color color)
    {
        if (target.Width <= 0 || target.Height <= 0)
            return;

        var texture = picture.Texture;
        // smaller than its border, a patch shrinks as a whole instead of folding over itself
        var shrink = Math.Min(
            1,
            Math.Min(Share(target.Width, border.Left + border.Right), Share(target.Height, border.Top + border.Bottom))
        );
        var area = picture.Area;
        ReadOnlySpan<int> fromX = [area.X, area.X + border.Left, area.Right - border.Right, area.Right];
        ReadOnlySpan<int> fromY = [area.Y, area.Y + border.Top, area.Bottom - border.Bottom, area.Bottom];
        ReadOnlySpan<float> toX =
        [
            target.X,
            target.X + border.Left * shrink,
            target.Right - border.Right * shrink,
            target.Right,
        ];
        ReadOnlySpan<float> toY =
        [
            target.Y,
            target.Y + border.Top * shrink,
            target.Bottom - border.Bottom * shrink,
            target.Bottom,
        ];

        var batch = context.SmoothBatch();
        var paint = new Color(color.ToVector4() * Tint.ToVector4()) * context.Opacity;
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var source = new Rectangle(fromX[x], fromY[y], fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]);
                var size = new Vector2(toX[x + 1] - toX[x], toY[y + 1] - toY[y]);
                if (source.Width <= 0 || source.Height <= 0 || size.X <= 0 || size.Y <= 0)
                    continue;

                batch.Draw(
                    texture,
                    context.Transform.Apply(new Vector2(toX[x], toY[y])),
                    source,
                    paint,
                    context.Transform.Rotation,
                    Vector2.Zero,
                    context.Transform.Scale * size / source.Size.ToVector2(),
                    SpriteEffects.None,
                    0
                );
            }
        }
    }

    private static float Share(int room, int needed) => needed == 0 ? 1 : (float)room / needed;
}
