using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;

namespace Zorvishek.School.Drawing;

[StoredAs("Core.DrawTools")]
public enum DrawTools
{
    Pencil,
    FeltPen,
    Brush,
    Fill,
    Eraser,

    /// <summary>No tool.</summary>
    Nosing,
}

/// <summary>A tool as a scene of drawing offers it.</summary>
/// <param name="Icon">The name of a picture in the theme.</param>
/// <param name="LineWidth">In pixels of the sheet.</param>
public sealed record ColoringToolsData(DrawTools DrawTool, string Icon, int LineWidth = 1)
{
    /// <summary>Its print, shown at half its size: paint goes where it is opaque.</summary>
    public Picture BrushTexture => field ??= Disc(2 * LineWidth);

    private static Picture Disc(int side)
    {
        var pixels = new Pixels(side, side);
        var middle = new Vector2((side - 1) / 2f);
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            if (Vector2.Distance(new(x, y), middle) < side / 2f)
                pixels[x, y] = Color.Black;
        }
        return new Picture(pixels);
    }
}
