/*
 * Turns a prototype's raw preview into a Picture by converting its bytes to RGBA and copying the
 * rows in reverse order.
 */
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

internal static class ShopPictures
{
    /// <summary>Of a kind whose preview is not built yet.</summary>
    public static Picture? Make(IRoomObjectPrototype kind)
    {
        kind.GetPreviewTextureData(out var width, out var height, out var bytes, out var format);
        var colours = MemoryMarshal.Cast<byte, Color>(TextureFormats.ToRgba(bytes ?? [], format));
        // Also keeps the slices below within bounds. ShopItem.GetPicture stores no null result, so
        // it asks again next time.
        if (colours.Length == 0 || colours.Length != width * height)
            return null;
        var pixels = new Pixels(width, height);
        // With a height of 3, row 0 goes to row 2.
        for (var y = 0; y < height; y++) // previews begin with the upper row
            colours.Slice(y * width, width).CopyTo(pixels.Data.AsSpan((height - 1 - y) * width));
        return new Picture(pixels);
    }
}
