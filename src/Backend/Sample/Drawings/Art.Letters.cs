using SkiaSharp;
using static Zorvishek.Backend.Sample.Drawings.Sheet;

namespace Zorvishek.Backend.Sample.Drawings;

/// <summary>Letters to trace and to paint, drawn along the strokes of strokes.txt.</summary>
public sealed partial class Art
{
    private enum Tracing
    {
        Dots,
        Wide,
        Border,
    }

    /// <summary>The strokes of each letter, digit and shape, in the order in which they are written.</summary>
    private Dictionary<string, SKPath[]> Strokes { get; }

    /// <summary>Dots to trace, the wide zone around the strokes, or its border: three pictures of one size, with hard edges.</summary>
    private SKBitmap Trace(string letter, Tracing kind)
    {
        const float scale = 5,
            width = 24;
        var strokes = Written(letter);
        var bounds = Bounds(strokes);
        var picture = New((int)((bounds.Width + 2 * width) * scale), 900);
        using var canvas = new SKCanvas(picture);
        canvas.Scale(scale);
        canvas.Translate(width - bounds.Left, 42);
        using var pen = Pen(
            kind == Tracing.Border ? Ink : SKColor.Parse("#A98DFF"),
            width + (kind == Tracing.Border ? 5 : 0)
        );
        pen.IsAntialias = kind == Tracing.Border;
        if (kind == Tracing.Dots)
        {
            pen.Style = SKPaintStyle.Fill;
            foreach (var dot in Beads(strokes, 10.5f))
                canvas.DrawCircle(dot, 3.6f, pen);
            return picture;
        }
        foreach (var stroke in strokes)
            canvas.DrawPath(stroke, pen);
        if (kind == Tracing.Border)
        {
            using var rubber = Pen(SKColors.Black, width);
            rubber.BlendMode = SKBlendMode.DstOut;
            foreach (var stroke in strokes)
                canvas.DrawPath(stroke, rubber);
        }
        return picture;
    }

    /// <summary>The strokes of a letter or shape, or of a word's letters side by side.</summary>
    private SKPath[] Written(string text)
    {
        if (Strokes.TryGetValue(text, out var one))
            return one;
        var (word, right) = (new List<SKPath>(), 0f);
        foreach (var strokes in text.Select(letter => Strokes[letter.ToString()]))
        {
            var bounds = Bounds(strokes);
            foreach (var stroke in strokes)
            {
                var moved = new SKPath(stroke);
                moved.Transform(SKMatrix.CreateTranslation(right - bounds.Left, 0));
                word.Add(moved);
            }
            right += bounds.Width + 36;
        }
        return [.. word];
    }

    private static SKRect Bounds(SKPath[] strokes) =>
        strokes.Select(stroke => stroke.TightBounds).Aggregate(SKRect.Union);

    /// <summary>Points along the strokes, evenly spaced; where strokes meet, one point is enough.</summary>
    private static List<SKPoint> Beads(SKPath[] strokes, float gap)
    {
        var beads = new List<SKPoint>();
        foreach (var stroke in strokes)
        {
            using var measure = new SKPathMeasure(stroke);
            do
            {
                var steps = Math.Max(1, (int)Math.Round(measure.Length / gap));
                for (var i = 0; i <= steps; i++)
                {
                    var point = measure.GetPosition(measure.Length * i / steps);
                    if (beads.All(b => SKPoint.Distance(b, point) > gap * 0.82f))
                        beads.Add(point);
                }
            } while (measure.NextContour());
        }
        return beads;
    }
}
