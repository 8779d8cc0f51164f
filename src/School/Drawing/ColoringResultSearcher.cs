using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>What a drawing holds of a field, in pixels.</summary>
/// <param name="Correct">Painted right.</param>
/// <param name="Drawed">Painted at all.</param>
/// <param name="Strays">Painted in a colour that belongs nowhere near.</param>
public readonly record struct FieldResult(Field Field, int Correct, int Drawed, int Strays)
{
    /// <summary>The share that is painted right.</summary>
    public float Status => (float)Correct / Field.Points.Length;

    /// <summary>Covered by paint that came over the border from a field beside it.</summary>
    public int Overlap => Drawed - Correct - Strays;
}

/// <summary>What a drawing holds of all fields of an area.</summary>
public sealed record FieldResults(IReadOnlyList<FieldResult> Fields)
{
    public int AllCorrectPointsCount => Fields.Sum(found => found.Correct);
    public int AllFieldsPointCount => Fields.Sum(found => found.Field.Points.Length);
}

/// <summary>
/// Compares drawings with one area of a reference picture, field by field. It holds nothing that changes, so any worker
/// may ask it, even two at once.
/// </summary>
public sealed class ColoringResultSearcher
{
    private const int SmallestField = 5;
    private const float Same = 0.01f;

    private readonly Color _backgroundColor;
    private readonly bool _anyColor;

    /// <summary>From a pixel to those on which paint counts for it: itself, and perhaps a ring around it.</summary>
    private readonly int[] _around;

    /// <param name="maskColor">Of the outlines.</param>
    /// <param name="anyColor">A pixel counts when it is painted at all.</param>
    /// <param name="reach">Also when a line passes it by so many pixels.</param>
    public ColoringResultSearcher(
        Pixels reference,
        Rectangle checkArea,
        Color maskColor,
        Color backgroundColor,
        bool anyColor,
        int reach = 0
    )
    {
        _backgroundColor = backgroundColor;
        _anyColor = anyColor;
        Fields = Vector2Utils.GetColorFields(
            reference,
            [maskColor, backgroundColor],
            maskColor,
            SmallestField,
            checkArea
        );
        var (width, aslant) = (reference.Width, (int)(reach * 0.7f));
        int[] ring = [0, reach, reach * width, aslant * (width + 1), aslant * (width - 1)];
        _around = [.. ring.Concat(ring.Select(step => -step)).Distinct()];
    }

    public IReadOnlyList<Field> Fields { get; }

    /// <param name="drawing">As large as the reference picture.</param>
    /// <param name="strays">Which of its pixels are painted in a colour that belongs nowhere near.</param>
    public FieldResults Measure(Pixels drawing, bool[] strays, CancellationToken cancel)
    {
        var results = new FieldResult[Fields.Count];
        for (var i = 0; i < results.Length; i++)
        {
            cancel.ThrowIfCancellationRequested();
            results[i] = Measure(Fields[i], drawing.Data, strays);
        }
        return new FieldResults(results);
    }

    private FieldResult Measure(Field field, Color[] drawing, bool[] strays)
    {
        var (right, painted, astray) = (0, 0, 0);
        foreach (var point in field.Points)
        {
            if (!IsPainted(drawing, point))
                continue;
            painted++;
            if (_anyColor || IsSame(drawing[point], field.FieldColor))
                right++;
            else if (strays[point])
                astray++;
        }
        return new FieldResult(field, right, painted, astray);
    }

    private bool IsPainted(Color[] drawing, int point)
    {
        foreach (var step in _around)
        {
            if ((uint)(point + step) < drawing.Length && IsDrawed(drawing[point + step], _backgroundColor))
                return true;
        }
        return false;
    }

    /// <summary>Under a transparent background only alpha tells: what the eye can't see counts for nothing.</summary>
    internal static bool IsDrawed(Color pixel, Color background) =>
        background.A == 0 ? pixel.A != 0 : pixel != background;

    internal static bool IsSame(Color paint, Color other) => Vector2Utils.CompareColors(paint, other, Same);
}
