using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>A ground from the theme, by the name that panels have in layouts. Its border keeps its width at any size.</summary>
public class PlateNode(string styleName) : ThemeNode((NinePatch)Theme.Current.PlateStyles[styleName].Background);

/// <summary>A picture of the program's own, by the name of its file in <c>assets/pictures</c>.</summary>
public class IconNode(string picture) : ThemeNode(new NinePatch(Theme.Current.Picture(picture)))
{
    /// <summary>Shows another picture at the same size.</summary>
    /// <param name="grey">With hardly any colour, for what is locked.</param>
    public void Show(string picture, bool grey = false) => Patch = new NinePatch(Theme.Current.Picture(picture, grey));
}

/// <summary>Shows what the theme keeps and shares, so nothing needs to be freed.</summary>
public abstract class ThemeNode : Node
{
    private protected ThemeNode(NinePatch patch)
    {
        Patch = patch;
        Size = patch.Size.ToVector2();
    }

    public Color Tint
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Color.White;

    private protected NinePatch Patch
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    protected override bool IsHit(Vector2 point) => Area.Contains(point);

    protected override void Draw(StagePainter painter)
    {
        var picture = Patch.Picture;
        var (texture, part, border) = (picture.Texture, picture.Area, Patch.Border);
        ReadOnlySpan<int> fromX = [part.Left, part.Left + border.Left, part.Right - border.Right, part.Right];
        ReadOnlySpan<int> fromY = [part.Top, part.Top + border.Top, part.Bottom - border.Bottom, part.Bottom];
        ReadOnlySpan<float> toX = [Area.Left, Area.Left + border.Left, Area.Right - border.Right, Area.Right];
        ReadOnlySpan<float> toY = [Area.Top, Area.Top - border.Top, Area.Bottom + border.Bottom, Area.Bottom];
        var whole = new Vector2(texture.Width, texture.Height);
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            var place = new Area(toX[x], toY[y + 1], toX[x + 1] - toX[x], toY[y] - toY[y + 1]);
            if (place is not { Width: > 0, Height: > 0 })
                continue;

            var (from, to) = (new Vector2(fromX[x], fromY[y]) / whole, new Vector2(fromX[x + 1], fromY[y + 1]) / whole);
            painter.Draw(texture, place, Tint, new Vector4(from.X, from.Y, to.X, to.Y));
        }
    }
}
