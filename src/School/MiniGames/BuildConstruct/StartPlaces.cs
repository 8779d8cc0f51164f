using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// Finds places for the parts of a figure: on a grid around the middle of the screen, away from the figure and from one
/// another, as far as there is room. The largest part chooses first, and each lies over those before it.
/// </summary>
/// <param name="panel">Width and height of where parts may lie.</param>
public sealed class StartPlaces(Vector2 panel, Random random)
{
    /// <summary>The middle of the grid, so far below that of the screen.</summary>
    private const float Middle = 130;

    /// <summary>Where the grid has no free place, one is looked for in so many rows and columns.</summary>
    private const int Fineness = 24;

    private const float LeastStep = 40;

    /// <summary>A hidden outline of the figure matters little beside a hidden part.</summary>
    private const float FigureWeight = 0.01f;

    private readonly List<Area> _figure = [];
    private readonly List<Area> _parts = [];

    /// <summary>Here a part belongs.</summary>
    public void Keep(Vector2 centre, Vector2 size) => _figure.Add(Around(centre, size));

    /// <summary>Here a part lies.</summary>
    public void Fill(Vector2 centre, Vector2 size) => _parts.Add(Around(centre, size));

    /// <summary>The middle of a free place, or of the one that hides least. It is taken from now on.</summary>
    public Vector2 Take(Vector2 size)
    {
        var free = Free(size);
        var place = free.Count > 0 ? InSight(free[random.Next(free.Count)], size) : LeastHiding(size);
        Fill(place, size);
        return place;
    }

    /// <summary>The free places of the grid. It has none for a part that is too wide for two columns.</summary>
    public List<Vector2> Free(Vector2 size) =>
        [.. Grid(size).Where(place => IsInside(place, size) && !Overlaps(InSight(place, size), size))];

    private IEnumerable<Vector2> Grid(Vector2 size)
    {
        size = Vector2.Max(size, new(LeastStep)); // a tiny part would have a million places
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

    private Vector2 InSight(Vector2 place, Vector2 size) => Places.InSight(place, size, panel);

    private bool IsInside(Vector2 place, Vector2 size) =>
        place.X - size.X / 2 >= -panel.X / 2 && place.X + size.X / 2 < panel.X / 2;

    private bool Overlaps(Vector2 place, Vector2 size) => _figure.Concat(_parts).Any(Around(place, size).Overlaps);

    private Vector2 LeastHiding(Vector2 size)
    {
        Vector2[] places =
        [
            .. from row in Enumerable.Range(0, Fineness)
            from column in Enumerable.Range(0, Fineness)
            select InSight((new Vector2(column, row) / (Fineness - 1) - new Vector2(0.5f)) * panel, size),
        ];
        random.Shuffle(places);
        return places.MinBy(place => HiddenBy(Around(place, size)));
    }

    /// <summary>Many parts that are hidden a little are better than one that is gone.</summary>
    private float HiddenBy(Area part) =>
        _parts.Sum(other => MathF.Pow(Share(other, part), 2)) + FigureWeight * _figure.Sum(place => Share(place, part));

    private static float Share(Area hidden, Area by)
    {
        var width = Math.Min(hidden.Right, by.Right) - Math.Max(hidden.Left, by.Left);
        var height = Math.Min(hidden.Top, by.Top) - Math.Max(hidden.Bottom, by.Bottom);
        return Math.Max(0, width) * Math.Max(0, height) / (hidden.Width * hidden.Height);
    }

    private static Area Around(Vector2 centre, Vector2 size) =>
        new(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);
}
