using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using SixLabors.ImageSharp;
using SixLabors.ImageSharp.Formats;
using SixLabors.ImageSharp.Formats.Gif;
using SixLabors.ImageSharp.Formats.Jpeg;
using SixLabors.ImageSharp.Formats.Png;
using SixLabors.ImageSharp.Formats.Tiff;
using SixLabors.ImageSharp.Metadata;
using SixLabors.ImageSharp.PixelFormats;
using SixLabors.ImageSharp.Processing;
using Color = Microsoft.Xna.Framework.Color;
using Point = Microsoft.Xna.Framework.Point;

namespace Zorvishek.Engine.Pictures;

/// <summary>
/// A picture's colours in memory: red, green, blue and alpha, a byte each, not multiplied by alpha. Rows run from the
/// bottom upwards, as the stage's y does. Files and the graphics card begin at the top; only this class turns rows over.
/// Needs no window and may be used on any thread.
/// </summary>
public sealed class Pixels
{
    /// <summary>Under this key a refusal's data hold the size of a picture that is too large.</summary>
    public const string TooLarge = "Size";

    /// <summary>Under this key a refusal's data say that the file is of another kind, not damaged.</summary>
    public const string OtherKind = "NoPicture";

    /// <summary>The longest side that every graphics card takes.</summary>
    public const int MaxSide = 8192;

    /// <summary>Ten times the largest picture of the sample.</summary>
    private const int MostPixels = 28_000_000;

    /// <summary>Of a photo that is about to be made smaller. Phones take up to 50 million.</summary>
    private const int MostPixelsOfPhoto = 64_000_000;

    /// <summary>Larger pictures are unpacked one after the other.</summary>
    private const int ManyPixels = 5_000_000;

    /// <summary>Nobody sees more on a screen.</summary>
    private const int SeenSide = 2048;

    /// <summary>Small files stay exact, whatever a photo would save.</summary>
    private const int SmallFile = 100_000;

    private static readonly Configuration s_formats = OnlyFirstFrames();

    /// <summary>A lesson may hold a dozen large photos, and each takes hundreds of megabytes while it is unpacked.</summary>
    private static readonly Lock s_large = new();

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

    /// <summary>What the head of a file says, without reading the rest.</summary>
    /// <exception cref="InvalidDataException">The bytes are no picture.</exception>
    public static Point SizeOf(byte[] file) =>
        SixLabors.ImageSharp.Image.Identify(file) is { } info
            ? new Point(info.Width, info.Height)
            : throw new InvalidDataException("These bytes are no picture.");

    /// <summary>Reads a PNG, JPEG, TIFF, WebP, BMP or GIF file's bytes. Photos are stood upright.</summary>
    /// <param name="longestSide">Larger pictures are made smaller, for lists of many.</param>
    /// <exception cref="InvalidDataException">The bytes are no picture, or one too large to show.</exception>
    public static Pixels Decode(byte[] file, int longestSide = MaxSide) =>
        Decode(file, new(longestSide, longestSide), MostPixels, out _);

    /// <summary>
    /// A photo no larger than anybody sees it. What is transparent may be outlines or the shape of a thing, and every pixel
    /// of it counts.
    /// </summary>
    /// <param name="size">Of the picture in the file: things on the stage are measured by it.</param>
    /// <inheritdoc cref="Decode(byte[], int)"/>
    public static Pixels DecodeSeen(byte[] file, out Point size) =>
        Decode(file, new(SeenSide, SeenSide), MostPixels, out size, keepsTransparent: true);

    /// <summary>For a file that will be kept: one that is cut short or damaged is refused, though much of it may be seen.</summary>
    /// <param name="room">Larger pictures are made to fit into it.</param>
    /// <param name="size">Of the picture as it was given, upright.</param>
    /// <inheritdoc cref="Decode(byte[], int)"/>
    public static Pixels DecodeWhole(byte[] file, Point room, out Point size) =>
        Decode(Whole(file), room, MostPixelsOfPhoto, out size);

    /// <inheritdoc cref="DecodeWhole(byte[], Point, out Point)"/>
    public static Pixels DecodeWhole(byte[] file) => Decode(Whole(file));

    private static byte[] Whole(byte[] file) =>
        JpegFile.IsBroken(file) || PngFile.IsBroken(file)
            ? throw new InvalidDataException("The picture is cut short or damaged.")
            : file;

    private static Pixels Decode(byte[] file, Point room, int mostPixels, out Point size, bool keepsTransparent = false)
    {
        try
        {
            // the size is checked before the colours are unpacked: a small file can claim gigabytes
            if (SixLabors.ImageSharp.Image.Identify(file) is not { } info)
                throw new InvalidDataException("These bytes are no picture.") { Data = { [OtherKind] = true } };
            if (info.Width > MaxSide || info.Height > MaxSide || info.Width * info.Height > mostPixels)
                throw new InvalidDataException($"A picture of {info.Width} x {info.Height} is too large.")
                {
                    Data = { [TooLarge] = new Point(info.Width, info.Height) },
                };

            if (info.Width * info.Height <= ManyPixels)
                return Unpack(out size);
            lock (s_large)
                return Unpack(out size);
        }
        catch (Exception e) when (e is not InvalidDataException) // damaged files trip the decoders in many ways
        {
            throw new InvalidDataException($"These bytes are no picture: {e.Message}", e);
        }

        Pixels Unpack(out Point size)
        {
            using var image = SixLabors.ImageSharp.Image.Load<Rgba32>(s_formats, file);
            image.Mutate(i => i.AutoOrient());
            size = new(image.Width, image.Height);
            if ((size.X > room.X || size.Y > room.Y) && !(keepsTransparent && IsTransparent(image)))
                image.Mutate(i => i.Resize(new ResizeOptions { Mode = ResizeMode.Max, Size = new(room.X, room.Y) }));
            var pixels = new Pixels(image.Width, image.Height);
            image.ProcessPixelRows(rows =>
            {
                for (var y = 0; y < rows.Height; y++)
                    MemoryMarshal.Cast<Rgba32, Color>(rows.GetRowSpan(y)).CopyTo(pixels.RowFromTop(y));
            });
            return pixels;
        }
    }

