using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// Finds places for the parts of a figure: on a grid around the middle of the screen, away from the figure and from one
/// another, as far as there is room.
/// </summary>
/// <param name="panel">Width and height of where parts may lie.</param>
public sealed class StartPlaces(Vector2 panel, Random random)
{
    /// <summary>The middle of the grid, so far below that of the screen.</summary>
    private const float Middle = 130;

    /// <summary>The header and the shadow below it.</summary>
    private const float Header = GameFrame.HeaderHeight + 16;

    private readonly List<Area> _filled = [];

    /// <summary>Nothing may lie here.</summary>
    public void Fill(Vector2 centre, Vector2 size) => _filled.Add(Around(centre, size));

    /// <summary>The middle of a free place, which is taken from now on.</summary>
    public Vector2 Take(Vector2 size)
    {
        var places = Free(size);
        var place = InSight(places.Count > 0 ? places[random.Next(places.Count)] : Anywhere(size), size, panel);
        Fill(place, size);
        return place;
    }

    /// <summary>All places of the grid when none is free; none when the part is too wide for two columns.</summary>
    public List<Vector2> Free(Vector2 size)
    {
        var all = Grid(size).ToList();
        var free = all.FindAll(place => !Overlaps(place, size));
        return free.Count > 0 ? free : all;
    }

    /// <summary>The nearest place where a part is seen whole: below the header and inside the screen.</summary>
    public static Vector2 InSight(Vector2 place, Vector2 size, Vector2 screen)
    {
        var (room, half) = (screen / 2, size / 2);
        var y = Math.Max(Math.Min(place.Y, room.Y - Header - half.Y), half.Y - room.Y);
        var x = Math.Max(Math.Min(place.X, room.X - half.X), half.X - room.X);
        return new(x, y);
    }

    private IEnumerable<Vector2> Grid(Vector2 size)
    {
        var columns = (int)MathF.Round(panel.X / size.X) / 2;
        var rows = (int)MathF.Round(panel.Y / size.Y);
        if (rows % 2 == 1)
        {
            for (var j = 1; j <= columns; j++)
            {
                yield return new((j - 0.5f) * size.X, -Middle);
                yield return new((0.5f - j) * size.X, -Middle);
            }
        }
        for (var i = 1; i <= rows / 2; i++)
        for (var j = 1; j <= columns; j++)
        {
            var x = (j - 0.5f) * size.X;
            var y = (rows % 2 == 1 ? i : i - 0.5f) * size.Y;
            yield return new(x, y - Middle);
            yield return new(-x, y - Middle);
            yield return new(x, -y - Middle);
            yield return new(-x, -y - Middle);
        }
    }

    private bool Overlaps(Vector2 place, Vector2 size)
    {
        var part = Around(place, size);
        return _filled.Exists(part.Overlaps) || part.Left < -panel.X / 2 || part.Right >= panel.X / 2;
    }

    private Vector2 Anywhere(Vector2 size) =>
        (panel - size) * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);

    private static Area Around(Vector2 centre, Vector2 size) =>
        new(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);
}
