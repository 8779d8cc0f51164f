using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>A colour that changes with the time, from 0 to 1.</summary>
public sealed class EffectGradient
{
    public GradientMode Mode;

    /// <summary>Both in the order of their times.</summary>
    public EffectColorKey[] ColorKeys = [];
    public EffectAlphaKey[] AlphaKeys = [];

    public Vector4 Evaluate(float time)
    {
        var colour = Vector4.One;
        if (ColorKeys.Length > 0)
        {
            var (from, to, share) = Around(ColorKeys, key => key.Time, time);
            colour = Vector4.Lerp(ColorKeys[from].Color, ColorKeys[to].Color, share);
        }
        colour.W = 1;
        if (AlphaKeys.Length > 0)
        {
            var (from, to, share) = Around(AlphaKeys, key => key.Time, time);
            colour.W = float.Lerp(AlphaKeys[from].Alpha, AlphaKeys[to].Alpha, share);
        }
        return colour;
    }

    private (int From, int To, float Share) Around<T>(T[] keys, Func<T, float> timeOf, float time)
    {
        var next = Array.FindIndex(keys, key => timeOf(key) >= time);
        if (next <= 0)
            return next == 0 ? (0, 0, 0) : (keys.Length - 1, keys.Length - 1, 0);
        if (Mode == GradientMode.Fixed)
            return (next, next, 0);
        var (before, after) = (timeOf(keys[next - 1]), timeOf(keys[next]));
        return (next - 1, next, (time - before) / (after - before));
    }
}

public record struct EffectColorKey
{
    /// <summary>Red, green, blue and alpha from 0 to 1; the alpha does not count.</summary>
    public Vector4 Color;
    public float Time;
}

public record struct EffectAlphaKey
{
    public float Alpha;
    public float Time;
}

/// <summary>A colour that may be fixed, change by a gradient, or lie anywhere between two of either.</summary>
public record struct EffectMinMaxGradient
{
    public GradientColours Mode;
    public EffectGradient? GradientMin;

    /// <summary>The one that counts where there is only one.</summary>
    public EffectGradient? GradientMax;
    public Vector4 ColorMin;

    /// <summary>The one that counts where there is only one.</summary>
    public Vector4 ColorMax;

    public static implicit operator EffectMinMaxGradient(Vector4 colour) => new() { ColorMax = colour };

    /// <param name="time">From 0 to 1.</param>
    /// <param name="chance">From 0 to 1: where between the two, or which colour of a gradient.</param>
    public readonly Vector4 Evaluate(float time, float chance) =>
        Mode switch
        {
            GradientColours.Gradient => At(GradientMax, time),
            GradientColours.TwoColors => Vector4.Lerp(ColorMin, ColorMax, chance),
            GradientColours.TwoGradients => Vector4.Lerp(At(GradientMin, time), At(GradientMax, time), chance),
            GradientColours.RandomColor => At(GradientMax, chance),
            _ => ColorMax,
        };

    private static Vector4 At(EffectGradient? gradient, float time) => gradient?.Evaluate(time) ?? Vector4.One;
}

public enum GradientColours : byte
{
    Color,
    Gradient,
    TwoColors,
    TwoGradients,
    RandomColor,
}

public enum GradientMode : byte
{
    Blend,
    Fixed,
    PerceptualBlend,
}
