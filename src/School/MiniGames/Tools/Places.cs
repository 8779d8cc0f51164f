using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Where the middle of a thing may lie, counted from the middle of the smallest screen.</summary>
public static class Places
{
    public static Bounds Across => new(-900, 900);

    /// <summary>Above it lies the header.</summary>
    public static Bounds Upright => new(-520, 390);

    public static void Fit(Vector2store place) => (place.X, place.Y) = (Across.Fit(place.X), Upright.Fit(place.Y));
}
