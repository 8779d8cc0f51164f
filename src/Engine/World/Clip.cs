namespace Zorvishek.Engine.World;

/// <summary>How a node and those below it move, again and again.</summary>
public sealed class Clip(string name, IReadOnlyList<ClipCurve> curves)
{
    public string Name { get; } = name;
    public IReadOnlyList<ClipCurve> Curves { get; } = curves;

    /// <summary>Seconds until it begins anew.</summary>
    public float Length { get; } =
        curves.Select(curve => curve.Curve.Keys is [.., var last] ? last.Time : 0).DefaultIfEmpty().Max();
}

/// <param name="Path">From the node that plays the clip to the one that moves, names with slashes between.</param>
public sealed record ClipCurve(string Path, NodeNumber Number, EffectCurve Curve);
