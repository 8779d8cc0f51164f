/*
 * Converts a colour between its text and a vector of four channels. The text is the only state, so
 * Color parses it anew at each read and a clone needs nothing else.
 */
using System.Globalization;
using System.Numerics;

namespace Zorvishek.Records;

/// <summary>A colour, kept as "#RRGGBBAA".</summary>
[StoredAs("Assets.Scripts.Common.Data.ColorData")]
public class ColorData
{
    public ColorData() { }

    public ColorData(Vector4 color) => ChangeColor(color);

    public string? ColorHex;

    /// <summary>Red, green, blue and alpha from 0 to 1; all zero when there is no colour.</summary>
    public Vector4 Color =>
        ColorHex is ['#', .. { Length: 8 } digits]
        && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bytes)
            ? new Vector4(bytes >> 24, bytes >> 16 & 0xFF, bytes >> 8 & 0xFF, bytes & 0xFF) / 255
            : default;

    public void ChangeColor(Vector4 color) => ColorHex = $"#{Hex(color.X)}{Hex(color.Y)}{Hex(color.Z)}{Hex(color.W)}";

    public ColorData CloneColorData() => new() { ColorHex = ColorHex };

    /// <summary>
    /// Rounds to a whole step first and clamps after, so 0.5 becomes 127.5, 128 and "80", while 1.2
    /// ends at "FF".
    /// </summary>
    private static string Hex(float channel) =>
        ((int)Math.Clamp(MathF.Round(channel * 255, MidpointRounding.ToEven), 0, 255)).ToString("X2");
}
