using Microsoft.Xna.Framework;
using QRCoder;

namespace Zorvishek.Engine.Pictures;

/// <summary>A text as a QR picture for cameras.</summary>
public static class QrPicture
{
    /// <param name="side">Width and height in pixels, the white edge that cameras need included.</param>
    public static Pixels Make(string text, int side)
    {
        using var code = QRCodeGenerator.GenerateQrCode(text, QRCodeGenerator.ECCLevel.M);
        var modules = code.ModuleMatrix; // first row at the top, the white edge included
        var scale = side / modules.Count;
        if (scale == 0)
            throw new ArgumentException($"{side} pixels are too few for {modules.Count} squares.", nameof(side));

        // whole pixels for each square, so that all are alike; what is left over widens the edge
        var edge = (side - scale * modules.Count) / 2;
        var picture = new Pixels(side, side);
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            var (column, row) = ((x - edge) / scale, (side - 1 - y - edge) / scale);
            var dark =
                x >= edge
                && side - 1 - y >= edge
                && column < modules.Count
                && row < modules.Count
                && modules[row][column];
            picture[x, y] = dark ? Color.Black : Color.White;
        }
        return picture;
    }
}
