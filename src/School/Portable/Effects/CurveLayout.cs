/*
 * Reads or writes effect curves and gradients with the same code: ModelBytes fills each ref when
 * reading and stores it when writing. The order of the calls is therefore the layout itself, and
 * changing it would make existing streams unreadable. A marker byte stands ahead of each curve or
 * gradient that may be null.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>How curves and colours lie in the stream.</summary>
internal static class CurveLayout
{
    private const byte Present = 0x31;

    public static void Exchange(this ref EffectMinMaxCurve curve, ModelBytes bytes)
    {
        bytes.Value(ref curve.Mode);
        Exchange(bytes, ref curve.CurveMax);
        Exchange(bytes, ref curve.CurveMin);
        Exchange(bytes, ref curve.CurveMax); // what counts stands twice
        bytes.Value(ref curve.CurveMultiplier);
        bytes.Value(ref curve.ConstantMax);
        bytes.Value(ref curve.ConstantMin);
        bytes.Value(ref curve.ConstantMax);
    }

    /// <summary>
    /// ColorMax stands twice in a row, while GradientMax stands on both sides of GradientMin. When
    /// reading, a later copy that is present overwrites the earlier one.
    /// </summary>
    public static void Exchange(this ref EffectMinMaxGradient gradient, ModelBytes bytes)
    {
        bytes.Value(ref gradient.Mode);
        Colour(bytes, ref gradient.ColorMin);
        Colour(bytes, ref gradient.ColorMax);
        Colour(bytes, ref gradient.ColorMax);
        Exchange(bytes, ref gradient.GradientMax);
        Exchange(bytes, ref gradient.GradientMin);
        Exchange(bytes, ref gradient.GradientMax);
    }

    private static void Exchange(ModelBytes bytes, ref EffectCurve? curve)
    {
        if (!IsThere(bytes, curve))
            return;
        // Only reading can get here with null, as writing a null part stores 0 and returns above.
        curve ??= new EffectCurve();
        bytes.Value(ref curve.PreWrapMode);
        bytes.Value(ref curve.PostWrapMode);
        bytes.Values(ref curve.Keys);
    }

    private static void Exchange(ModelBytes bytes, ref EffectGradient? gradient)
    {
        if (!IsThere(bytes, gradient))
            return;
        gradient ??= new EffectGradient();
        bytes.Value(ref gradient.Mode);
        // Four colour bytes and four for the time make 8; an alpha key has one byte and the time,
        // which makes 5.
        bytes.Each(
            ref gradient.ColorKeys,
            smallestEntry: 8,
            (ref EffectColorKey key) =>
            {
                Colour(bytes, ref key.Color);
                bytes.Value(ref key.Time);
            }
        );
        bytes.Each(
            ref gradient.AlphaKeys,
            smallestEntry: 5,
            (ref EffectAlphaKey key) =>
            {
                Share(bytes, ref key.Alpha);
                bytes.Value(ref key.Time);
            }
        );
    }

    /// <summary>What is absent in the stream leaves what the effect already has.</summary>
    private static bool IsThere(ModelBytes bytes, object? part)
    {
        // When reading, the stream's byte replaces this one, and any value but 0 counts as
        // present.
        var marker = part is null ? (byte)0 : Present;
        bytes.Value(ref marker);
        return marker != 0;
    }

    private static void Colour(ModelBytes bytes, ref Vector4 colour)
    {
        Share(bytes, ref colour.X);
        Share(bytes, ref colour.Y);
        Share(bytes, ref colour.Z);
        Share(bytes, ref colour.W);
    }

    /// <summary>A number from 0 to 1 that is kept in a byte.</summary>
    private static void Share(ModelBytes bytes, ref float share)
    {
        // The fraction is cut off: 0.5 gives 127.5, which is stored as 127 and read back as about
        // 0.498.
        var stored = (byte)(int)(share * 255);
        bytes.Value(ref stored);
        if (bytes.IsReading) // writing leaves the finer value as it is
            share = stored / 255f;
    }
}
