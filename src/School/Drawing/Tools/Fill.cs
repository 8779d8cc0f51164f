using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>The bucket: paint spreads over all that has one colour, up to the outlines.</summary>
public sealed class Fill(DrawController controller, CanvasTexture canvas) : DrawTool
{
    public override void Draw(Vector2 position, Color color)
    {
        if (controller.IsRainbowColor)
            return; // a rainbow is a line

        var sheet = controller.Sheet;
        var (width, height) = (sheet.MaskTexture.Width, sheet.MaskTexture.Height);
        var (x, y) = ((int)MathF.Floor(position.X * width), (int)MathF.Floor(position.Y * height));
        if (x < 0 || y < 0 || x >= width || y >= height || sheet.CantDrawPoints?[x, y] == true)
            return;

        controller.Finish(() => Pour(sheet, new Point(x, y), color));
    }

    /// <summary>The pixels that one tap paints.</summary>
    public static List<int> Spread(Pixels canvas, DrawingSheet sheet, Point start, Color color)
    {
        var (pixels, outlines) = (canvas.Data, sheet.MaskTexture.Data);
        var seed = canvas[start.X, start.Y];
        var taken = new bool[pixels.Length];
        return Vector2Utils.Flood(
            start,
            new Rectangle(0, 0, canvas.Width, canvas.Height),
            canvas.Width,
            isNext: IsFree,
            take: point => outlines[point].A != sheet.MaskColor.A && IsFree(point) && (taken[point] = true)
        );

        bool IsFree(int point)
        {
            var pixel = pixels[point];
            return !taken[point] && pixel.R == seed.R && pixel.G == seed.G && pixel.B == seed.B && pixel != color;
        }
    }

    /// <summary>On a worker: a large sheet takes longer than a frame.</summary>
    private async Task Pour(DrawingSheet sheet, Point start, Color color)
    {
        var before = canvas.GetColors();
        var patch = await Task.Run(() =>
        {
            var shape = Spread(before, sheet, start, color);
            return shape.Count == 0 ? null : Patch.Of(CollectionsMarshal.AsSpan(shape), before.Width, color);
        });
        if (patch is null || !canvas.IsCreated() || controller.Sheet != sheet)
            return; // a new drawing has begun, or none

        var now = canvas.GetColors();
        if (now != before)
            patch.LeaveOut(point => now.Data[point] != before.Data[point], now.Width); // painted since
        canvas.SetPixels(patch);
    }
}
