using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using SixLabors.ImageSharp;
using SixLabors.ImageSharp.PixelFormats;
using SixLabors.ImageSharp.Processing;
using Color = Microsoft.Xna.Framework.Color;

namespace Zorvishek.Engine;

/// <summary>
/// A picture's colours in memory: red, green, blue and alpha, a byte each, not multiplied by alpha. Rows run from the
/// bottom upwards, as the stage's y does. Files and the graphics card begin at the top; only this class turns rows over.
/// Needs no window and may be used on any thread.
/// </summary>
public sealed class Pixels
{
    /// <summary>The longest side that every graphics card takes.</summary>
    public const int MaxSide = 8192;

    public Pixels(int width, int height)
        : this(width, height, new Color[width * height]) { }

    public Pixels(int width, int height, Color[] data)
    {
        if (width < 1 || height < 1 || width > MaxSide || height > MaxSide)
            throw new ArgumentOutOfRangeException(nameof(width), $"{width} x {height} is no size for a picture.");
        if (data.Length != width * height)
            throw new ArgumentException($"{data.Length} colours do not fill {width} x {height}.", nameof(data));

        Width = width;
        Height = height;
        Data = data;
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Row after row from the bottom, each from left to right.</summary>
    public Color[] Data { get; }

    public ref Color this[int x, int y] => ref Data[y * Width + x];

    /// <summary>Reads a PNG, JPEG, TIFF, WebP, BMP or GIF file's bytes. Photos are stood upright.</summary>
    /// <exception cref="InvalidDataException">The bytes are no picture, or one too large to show.</exception>
    public static Pixels Decode(byte[] file)
    {
        try
        {
            // the size is checked before the colours are unpacked: a small file can claim gigabytes
            if (SixLabors.ImageSharp.Image.Identify(file) is not { } info)
                throw new InvalidDataException("These bytes are no picture.");
            if (info.Width > MaxSide || info.Height > MaxSide)
                throw new InvalidDataException($"A picture of {info.Width} x {info.Height} is too large.");

            using var image = SixLabors.ImageSharp.Image.Load<Rgba32>(file);
            image.Mutate(i => i.AutoOrient());
            var pixels = new Pixels(image.Width, image.Height);
            image.ProcessPixelRows(rows =>
            {
                for (var y = 0; y < rows.Height; y++)
                    MemoryMarshal.Cast<Rgba32, Color>(rows.GetRowSpan(y)).CopyTo(pixels.RowFromTop(y));
            });
            return pixels;
        }
        catch (Exception e) when (e is ImageFormatException or NotSupportedException or IndexOutOfRangeException)
        {
            throw new InvalidDataException($"These bytes are no picture: {e.Message}", e);
        }
    }

    public byte[] EncodePng()
    {
        using var image = new Image<Rgba32>(Width, Height);
        image.ProcessPixelRows(rows =>
        {
            for (var y = 0; y < rows.Height; y++)
                RowFromTop(y).CopyTo(MemoryMarshal.Cast<Rgba32, Color>(rows.GetRowSpan(y)));
        });
        using var file = new MemoryStream();
        image.SaveAsPng(file);
        return file.ToArray();
    }

    /// <summary>Reads back what the graphics card holds, such as a canvas that was painted there.</summary>
    public static Pixels Read(Texture2D texture)
    {
        var pixels = new Pixels(texture.Width, texture.Height);
        texture.GetData(pixels.Data);
        pixels.TurnOver();
        return pixels;
    }

    /// <summary>Fills a texture of the same size.</summary>
    /// <param name="premultiplied">
    /// Multiplies the colours by their alpha. Smoothly drawn pictures need it, else their edges show a pale rim.
    /// </param>
    public void Write(Texture2D texture, bool premultiplied)
    {
        var turned = new Color[Data.Length];
        for (var y = 0; y < Height; y++)
        {
            var row = turned.AsSpan(y * Width, Width);
            RowFromTop(y).CopyTo(row);
            if (!premultiplied)
                continue;
            foreach (ref var colour in row)
            {
                if (colour.A != byte.MaxValue)
                    colour = Color.FromNonPremultiplied(colour.R, colour.G, colour.B, colour.A);
            }
        }
        texture.SetData(turned);
    }

    public Pixels Clone() => new(Width, Height, [.. Data]);

    private Span<Color> RowFromTop(int y) => Data.AsSpan((Height - 1 - y) * Width, Width);

    private void TurnOver()
    {
        var kept = new Color[Width];
        for (var y = 0; y < Height / 2; y++)
        {
            var bottom = Data.AsSpan(y * Width, Width);
            bottom.CopyTo(kept);
            RowFromTop(y).CopyTo(bottom);
            kept.CopyTo(RowFromTop(y));
        }
    }
}
