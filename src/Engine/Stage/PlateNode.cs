using Microsoft.Xna.Framework;

namespace Zorvishek.Engine;

/// <summary>A ground from the theme, by the name that panels have in layouts. Its border keeps its width at any size.</summary>
public class PlateNode(string styleName) : Node
{
    private readonly NinePatch _patch = (NinePatch)Theme.Current.PlateStyles[styleName].Background;

    public Color Tint
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Color.White;

    protected override bool IsHit(Vector2 point) => Area.Contains(point);

    protected override void Draw(StagePainter painter)
    {
        var texture = _patch.Picture.Texture;
        var border = _patch.Border;
        var (width, height) = ((float)texture.Width, (float)texture.Height);
        ReadOnlySpan<float> fromX = [0, border.Left / width, 1 - border.Right / width, 1];
        ReadOnlySpan<float> fromY = [0, border.Top / height, 1 - border.Bottom / height, 1];
        ReadOnlySpan<float> toX = [Area.Left, Area.Left + border.Left, Area.Right - border.Right, Area.Right];
        ReadOnlySpan<float> toY = [Area.Top, Area.Top - border.Top, Area.Bottom + border.Bottom, Area.Bottom];
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            var place = new Area(toX[x], toY[y + 1], toX[x + 1] - toX[x], toY[y] - toY[y + 1]);
            if (place is { Width: > 0, Height: > 0 })
                painter.Draw(texture, place, Tint, new Vector4(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]));
        }
    }
}
