using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>Chooses a clip by a tag: the first one whose name holds it, in letters of any size.</summary>
public static class AnimationExtension
{
    private const float Shortest = 0.0001f;

    /// <summary>Ends all that plays first, so nothing of it shows through.</summary>
    public static bool PlayAnimationWithTagAsNew(this ClipPlayer player, string tag, float crossFade)
    {
        player.Stop();
        return player.PlayAnimationWithTag(tag, crossFade > Shortest ? crossFade : 0);
    }

    public static bool PlayAnimationWithTag(this ClipPlayer player, string tag, float fadeLength)
    {
        if (Find(player, tag) is not { } clip)
            return false;
        player.CrossFade(clip, fadeLength);
        return true;
    }

    /// <summary>False when the player has no clip.</summary>
    public static bool PlayFirst(this ClipPlayer player, float fadeLength, bool stop)
    {
        if (stop)
            player.Stop();
        if (player.Clips is not [var first, ..])
            return false;
        player.CrossFade(first, fadeLength);
        return true;
    }

    /// <summary>Seconds; 0 when no clip has the tag.</summary>
    public static float GetAnimationLength(this ClipPlayer player, string tag) => Find(player, tag)?.Length ?? 0;

    private static Clip? Find(ClipPlayer player, string tag) =>
        player.Clips.FirstOrDefault(clip => clip.Name.Contains(tag, StringComparison.InvariantCultureIgnoreCase));
}
