using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>
/// Ties a node to its parent's rectangle, at every layout pass. <paramref name="Min"/> and <paramref name="Max"/> are
/// shares of it, from (0, 0) lower left to (1, 1) upper right. Where they agree on an axis, the node keeps its own size
/// there and its pivot stands at that share, moved by <paramref name="LowerLeft"/>; else it stretches between them, with
/// the two margins in units.
/// </summary>
public sealed record Anchors(Vector2 Min, Vector2 Max, Vector2 LowerLeft = default, Vector2 UpperRight = default)
{
    public static Anchors Fill => new(Vector2.Zero, Vector2.One);

    public static Anchors FillWithMargin(float margin) =>
        Fill with
        {
            LowerLeft = new(margin),
            UpperRight = new(margin),
        };

    /// <summary>For example the upper right corner: <c>At(new(1, 1), new(-80, -80))</c>.</summary>
    public static Anchors At(Vector2 share, Vector2 moved = default) => new(share, share, moved);

    internal void Apply(Node node, Area parent)
    {
        var (x, width) = Axis(
            Min.X,
            Max.X,
            LowerLeft.X,
            UpperRight.X,
            parent.Left,
            parent.Width,
            node.Size.X,
            node.Pivot.X
        );
        var (y, height) = Axis(
            Min.Y,
            Max.Y,
            LowerLeft.Y,
            UpperRight.Y,
            parent.Bottom,
            parent.Height,
            node.Size.Y,
            node.Pivot.Y
        );
        node.Size = new Vector2(width, height);
        node.Place = new Vector2(x, y);
    }

    private static (float Place, float Size) Axis(
        float min,
        float max,
        float lower,
        float upper,
        float start,
        float length,
        float size,
        float pivot
    )
    {
        if (min == max)
            return (start + length * min + lower, size);

        var stretched = Math.Max(0, length * (max - min) - lower - upper);
        return (start + length * min + lower + stretched * pivot, stretched);
    }
}
