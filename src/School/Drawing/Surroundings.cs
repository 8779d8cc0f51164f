using System.Collections.Concurrent;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>
/// Where each colour is no mistake: on its fields and in a rim around them, for whoever paints all of a field also paints
/// a little over its border.
/// </summary>
/// <param name="rim">How wide, in pixels.</param>
/// <param name="anyColor">All fields bear all colours.</param>
internal sealed class Surroundings(IEnumerable<Field> fields, int width, int height, int rim, bool anyColor)
{
    private readonly List<Field> _fields = [.. fields];

    /// <summary>Made when somebody paints with a colour; null where no field has it.</summary>
    private readonly ConcurrentDictionary<Color, bool[]?> _near = [];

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
                (paint, near) = (pixel, _near.GetOrAdd(anyColor ? default : pixel, Near));
            strays[i] = near is null || !near[i];
        }
        return strays;
    }

    private bool[]? Near(Color paint)
    {
        var fields = _fields.FindAll(field => anyColor || ColoringResultSearcher.IsSame(field.FieldColor, paint));
        if (fields.Count == 0)
            return null;

        var near = new bool[width * height];
        foreach (var field in fields)
        foreach (var point in field.Points)
            near[point] = true;
        for (var y = 0; y < height; y++)
            Widen(near, y * width, 1, width);
        for (var x = 0; x < width; x++)
            Widen(near, x, width, height);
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
            ahead = fields[i] ? rim + 1 : ahead - 1;
            behind = fields[count - 1 - i] ? rim + 1 : behind - 1;
            near[first + i * step] |= ahead > 0;
            near[first + (count - 1 - i) * step] |= behind > 0;
        }
    }
}
