using Microsoft.Xna.Framework;

namespace Zorvishek.School.WorkDesk;

/// <summary>The line of the rainbow in <c>road-rainbow.svg</c>, counted from the middle of a page with y down.</summary>
internal static class RainbowRoad
{
    /// <summary>So many stops stand on it in full size.</summary>
    private const int Places = 6;
    private const float Reach = 670;
    private const float BetweenBends = 2 * Reach / (Places - 1);
    private const float Depth = 160;
    private const float Middle = -20;

    /// <summary>Evenly along the road, whatever their number.</summary>
    public static Point PlaceOf(int stop, int count)
    {
        var x = count == 1 ? 0 : Reach * (2f * stop / (count - 1) - 1);
        var y = Middle + Depth * MathF.Cos(MathF.PI * (x + Reach) / BetweenBends);
        return new Point((int)MathF.Round(x), (int)MathF.Round(y));
    }

    public static float SizeFor(int count) => Math.Min(1, (Places - 1f) / Math.Max(1, count - 1));
}
