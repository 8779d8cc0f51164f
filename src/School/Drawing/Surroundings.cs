using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>The fields of a sheet with a rim around them. Who writes a letter paints a little over its border.</summary>
internal sealed class Surroundings
{
    private readonly bool[] _near;

    /// <param name="rim">How wide, in pixels.</param>
    public Surroundings(IEnumerable<Field> fields, int width, int height, int rim)
    {
        _near = new bool[width * height];
        foreach (var field in fields)
        foreach (var point in field.Points)
            _near[point] = true;
        for (var y = 0; y < height; y++)
            Widen(y * width, 1, width, rim);
        for (var x = 0; x < width; x++)
            Widen(x, width, height, rim);
    }

    /// <summary>A drawing without what was painted farther away.</summary>
    /// <param name="beside">How many painted pixels that were.</param>
    public Pixels Clean(Pixels drawing, Color background, out int beside)
    {
        beside = 0;
        var clean = drawing.Clone();
        for (var i = 0; i < _near.Length; i++)
        {
            if (_near[i] || !ColoringResultSearcher.IsDrawed(clean.Data[i], background))
                continue;
            clean.Data[i] = background;
            beside++;
        }
        return clean;
    }

    /// <summary>Along one row or column, there and back.</summary>
    private void Widen(int first, int step, int count, int rim)
    {
        var fields = new bool[count];
        for (var i = 0; i < count; i++)
            fields[i] = _near[first + i * step];

        var (ahead, behind) = (0, 0);
        for (var i = 0; i < count; i++)
        {
            ahead = fields[i] ? rim + 1 : ahead - 1;
            behind = fields[count - 1 - i] ? rim + 1 : behind - 1;
            _near[first + i * step] |= ahead > 0;
            _near[first + (count - 1 - i) * step] |= behind > 0;
        }
    }
}
