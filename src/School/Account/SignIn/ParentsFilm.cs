using Zorvishek.Engine;

namespace Zorvishek.School.Account;

/// <summary>Tells parents in half a minute how the school works.</summary>
public static class ParentsFilm
{
    public static string Link { get; } = Assets.At("videos", "parents.mp4");
}
