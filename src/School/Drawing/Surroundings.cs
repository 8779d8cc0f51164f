using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>
/// Where each colour is no mistake: on its fields and in a rim around them, for whoever paints all of a field also paints
/// a little over its border.
/// </summary>
internal sealed class Surroundings
{
    private readonly int _width;
    private readonly int _height;
    private readonly int _rim;
    private readonly List<(Color Color, Lazy<bool[]> Near)> _colors;

    /// <param name="rim">How wide, in pixels.</param>
    /// <param name="anyColor">All fields bear all colours.</param>
    public Surroundings(IEnumerable<Field> fields, int width, int height, int rim, bool anyColor)
    {
        (_width, _height, _rim) = (width, height, rim);
        IsAnyColor = anyColor;
        _colors =
        [
            .. fields
                .GroupBy(field => anyColor ? default : field.FieldColor)
                .Select(fields => (fields.Key, new Lazy<bool[]>(() => Near(fields)))), // few of them are ever painted with
        ];
    }

    private bool IsAnyColor { get; }

    /// <summary>Marks the paint that lies farther away.</summary>
    public bool[] FindStrays(Pixels drawing, Color background)
    {
        var strays = new bool[drawing.Data.Length];
        var (paint, near) = (background, default(bool[]));
        for (var i = 0; i < strays.Length; i++)
        {
            var pixel = drawing.Data[i];
            if (!ColoringResultSearcher.IsDrawed(pixel, background))
                continue;
            if (pixel != paint)
                (paint, near) = (pixel, NearOf(pixel));
            strays[i] = near is null || !near[i];
        }
        return strays;
    }

    private bool[]? NearOf(Color paint) =>
        _colors.Find(one => IsAnyColor || ColoringResultSearcher.IsSame(one.Color, paint)).Near?.Value;

    private bool[] Near(IEnumerable<Field> fields)
    {
        var near = new bool[_width * _height];
        foreach (var field in fields)
        foreach (var point in field.Points)
            near[point] = true;
        for (var y = 0; y < _height; y++)
            Widen(near, y * _width, 1, _width);
        for (var x = 0; x < _width; x++)
            Widen(near, x, _width, _height);
        return near;
    }

    /// <summary>Along one row or column, there and back.</summary>
    private void Widen(bool[] near, int first, int step, int count)
    {
        var fields = new bool[count];
        for (var i = 0; i < count; i++)
            fields[i] = near[first + i * step];

        var (ahead, behind) = (0, 0);
        for (var i = 0; i < count; i++)
        {
            ahead = fields[i] ? _rim + 1 : ahead - 1;
            behind = fields[count - 1 - i] ? _rim + 1 : behind - 1;
            near[first + i * step] |= ahead > 0;
            near[first + (count - 1 - i) * step] |= behind > 0;
        }
    }
}
