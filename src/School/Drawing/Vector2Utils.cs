using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>An area of a reference picture that has to be painted in one colour.</summary>
/// <param name="FieldColor">Of the pixel from which it was found.</param>
/// <param name="Points">Where its pixels stand among the picture's.</param>
public sealed record Field(Color FieldColor, int[] Points);

/// <summary>Which pixels a flood takes beside those of like colour.</summary>
public enum AlphaMode
{
    /// <summary>Transparent ones end it.</summary>
    StopAtTransparent = -1,
    Likeness = 0,

    /// <summary>Along a row it takes all.</summary>
    WholeRows = 1,
}

/// <summary>Finds areas of one colour in a picture. It may take a tenth of a second: not for the main thread.</summary>
public static class Vector2Utils
{
    private const float Like = 0.15f;

    /// <summary>Whether all four channels differ by less than a share of their range.</summary>
    public static bool CompareColors(Color a, Color b, float maxDifference)
    {
        return Near(a.R, b.R) && Near(a.G, b.G) && Near(a.B, b.B) && Near(a.A, b.A);

        bool Near(byte one, byte other) => Math.Abs(one - other) < maxDifference * byte.MaxValue;
    }

    /// <summary>Fields in the order of their first pixel: column by column from the left, each from below.</summary>
    /// <param name="excluded">Colours that begin no field, such as that of the outlines.</param>
    /// <param name="fillColor">One of the excluded ones.</param>
    public static List<Field> GetColorFields(
        Pixels picture,
        ReadOnlySpan<Color> excluded,
        Color fillColor,
        int minCount,
        Rectangle checkArea
    )
    {
        var left = picture.Clone(); // what was found is painted over, so that it is not found again
        var area = Rectangle.Intersect(checkArea, new Rectangle(0, 0, picture.Width, picture.Height));
        List<Field> fields = [];
        for (var x = area.Left; x < area.Right; x++)
        for (var y = area.Top; y < area.Bottom; y++)
        {
            var seed = left[x, y];
            if (seed.A == 0 || excluded.Contains(seed))
                continue;

            var points = FloodFillArea(left, x, y, fillColor, area, AlphaMode.StopAtTransparent);
            if (points.Count >= minCount)
                fields.Add(new Field(seed, [.. points]));
        }
        return fields;
    }

    /// <summary>Paints what is connected with a pixel and like it, and gives its places.</summary>
    public static List<int> FloodFillArea(
        Pixels picture,
        int x,
        int y,
        Color fillColor,
        Rectangle checkArea,
        AlphaMode mode
    )
    {
        var area = Rectangle.Intersect(checkArea, new Rectangle(0, 0, picture.Width, picture.Height));
        if (!area.Contains(x, y))
            return [];

        var pixels = picture.Data;
        var seed = picture[x, y];
        return Flood(
            new Point(x, y),
            area,
            picture.Width,
            isNext: point => pixels[point] != fillColor && CompareColors(pixels[point], seed, Like),
            take: point =>
            {
                var pixel = pixels[point];
                if (
                    pixel == fillColor
                    || mode == AlphaMode.StopAtTransparent && pixel.A == 0
                    || mode != AlphaMode.WholeRows && !CompareColors(pixel, seed, Like)
                )
                    return false;
                pixels[point] = fillColor;
                return true;
            }
        );
    }

    /// <summary>Spreads along rows, and from them to the pixels above and below.</summary>
    /// <param name="isNext">Whether it may go on there.</param>
    /// <param name="take">False ends the row. What was taken once must not be taken again.</param>
    internal static List<int> Flood(Point start, Rectangle area, int width, Predicate<int> isNext, Predicate<int> take)
    {
        List<int> taken = [];
        var queue = new Queue<Point>([start]);
        while (queue.TryDequeue(out var from))
        {
            for (var x = from.X; x < area.Right && Take(x, from.Y); x++) { }
            for (var x = from.X - 1; x >= area.Left && Take(x, from.Y); x--) { }
        }
        return taken;

        bool Take(int x, int y)
        {
            var point = y * width + x;
            if (!take(point))
                return false;

            taken.Add(point);
            if (y + 1 < area.Bottom && isNext(point + width))
                queue.Enqueue(new Point(x, y + 1));
            if (y > area.Top && isNext(point - width))
                queue.Enqueue(new Point(x, y - 1));
            return true;
        }
    }
}
