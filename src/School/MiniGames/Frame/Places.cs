using Microsoft.Xna.Framework;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Where the middle of a thing may lie, counted from the middle of the screen.</summary>
public static class Places
{
    /// <summary>The header and the shadow below it.</summary>
    private const float Header = GameFrame.HeaderHeight + 16;

    public static Bounds Across => new(-900, 900);

    /// <summary>Above it lies the header.</summary>
    public static Bounds Upright => new(-520, 390);

    /// <summary>The nearest place where a thing is seen whole: below the header and inside the screen.</summary>
    public static Vector2 InSight(Vector2 place, Vector2 size, Vector2 screen)
    {
        var (room, half) = (screen / 2, size / 2);
        var y = Math.Max(Math.Min(place.Y, room.Y - Header - half.Y), half.Y - room.Y);
        var x = Math.Max(Math.Min(place.X, room.X - half.X), half.X - room.X);
        return new(x, y);
    }

    public static void Fit(Vector2store place) => (place.X, place.Y) = (Across.Fit(place.X), Upright.Fit(place.Y));
}
