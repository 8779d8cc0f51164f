namespace Zorvishek.School.Portable;

/// <summary>The numbers that stand for an order of a pixel's bytes.</summary>
public static class TextureFormats
{
    public const int Rgba = 4;
    public const int Argb = 5;

    /// <summary>Nothing for an order that we don't know.</summary>
    public static byte[] ToRgba(byte[] pixels, int format)
    {
        if (format == Rgba)
            return pixels;
        if (format != Argb || pixels.Length % 4 != 0)
            return [];
        var turned = new byte[pixels.Length];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            pixels.AsSpan(i + 1, 3).CopyTo(turned.AsSpan(i));
            turned[i + 3] = pixels[i];
        }
        return turned;
    }
}
