using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>Pixels to paint in one colour, cut out with what is clear around them. Large ones are made on a worker.</summary>
/// <param name="Left">Where it lies on the canvas.</param>
public sealed record Patch(Pixels Pixels, int Left, int Bottom)
{
    /// <param name="shape">The numbers of the pixels, row after row from the lowest. At least one.</param>
    /// <param name="width">Of the canvas.</param>
    public static Patch Of(ReadOnlySpan<int> shape, int width, Color color)
    {
        var (left, right, bottom, top) = (int.MaxValue, 0, int.MaxValue, 0);
        foreach (var point in shape)
        {
            var (y, x) = Math.DivRem(point, width);
            (left, right) = (Math.Min(left, x), Math.Max(right, x));
            (bottom, top) = (Math.Min(bottom, y), Math.Max(top, y));
        }
        var pixels = new Pixels(right - left + 1, top - bottom + 1);
        foreach (var point in shape)
            pixels[point % width - left, point / width - bottom] = color;
        return new Patch(pixels, left, bottom);
    }

    /// <param name="width">Of the canvas.</param>
    public void LeaveOut(Predicate<int> point, int width)
    {
        for (var y = 0; y < Pixels.Height; y++)
        for (var x = 0; x < Pixels.Width; x++)
        {
            if (point((Bottom + y) * width + Left + x))
                Pixels[x, y] = default;
        }
    }
}
