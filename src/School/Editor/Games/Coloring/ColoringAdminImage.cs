using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Editor;

/// <summary>
/// Makes outlines to colour from any picture: what is dark becomes a black line, all else is clear. Pictures of sixteen
/// million points are welcome, so call it from a worker.
/// </summary>
public sealed class ColoringAdminImage
{
    private static readonly Color s_line = Color.Black;
    private static readonly Color s_clear = new(255, 255, 255, 0);

    /// <summary>A library picture's point is clear below it. At 0 the outlines vanish altogether.</summary>
    public float AlphaThreshold
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    } = 0.5f;

    /// <summary>Brighter points are no line.</summary>
    public float BlackWhiteThreshold
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    } = 0.5f;

    /// <param name="background">The first point that belongs to no line; the corner when all is dark.</param>
    public Pixels ProcessTexture(Pixels picture, out Point background)
    {
        var outlines = new Pixels(picture.Width, picture.Height);
        var (hasLines, brightness, firstClear) = (AlphaThreshold > 0, BlackWhiteThreshold, -1);
        for (var i = 0; i < picture.Data.Length; i++)
        {
            var pixel = picture.Data[i];
            if ((pixel.R / 255f + pixel.G / 255f + pixel.B / 255f) / 3 > brightness)
            {
                outlines.Data[i] = s_clear;
                if (firstClear < 0)
                    firstClear = i;
            }
            else
            {
                outlines.Data[i] = hasLines && pixel.A > 0 ? s_line : new Color(0, 0, 0, 0);
            }
        }
        background = firstClear < 0 ? Point.Zero : PointAt(picture, firstClear);
        return outlines;
    }

    /// <summary>For outlines that are ready. None where nothing is clear.</summary>
    public Point? GetFirstBackgroundPixel(Pixels outlines)
    {
        var limit = AlphaThreshold;
        var found = Array.FindIndex(outlines.Data, pixel => pixel.A / 255f < limit);
        return found < 0 ? null : PointAt(outlines, found);
    }

    /// <summary>
    /// Finds what lies around the drawing, as [x, y] from below: nobody is to paint there. Where the line has a gap from
    /// corner to corner, it leaks through to the left.
    /// </summary>
    /// <param name="start">A point of the background. None where it lies outside.</param>
    public static bool[,]? GenerateCantDrawPoints(Pixels outlines, Point start)
    {
        var (width, height, colours) = (outlines.Width, outlines.Height, outlines.Data);
        if (start.X < 0 || start.Y < 0 || start.X >= width || start.Y >= height)
            return null;

        var found = new bool[width * height]; // row by row, as the colours: much quicker than [x, y] in a large picture
        var next = new Queue<int>([start.Y * width + start.X]);
        while (next.TryDequeue(out var from))
        {
            var left = from / width * width;
            for (var i = from; i < left + width && Take(i); i++) { }
            for (var i = from - 1; i >= left && Take(i); i--) { }
        }

        var points = new bool[width, height];
        for (var x = 0; x < width; x++)
        for (var y = 0; y < height; y++)
            points[x, y] = found[y * width + x];
        return points;

        bool Take(int i)
        {
            if (found[i] || colours[i].A > 0)
                return false;
            found[i] = true;
            if (i + width < found.Length && !found[i + width])
                next.Enqueue(i + width);
            if (i >= width && !found[i - width])
                next.Enqueue(i - width);
            return true;
        }
    }

    private static Point PointAt(Pixels picture, int i) => new(i % picture.Width, i / picture.Width);
}
