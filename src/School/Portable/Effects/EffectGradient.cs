using Microsoft.Xna.Framework;

namespace Zorvishek.School.Portable;

/// <summary>A colour that changes with the time, from 0 to 1.</summary>
public sealed class EffectGradient
{
    private const byte Present = 0x31;

    public GradientMode Mode;
    public EffectColorKey[] ColorKeys = [];
    public EffectAlphaKey[] AlphaKeys = [];

    /// <summary>A gradient that is absent in the stream leaves the one that is there.</summary>
    internal static void Exchange(ModelBytes bytes, ref EffectGradient? gradient)
    {
        var marker = gradient is null ? (byte)0 : Present;
        bytes.Value(ref marker);
        if (marker == 0)
            return;

        gradient ??= new EffectGradient();
        bytes.Value(ref gradient.Mode);
        bytes.Parts(ref gradient.ColorKeys, bytes.Count(gradient.ColorKeys.Length, smallestEntry: 8));
        bytes.Parts(ref gradient.AlphaKeys, bytes.Count(gradient.AlphaKeys.Length, smallestEntry: 5));
    }
}

public record struct EffectColorKey : IPortablePart
{
    /// <summary>Red, green, blue and alpha from 0 to 1; the alpha does not count.</summary>
    public Vector4 Color;
    public float Time;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Colour(ref Color);
        bytes.Value(ref Time);
    }
}

public record struct EffectAlphaKey : IPortablePart
{
    public float Alpha;
    public float Time;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Share(ref Alpha);
        bytes.Value(ref Time);
    }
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

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Mode);
        bytes.Colour(ref ColorMin);
        bytes.Colour(ref ColorMax);
        bytes.Colour(ref ColorMax); // what counts stands twice in the stream
        EffectGradient.Exchange(bytes, ref GradientMax);
        EffectGradient.Exchange(bytes, ref GradientMin);
        EffectGradient.Exchange(bytes, ref GradientMax);
    }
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

internal static class StoredColours
{
    public static void Colour(this ModelBytes bytes, ref Vector4 colour)
    {
        bytes.Share(ref colour.X);
        bytes.Share(ref colour.Y);
        bytes.Share(ref colour.Z);
        bytes.Share(ref colour.W);
    }

    /// <summary>A number from 0 to 1 that is kept in a byte.</summary>
    public static void Share(this ModelBytes bytes, ref float share)
    {
        var stored = (byte)(int)(share * 255);
        bytes.Value(ref stored);
        if (bytes.IsReading) // writing leaves the finer value as it is
            share = stored / 255f;
    }
}
