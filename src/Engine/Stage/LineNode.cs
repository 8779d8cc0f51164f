using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.Stage;

/// <summary>A line through several points, round at its ends and corners.</summary>
public class LineNode : Node
{
    private static readonly Picture s_dot = new(Dot());

    /// <summary>In the node's own units.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = [];

    public float Width
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 12;

    public Color Colour
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Color.White;

    protected override void Draw(StagePainter painter)
    {
        var dot = s_dot.Texture(painter.Device);
        for (var i = 0; i < Points.Count; i++)
        {
            var to = Points[i];
            painter.Draw(dot, new Area(to.X - Width / 2, to.Y - Width / 2, Width, Width), Colour);
            if (i == 0 || Points[i - 1] == to)
                continue;

            var from = Points[i - 1];
            var way = Vector2.Normalize(to - from);
            var side = new Vector2(-way.Y, way.X) * Width / 2;
            painter.Quad(dot, from + side, to + side, from - side, to - side, Colour, (0.5f, 0, 0.5f, 1)); // its middle column
        }
    }

    private static Pixels Dot()
    {
        const int side = 64;
        var pixels = new Pixels(side, side);
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            var distance = new Vector2(x + 0.5f - side / 2f, y + 0.5f - side / 2f).Length();
            pixels[x, y] = new Color(
                byte.MaxValue,
                byte.MaxValue,
                byte.MaxValue,
                (byte)(255 * Math.Clamp(side / 2f - distance, 0, 1))
            );
        }
        return pixels;
    }
}
