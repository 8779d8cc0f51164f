using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>How much of each field a drawing holds.</summary>
/// <param name="Statuses">The share of each field that is painted right, from 0 to 1, in the order of the fields.</param>
/// <param name="Drawed">The share that is painted at all.</param>
public sealed record FieldResults(
    int AllCorrectPointsCount,
    IReadOnlyList<float> Statuses,
    IReadOnlyList<float> Drawed
);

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

    /// <param name="maskColor">Of the outlines.</param>
    /// <param name="anyColor">A pixel counts when it is painted at all.</param>
    public ColoringResultSearcher(
        Pixels reference,
        Rectangle checkArea,
        Color maskColor,
        Color backgroundColor,
        bool anyColor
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
        AllFieldsPointCount = Fields.Sum(field => field.Points.Length);
    }

    public IReadOnlyList<Field> Fields { get; }

    public int AllFieldsPointCount { get; }

    /// <param name="drawing">As large as the reference picture.</param>
    public FieldResults Measure(Pixels drawing, CancellationToken cancel)
    {
        var all = 0;
        var (statuses, drawed) = (new float[Fields.Count], new float[Fields.Count]);
        for (var i = 0; i < statuses.Length; i++)
        {
            cancel.ThrowIfCancellationRequested();
            var (right, painted) = Count(Fields[i], drawing.Data);
            statuses[i] = (float)right / Fields[i].Points.Length;
            drawed[i] = (float)painted / Fields[i].Points.Length;
            all += right;
        }
        return new FieldResults(all, statuses, drawed);
    }

    /// <summary>How many pixels of a drawing are not as they were in the beginning.</summary>
    public static int CountDrawed(Pixels drawing, Color backgroundColor)
    {
        var count = 0;
        foreach (var pixel in drawing.Data)
            count += IsDrawed(pixel, backgroundColor) ? 1 : 0;
        return count;
    }

    private (int Right, int Painted) Count(Field field, Color[] drawing)
    {
        var (right, painted) = (0, 0);
        foreach (var point in field.Points)
        {
            if (!IsDrawed(drawing[point], _backgroundColor))
                continue;
            painted++;
            right += _anyColor || Vector2Utils.CompareColors(drawing[point], field.FieldColor, Same) ? 1 : 0;
        }
        return (right, painted);
    }

    /// <summary>Under a transparent background only alpha tells: what the eye can't see counts for nothing.</summary>
    internal static bool IsDrawed(Color pixel, Color background) =>
        background.A == 0 ? pixel.A != 0 : pixel != background;
}
