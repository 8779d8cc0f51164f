using Microsoft.Xna.Framework;

namespace Zorvishek.School.Programme;

/// <summary>What a number of a game may be for children to see the game, and to win it.</summary>
public readonly record struct Bounds(float Least, float Most)
{
    /// <summary>The part of the smallest screen that the header leaves free.</summary>
    public static readonly Vector2 Field = new(1920, 930);

    /// <summary>Smaller things escape small fingers.</summary>
    public const float LeastSide = 80;

    /// <summary>The factor that staff begin with.</summary>
    private const float AsDrawn = 100;

    /// <summary>A picture of 200 pixels.</summary>
    private static readonly Vector2 s_usualThing = new(2);

    /// <summary>
    /// Factors by which the largest of these things fits into its room, and each can be taken. One that is tiny as it was drawn,
    /// such as an eye, may stay so.
    /// </summary>
    /// <param name="things">Their sizes at a factor of 1.</param>
    public static Bounds OfScale(IEnumerable<Vector2> things, Vector2 room)
    {
        var (largest, smallest) = (new Vector2(0.1f), float.MaxValue);
        foreach (var thing in things.DefaultIfEmpty(s_usualThing)) // staff may type it before they choose pictures
        {
            largest = Vector2.Max(largest, thing);
            smallest = Math.Min(smallest, Math.Max(thing.X, thing.Y));
        }
        var most = Math.Max(1, MathF.Floor(Math.Min(room.X / largest.X, room.Y / largest.Y)));
        var least = Math.Max(LeastSide / Math.Max(largest.X, largest.Y), LeastSide / 2 / smallest);
        return new(Math.Min(Math.Min(most, AsDrawn), MathF.Ceiling(least)), most);
    }

    /// <summary>From 0 to the largest whole number that leaves enough room, where each larger one leaves less.</summary>
    public static Bounds UpTo(int limit, Func<float, bool> leavesRoom)
    {
        var (least, most) = (0, limit);
        while (least < most)
        {
            var middle = (least + most + 1) / 2;
            if (leavesRoom(middle))
                least = middle;
            else
                most = middle - 1;
        }
        return new(0, least);
    }

    public bool Hold(float number) => number >= Least && number <= Most;

    /// <summary>The nearest number that will do.</summary>
    public float Fit(float number) => float.IsNaN(number) ? Least : Math.Clamp(number, Least, Most);
}
