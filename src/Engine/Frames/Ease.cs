namespace Zorvishek.Engine.Frames;

/// <summary>The course of a movement: a share of the time to a share of the way.</summary>
public static class Ease
{
    public static float Even(float t) => t;

    public static float InOut(float t) => t * t * (3 - 2 * t);

    public static float Out(float t) => 1 - (1 - t) * (1 - t);

    /// <summary>Passes its end by a tenth and comes back.</summary>
    public static float Over(float t)
    {
        const float pull = 1.70158f;
        var left = t - 1;
        return 1 + (pull + 1) * left * left * left + pull * left * left;
    }
}
