using SkiaSharp;
using Svg.Skia;

namespace Zorvishek.Backend.Sample.Drawings;

/// <summary>What all drawing begins with.</summary>
internal static class Sheet
{
    public static SKBitmap New(int width, int height, SKColor[]? pixels = null)
    {
        var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        picture.Erase(SKColors.Transparent);
        if (pixels != null)
            picture.Pixels = pixels;
        return picture;
    }

    public static SKPaint Pen(SKColor colour, float width) =>
        new()
        {
            Color = colour,
            StrokeWidth = width,
            Style = SKPaintStyle.Stroke,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            IsAntialias = true,
        };

    public static void Put(SKCanvas canvas, SKBitmap picture, SKRect place)
    {
        using var image = SKImage.FromBitmap(picture);
        if (picture.Height > picture.Width)
            place.Inflate(place.Height * picture.Width / picture.Height / 2 - place.Width / 2, 0);
        canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    /// <summary>The drawing in its own size, or as large as fits.</summary>
    public static SKBitmap Render(string source, int width = 0, int height = 0, SKColor? ground = null)
    {
        using var svg = new SKSvg();
        using var drawing = svg.FromSvg(source)!;
        if (width == 0)
            (width, height) = ((int)drawing.CullRect.Width, (int)drawing.CullRect.Height);
        var picture = New(width, height);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(ground ?? SKColors.Transparent);
        var scale = Math.Min(width / drawing.CullRect.Width, height / drawing.CullRect.Height);
        canvas.Translate((width - drawing.CullRect.Width * scale) / 2, (height - drawing.CullRect.Height * scale) / 2);
        canvas.Scale(scale);
        canvas.DrawPicture(drawing);
        return picture;
    }

    public static SKRectI Box(SKBitmap picture)
    {
        var pixels = picture.Pixels;
        var box = new SKRectI(picture.Width, picture.Height, 0, 0);
        for (var i = 0; i < pixels.Length; i++)
            if (pixels[i].Alpha > 8)
            {
                var (x, y) = (i % picture.Width, i / picture.Width);
                box = new SKRectI(
                    Math.Min(box.Left, x),
                    Math.Min(box.Top, y),
                    Math.Max(box.Right, x + 1),
                    Math.Max(box.Bottom, y + 1)
                );
            }
        return box;
    }

    public static SKBitmap Cut(SKBitmap picture, SKRectI box)
    {
        var part = New(box.Width, box.Height);
        using var canvas = new SKCanvas(part);
        Put(canvas, picture, SKRect.Create(-box.Left, -box.Top, picture.Width, picture.Height));
        return part;
    }
}
