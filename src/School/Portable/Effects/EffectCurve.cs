using System.Runtime.InteropServices;

namespace Zorvishek.School.Portable;

/// <summary>A number that changes with the time, from 0 to 1.</summary>
public sealed class EffectCurve
{
    private const byte Present = 0x31;

    public CurveWrapMode PreWrapMode;
    public CurveWrapMode PostWrapMode;
    public EffectCurveKey[] Keys = [];

    /// <summary>A curve that is absent in the stream leaves the one that is there.</summary>
    internal static void Exchange(ModelBytes bytes, ref EffectCurve? curve)
    {
        var marker = curve is null ? (byte)0 : Present;
        bytes.Value(ref marker);
        if (marker == 0)
            return;

        curve ??= new EffectCurve();
        bytes.Value(ref curve.PreWrapMode);
        bytes.Value(ref curve.PostWrapMode);
        bytes.Values(ref curve.Keys);
    }
}

[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct EffectCurveKey
{
    public float Time;
    public float Value;
    public CurveWeightedMode WeightedMode;
    public float InWeight;
    public float OutWeight;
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

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Mode);
        EffectCurve.Exchange(bytes, ref CurveMax);
        EffectCurve.Exchange(bytes, ref CurveMin);
        EffectCurve.Exchange(bytes, ref CurveMax); // what counts stands twice in the stream
        bytes.Value(ref CurveMultiplier);
        bytes.Value(ref ConstantMax);
        bytes.Value(ref ConstantMin);
        bytes.Value(ref ConstantMax);
    }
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
