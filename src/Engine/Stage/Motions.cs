using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>
/// The movements that everything on a stage shares. Each can be awaited and gives false when it did not come to its end.
/// </summary>
public static class Motions
{
    private static readonly object s_place = new();
    private static readonly object s_scale = new();
    private static readonly object s_opacity = new();
    private static readonly object s_nudge = new();
    private static readonly object s_swell = new();

    public static Task<bool> MoveTo(this Node node, Vector2 place, float seconds, Func<float, float>? ease = null)
    {
        var (from, course) = (node.Place, ease ?? Ease.InOut);
        return node.Animate(seconds, t => node.Place = Vector2.Lerp(from, place, course(t)), s_place);
    }

    /// <summary>In a straight line to a place on the stage, at an even speed in the stage's units a second.</summary>
    public static Task<bool> FlyTo(this Node node, Vector2 worldPlace, float speed)
    {
        var from = node.WorldPlace;
        var seconds = Vector2.Distance(from, worldPlace) / speed;
        return node.Animate(seconds, t => node.WorldPlace = Vector2.Lerp(from, worldPlace, t), s_place);
    }

    public static Task<bool> ScaleTo(this Node node, float scale, float seconds, Func<float, float>? ease = null)
    {
        var (from, course) = (node.Scale, ease ?? Ease.InOut);
        return node.Animate(seconds, t => node.Scale = Vector2.Lerp(from, new(scale), course(t)), s_scale);
    }

    public static Task<bool> FadeTo(this Node node, float opacity, float seconds)
    {
        var from = node.Opacity;
        return node.Animate(seconds, t => node.Opacity = float.Lerp(from, opacity, t), s_opacity);
    }

    /// <summary>Grows from nothing a little too large, and settles.</summary>
    public static Task<bool> PopIn(this Node node, float seconds = 0.28f) =>
        node.Animate(seconds, t => node.Swell = Ease.Over(t), s_swell);

    /// <summary>"This one!"</summary>
    public static Task<bool> Cheer(this Node node) =>
        node.Animate(
            0.36f,
            t => node.Swell = 1 + 0.14f * MathF.Sin(t * MathF.PI) * (1 - t / 2) - 0.04f * MathF.Sin(t * MathF.Tau),
            s_swell
        );

    /// <summary>"Not this one", without a word of blame.</summary>
    public static Task<bool> Sway(this Node node) =>
        node.Animate(0.4f, t => node.Nudge = new(10 * MathF.Sin(t * 2 * MathF.Tau), 0), s_nudge);

    /// <summary>Gives way under the finger, until <see cref="Release"/>.</summary>
    public static Task<bool> Press(this Node node) => node.SwellTo(0.94f, 0.08f);

    public static Task<bool> Release(this Node node) => node.SwellTo(1, 0.16f);

    /// <summary>Goes up and down where it stands. Only one thing on a screen should.</summary>
    public static void Bob(this Node node) =>
        node.RepeatSlightly(1.6f, t => node.Nudge = new(0, 4 * MathF.Sin(t * MathF.Tau)), s_nudge);

    /// <summary>One step of a thing that follows a moving target. It never goes past it.</summary>
    public static Vector2 Towards(this Vector2 from, Vector2 target, float step)
    {
        var way = target - from;
        var length = way.Length();
        return length <= step ? target : from + way * (step / length);
    }

    private static Task<bool> SwellTo(this Node node, float swell, float seconds)
    {
        var from = node.Swell;
        return node.Animate(seconds, t => node.Swell = float.Lerp(from, swell, Ease.Out(t)), s_swell);
    }
}
