using System.Runtime.InteropServices;

namespace Zorvishek.Engine.World;

/// <summary>A number that changes with the time, smoothly through its keys. Clips and particles move by it.</summary>
public sealed class EffectCurve
{
    private const float PlainWeight = 1 / 3f;

    public CurveWrapMode PreWrapMode;
    public CurveWrapMode PostWrapMode;

    /// <summary>In the order of their times.</summary>
    public EffectCurveKey[] Keys = [];

    public float Evaluate(float time)
    {
        if (Keys is not [var first, .., var last])
            return Keys is [var only] ? only.Value : 0;

        time = Wrap(time, first.Time, last.Time);
        if (!(time > first.Time)) // also when it is no number
            return first.Value;
        if (time >= last.Time)
            return last.Value;

        var (low, high) = (0, Keys.Length - 1);
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (Keys[middle].Time > time)
                high = middle;
            else
                low = middle;
        }
        return Between(Keys[low], Keys[high], time);
    }

    private float Wrap(float time, float first, float last)
    {
        var mode = time < first ? PreWrapMode : PostWrapMode;
        var length = last - first;
        if (time >= first && time <= last || !(length > 0))
            return time;
        var past = (time - first) % length;
        if (past < 0)
            past += length;
        return mode switch
        {
            CurveWrapMode.Loop => first + past,
            CurveWrapMode.PingPong when (int)MathF.Floor((time - first) / length) % 2 != 0 => last - past,
            CurveWrapMode.PingPong => first + past,
            _ => time,
        };
    }

    private static float Between(in EffectCurveKey from, in EffectCurveKey to, float time)
    {
        if (!float.IsFinite(from.OutTangent) || !float.IsFinite(to.InTangent))
            return from.Value; // it waits, and jumps at the next key

        var length = to.Time - from.Time;
        var outWeight = from.WeightedMode.HasFlag(CurveWeightedMode.Out) ? from.OutWeight : PlainWeight;
        var inWeight = to.WeightedMode.HasFlag(CurveWeightedMode.In) ? to.InWeight : PlainWeight;
        var share = (time - from.Time) / length;
        if (outWeight != PlainWeight || inWeight != PlainWeight)
            share = ShareAt(share, outWeight, 1 - inWeight);
        return Bezier(
            share,
            from.Value,
            from.Value + from.OutTangent * outWeight * length,
            to.Value - to.InTangent * inWeight * length,
            to.Value
        );
    }

    /// <summary>Weights bend the time, too: where on the way is the curve at this time?</summary>
    private static float ShareAt(float time, float firstHandle, float secondHandle)
    {
        var (low, high) = (0f, 1f);
        for (var i = 0; i < 20; i++)
        {
            var middle = (low + high) / 2;
            if (Bezier(middle, 0, firstHandle, secondHandle, 1) < time)
                low = middle;
            else
                high = middle;
        }
        return low;
    }

    private static float Bezier(float t, float a, float b, float c, float d)
    {
        var rest = 1 - t;
        return rest * rest * rest * a + 3 * rest * rest * t * b + 3 * rest * t * t * c + t * t * t * d;
    }
}

/// <summary>Packed as models store it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct EffectCurveKey
{
    public float Time;
    public float Value;
    public CurveWeightedMode WeightedMode;
    public float InWeight;
    public float OutWeight;

    /// <summary>How steeply the curve comes and goes; infinite for a jump.</summary>
    public float InTangent;
    public float OutTangent;
}

/// <summary>A number that may be fixed, change by a curve, or lie anywhere between two of either.</summary>
public record struct EffectMinMaxCurve
{
    public CurveMode Mode;
    public float CurveMultiplier;
    public EffectCurve? CurveMin;

    /// <summary>The one that counts where there is only one.</summary>
    public EffectCurve? CurveMax;
    public float ConstantMin;

    /// <summary>The one that counts where there is only one.</summary>
    public float ConstantMax;

    public static implicit operator EffectMinMaxCurve(float constant) => new() { ConstantMax = constant };

    /// <param name="time">From 0 to 1.</param>
    /// <param name="chance">From 0 to 1: where between the two.</param>
    public readonly float Evaluate(float time, float chance) =>
        Mode switch
        {
            CurveMode.Curve => At(CurveMax, time),
            CurveMode.TwoCurves => float.Lerp(At(CurveMin, time), At(CurveMax, time), chance),
            CurveMode.TwoConstants => float.Lerp(ConstantMin, ConstantMax, chance),
            _ => ConstantMax,
        };

    private readonly float At(EffectCurve? curve, float time) => (curve?.Evaluate(time) ?? 0) * CurveMultiplier;
}

public enum CurveMode : byte
{
    Constant,
    Curve,
    TwoCurves,
    TwoConstants,
}

/// <summary>What a curve does before its first key and after its last.</summary>
public enum CurveWrapMode : byte
{
    Default = 0,
    Once = 1,
    Loop = 2,
    PingPong = 4,
    ClampForever = 8,
}

[Flags]
public enum CurveWeightedMode : byte
{
    None = 0,
    In = 1,
    Out = 2,
    Both = 3,
}
