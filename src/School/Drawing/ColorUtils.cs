using Microsoft.Xna.Framework;
using Zorvishek.Records;

namespace Zorvishek.School.Drawing;

public static class ColorUtils
{
    /// <summary>The very bytes of a record's colour: one that is off by one is another colour.</summary>
    public static Color ToColor(this ColorData? data)
    {
        var color = data?.Color ?? default;
        return new Color(Byte(color.X), Byte(color.Y), Byte(color.Z), Byte(color.W));

        static int Byte(float channel) => (int)MathF.Round(channel * byte.MaxValue);
    }

    public static ColorData ToData(this Color color) => new(color.ToVector4().ToNumerics());

    /// <summary>Hue, saturation, value and alpha, each from 0 to 1.</summary>
    public static Vector4 Rgba2Hsv(Vector4 color)
    {
        var (r, g, b) = (color.X, color.Y, color.Z);
        var value = Math.Max(r, Math.Max(g, b));
        var range = value - Math.Min(r, Math.Min(g, b));
        if (range <= 0)
            return new(0, 0, value, color.W);

        var hue =
            r == value ? (g - b) / range
            : g == value ? (b - r) / range + 2
            : (r - g) / range + 4;
        return new((hue + 6) % 6 / 6, range / value, value, color.W);
    }

    public static Vector4 HsvToRgb(Vector4 hsv)
    {
        return new(Channel(5), Channel(3), Channel(1), hsv.W);

        // each channel falls and rises once around the circle, a third of it behind the next
        float Channel(float start)
        {
            var place = (start + hsv.X * 6) % 6;
            return hsv.Z * (1 - hsv.Y * Math.Clamp(Math.Min(place, 4 - place), 0, 1));
        }
    }
}