    private static bool IsTransparent(Image<Rgba32> image)
    {
        var found = false;
        image.ProcessPixelRows(rows =>
        {
            for (var y = 0; y < rows.Height && !found; y++)
            {
                foreach (var pixel in rows.GetRowSpan(y))
                    found |= pixel.A < byte.MaxValue;
            }
        });
        return found;
    }

    /// <summary>With every colour as it is.</summary>
    public byte[] EncodePng()
    {
        using var image = ToImage();
        return ToFile(image, new PngEncoder());
    }

    /// <summary>
    /// A photo as a JPEG, which takes a tenth of the room; drawings and whatever is transparent as a PNG. All versions of
    /// the program read these two.
    /// </summary>
    public byte[] EncodeSmall()
    {
        using var image = ToImage();
        var exact = ToFile(image, new PngEncoder());
        if (exact.Length <= SmallFile || Array.Exists(Data, colour => colour.A < byte.MaxValue))
            return exact;
        var photo = ToFile(image, new JpegEncoder { Quality = 85 });
        return photo.Length < exact.Length / 2 ? photo : exact;
    }

    private Image<Rgba32> ToImage()
    {
        var image = new Image<Rgba32>(Width, Height);
        image.ProcessPixelRows(rows =>
        {
            for (var y = 0; y < rows.Height; y++)
                RowFromTop(y).CopyTo(MemoryMarshal.Cast<Rgba32, Color>(rows.GetRowSpan(y)));
        });
        return image;
    }

    private static byte[] ToFile(Image<Rgba32> image, IImageEncoder encoder)
    {
        using var file = new MemoryStream();
        image.Save(file, encoder);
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

    /// <summary>Fills a texture of the same size and leaves the colours as they are, for effects that reckon with them.</summary>
    public void Write(Texture2D texture) => texture.SetData(FromTop());

    /// <summary>
    /// The colours for smooth drawing: multiplied by their alpha, else edges show a pale rim; and after them smaller and
    /// smaller copies, else a picture shown at a third of its size frays.
    /// </summary>
    internal Color[][] ForDrawing()
    {
        var colours = FromTop();
        foreach (ref var colour in colours.AsSpan())
        {
            if (colour.A != byte.MaxValue)
                colour = Color.FromNonPremultiplied(colour.R, colour.G, colour.B, colour.A);
        }

        List<Color[]> levels = [colours];
        for (var (width, height) = (Width, Height); width > 1 || height > 1; )
        {
            levels.Add(Halve(levels[^1], width, height));
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
        return [.. levels];
    }

    public Pixels Clone() => new(Width, Height, [.. Data]);

    /// <summary>A film of a thousand frames would be unpacked whole to show its first.</summary>
    private static Configuration OnlyFirstFrames()
    {
        var formats = Configuration.Default.Clone();
        formats.ImageFormatsManager.SetDecoder(
            GifFormat.Instance,
            new GifDecoder { DecodingMode = FrameDecodingMode.First }
        );
        formats.ImageFormatsManager.SetDecoder(
            TiffFormat.Instance,
            new TiffDecoder { DecodingMode = FrameDecodingMode.First }
        );
        return formats;
    }

    private Span<Color> RowFromTop(int y) => Data.AsSpan((Height - 1 - y) * Width, Width);

    internal Color[] FromTop()
    {
        var turned = new Color[Data.Length];
        for (var y = 0; y < Height; y++)
            RowFromTop(y).CopyTo(turned.AsSpan(y * Width, Width));
        return turned;
    }

    private static Color[] Halve(Color[] from, int width, int height)
    {
        var (newWidth, newHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var (right, below) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var to = new Color[newWidth * newHeight];
        for (var y = 0; y < newHeight; y++)
        for (var x = 0; x < newWidth; x++)
        {
            var i = y * 2 * width + x * 2;
            to[y * newWidth + x] = Middle(from[i], from[i + right], from[i + below], from[i + right + below]);
        }
        return to;
    }

    private static Color Middle(Color a, Color b, Color c, Color d)
    {
        // two channels at a time, with room between them for the sums
        const uint pair = 0x00FF00FF;
        const uint half = 0x00020002;
        var low =
            (a.PackedValue & pair) + (b.PackedValue & pair) + (c.PackedValue & pair) + (d.PackedValue & pair) + half;
        var high =
            (a.PackedValue >> 8 & pair)
            + (b.PackedValue >> 8 & pair)
            + (c.PackedValue >> 8 & pair)
            + (d.PackedValue >> 8 & pair)
            + half;
        return new Color((low >> 2 & pair) | (high >> 2 & pair) << 8);
    }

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
