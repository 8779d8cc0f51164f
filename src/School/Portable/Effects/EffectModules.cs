/*
 * Holds the settings of a particle system as plain structs, one for each module, which can be
 * copied whole to and from a live system. Each struct also has an Exchange method that reads or
 * writes its fields, depending on the direction of the ModelBytes, in a fixed order that is the
 * stream format. Fields may be declared in another order, so only the calls in Exchange count.
 * Copying a struct copies its numbers, but its curves, gradients and burst array are reference
 * objects that both copies then share. Values read for a burst are checked, and impossible ones
 * throw.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.School.Portable;

// What a particle system can be told, in groups that are switched on one by one. A multiplier scales the curve before it.

/// <summary>How long the effect lasts, and how a particle begins.</summary>
public record struct MainModule
{
    /// <summary>
    /// A default curve setting has the mode Constant, no curve objects and constants of 0, so an
    /// untouched module needs no set-up before it is read or written.
    /// </summary>
    public EffectMinMaxCurve StartRotationY;
    public float StartRotationYMultiplier;
    public EffectMinMaxCurve StartRotationZ;
    public float StartRotationZMultiplier;
    public float FlipRotation;
    /// <summary>
    /// Assigning a Vector4 is enough for a fixed colour: the implicit conversion puts it in
    /// ColorMax and leaves the mode at Color.
    /// </summary>
    public EffectMinMaxGradient StartColor;
    public EffectMinMaxCurve GravityModifier;
    public float GravityModifierMultiplier;
    /// <summary>
    /// Scales StartRotationX, which is declared further down, and not the gravity above it.
    /// </summary>
    public float StartRotationXMultiplier;
    public EffectSpace SimulationSpace;
    public float SimulationSpeed;
    public bool UseUnscaledTime;
    public ScalingMode ScalingMode;
    public bool PlayOnAwake;
    public int MaxParticles;
    public EmitterVelocityMode EmitterVelocityMode;
    public StopAction StopAction;
    public RingBufferMode RingBufferMode;
    public EffectMinMaxCurve StartRotationX;
    /// <summary>
    /// Scales StartRotation below, although it stands next to StartRotationX.
    /// </summary>
    public float StartRotationMultiplier;
    public EffectMinMaxCurve StartRotation;
    public float Duration;
    public bool Loop;
    public bool Prewarm;
    public EffectMinMaxCurve StartDelay;
    public float StartDelayMultiplier;
    public EffectMinMaxCurve StartLifetime;
    public float StartLifetimeMultiplier;
    public EffectMinMaxCurve StartSpeed;
    public float StartSpeedMultiplier;
    public bool StartSize3D;
    public EffectMinMaxCurve StartSize;
    public float StartSizeMultiplier;
    public EffectMinMaxCurve StartSizeX;
    public float StartSizeXMultiplier;
    public EffectMinMaxCurve StartSizeY;
    public float StartSizeYMultiplier;
    public EffectMinMaxCurve StartSizeZ;
    public float StartSizeZMultiplier;
    public bool StartRotation3D;
    public Vector2 RingBufferLoopRange;
    public CullingMode CullingMode;

    /// <summary>
    /// Reading overwrites the plain values, but a curve or gradient that is absent in the stream
    /// leaves the old one in place. Read into a fresh struct if nothing of the earlier settings may
    /// remain.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        StartRotationY.Exchange(bytes);
        bytes.Value(ref StartRotationYMultiplier);
        StartRotationZ.Exchange(bytes);
        bytes.Value(ref StartRotationZMultiplier);
        bytes.Value(ref FlipRotation);
        StartColor.Exchange(bytes);
        GravityModifier.Exchange(bytes);
        bytes.Value(ref GravityModifierMultiplier);
        // Goes into the stream long before its curve, StartRotationX. Moving it next to the curve
        // would look tidier and break every stored effect.
        bytes.Value(ref StartRotationXMultiplier);
        bytes.Value(ref SimulationSpace);
        bytes.Value(ref SimulationSpeed);
        bytes.Value(ref UseUnscaledTime);
        bytes.Value(ref ScalingMode);
        bytes.Value(ref PlayOnAwake);
        bytes.Value(ref MaxParticles);
        bytes.Value(ref EmitterVelocityMode);
        bytes.Value(ref StopAction);
        bytes.Value(ref RingBufferMode);
        StartRotationX.Exchange(bytes);
        // Stored ahead of StartRotation, the curve it scales, while most other multipliers come
        // after theirs.
        bytes.Value(ref StartRotationMultiplier);
        StartRotation.Exchange(bytes);
        bytes.Value(ref Duration);
        bytes.Value(ref Loop);
        bytes.Value(ref Prewarm);
        StartDelay.Exchange(bytes);
        bytes.Value(ref StartDelayMultiplier);
        StartLifetime.Exchange(bytes);
        bytes.Value(ref StartLifetimeMultiplier);
        StartSpeed.Exchange(bytes);
        bytes.Value(ref StartSpeedMultiplier);
        bytes.Value(ref StartSize3D);
        StartSize.Exchange(bytes);
        bytes.Value(ref StartSizeMultiplier);
        StartSizeX.Exchange(bytes);
        bytes.Value(ref StartSizeXMultiplier);
        StartSizeY.Exchange(bytes);
        bytes.Value(ref StartSizeYMultiplier);
        StartSizeZ.Exchange(bytes);
        bytes.Value(ref StartSizeZMultiplier);
        bytes.Value(ref StartRotation3D);
        bytes.Value(ref RingBufferLoopRange);
        bytes.Value(ref CullingMode);
    }
}

/// <summary>
/// The same as ColorOverLifetimeModule but for the Range at the end, which makes its part of the
/// stream longer; the two can't be read in place of each other.
/// </summary>
public record struct ColorBySpeedModule
{
    public bool Enabled;
    public EffectMinMaxGradient Color;
    public Vector2 Range;

    internal void Exchange(ModelBytes bytes)
    {
        // Stored as a plain value and not as a condition: the colour and the range follow in
        // either case.
        bytes.Value(ref Enabled);
        Color.Exchange(bytes);
        bytes.Value(ref Range);
    }
}

public record struct ColorOverLifetimeModule
{
    public bool Enabled;
    public EffectMinMaxGradient Color;

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        // Without gradient objects this takes 16 bytes: 1 for the mode, 4 for each of three
        // colours and 1 for each of three absence markers. The larger colour is stored twice, and
        // on reading the second one stays.
        Color.Exchange(bytes);
    }
}

/// <summary>How many particles come.</summary>
public record struct EmissionModule
{
    public bool Enabled;
    public EffectMinMaxCurve RateOverTime;
    public float RateOverTimeMultiplier;
    public EffectMinMaxCurve RateOverDistance;
    public float RateOverDistanceMultiplier;
    /// <summary>
    /// Null in a default struct. The equality that the record generates compares the array by
    /// reference, so two modules with equal bursts in separate arrays are not equal.
    /// </summary>
    public EffectBurst[]? Bursts;

    /// <summary>
    /// Counts a missing array as 0, so callers need not test for null.
    /// </summary>
    public readonly int BurstCount => Bursts?.Length ?? 0;

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        RateOverTime.Exchange(bytes);
        bytes.Value(ref RateOverTimeMultiplier);
        RateOverDistance.Exchange(bytes);
        bytes.Value(ref RateOverDistanceMultiplier);
        // Turns a missing array into an empty one, since the call below takes the array by ref and
        // replaces or walks it.
        Bursts ??= [];
        // The count goes through the stream before the bursts. The 40 is the smallest size of one
        // burst in bytes; it has to change whenever EffectBurst.Exchange gains or loses a value.
        bytes.Parts(ref Bursts, bytes.Count(BurstCount, smallestEntry: 40));
    }
}

/// <summary>Many particles at once.</summary>
public record struct EffectBurst : IPortablePart
{
    public float Time;
    /// <summary>
    /// Also the only storage behind MinCount and MaxCount, which read and write its two constants.
    /// </summary>
    public EffectMinMaxCurve Count;
    public int CycleCount;
    public float RepeatInterval;
    public float Probability;

    /// <summary>
    /// A view on the lower constant as a whole number. The cast cuts towards zero, so 2.9 gives 2
    /// and -2.9 gives -2; the constant itself keeps its fraction until someone sets the property.
    /// </summary>
    public short MinCount
    {
        readonly get => (short)Count.ConstantMin;
        // Every short fits a float exactly, so a value that is set comes back unchanged. The mode
        // of Count is not touched, so this alone does not make the count a constant.
        set => Count.ConstantMin = value;
    }

    /// <summary>
    /// Works like MinCount on the upper constant, which is also the one that counts when the mode
    /// is Constant.
    /// </summary>
    public short MaxCount
    {
        readonly get => (short)Count.ConstantMax;
        set => Count.ConstantMax = value;
    }

    /// <summary>
    /// Called for each entry of the array in EmissionModule. The counts are stored twice, first as
    /// floats within Count and then as shorts, and the shorts must come after Count because on
    /// reading they have the last word.
    /// </summary>
    public void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Time);
        Count.Exchange(bytes);
        // When writing, these are the cut values, so a constant of 7.5 is stored as 7.5 in Count
        // and as 7 here.
        var (least, most) = (MinCount, MaxCount);
        bytes.Value(ref least);
        bytes.Value(ref most);
        // Only reading sets them back. If the stream holds 7.5 and then 7, the constant ends as 7;
        // writing leaves 7.5 in the object.
        if (bytes.IsReading)
            (MinCount, MaxCount) = (least, most);
        bytes.Value(ref CycleCount);
        bytes.Value(ref RepeatInterval);
        bytes.Value(ref Probability);
        // Checked only once all values are read, so that the message can show the whole burst. A
        // default burst has a repeat interval of 0 and would be refused here, so give it one above
        // 0 before it is saved. NaN fails as well, because the test is a negated one.
        if (bytes.IsReading && !(CycleCount >= 0 && RepeatInterval > 0 && Probability is >= 0 and <= 1))
            throw new InvalidDataException("A burst of an effect can't be: " + this);
    }
}

/// <summary>
/// The multipliers are declared after all three curves, yet each is stored right after its own
/// curve.
/// </summary>
public record struct ForceOverLifetimeModule
{
    public bool Enabled;
    public EffectMinMaxCurve X;
    public EffectMinMaxCurve Y;
    public EffectMinMaxCurve Z;
    public float XMultiplier;
    public float YMultiplier;
    public float ZMultiplier;
    public EffectSpace Space;
    public bool Randomized;

    /// <summary>
    /// Curve and multiplier alternate for X, Y and Z; the two settings for the whole module close
    /// it.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref Space);
        bytes.Value(ref Randomized);
    }
}

/// <summary>What a particle takes over from the movement of its emitter.</summary>
public record struct InheritVelocityModule
{
    public bool Enabled;
    public InheritVelocityMode Mode;
    public EffectMinMaxCurve Curve;
    public float CurveMultiplier;

    /// <summary>
    /// The mode stands before the curve but does not decide whether the curve is stored.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        bytes.Value(ref Mode);
        Curve.Exchange(bytes);
        bytes.Value(ref CurveMultiplier);
    }
}

/// <summary>
/// Has the most curves of the modules that can be switched off. An effect passes only Enabled and
/// the orbital offsets on to a live system, though the stream carries all of it.
/// </summary>
public record struct VelocityOverLifetimeModule
{
    public bool Enabled;
    public EffectMinMaxCurve SpeedModifier;
    public float RadialMultiplier;
    public EffectMinMaxCurve Radial;
    public float OrbitalOffsetZMultiplier;
    public float OrbitalOffsetYMultiplier;
    public float OrbitalOffsetXMultiplier;
    public EffectMinMaxCurve OrbitalOffsetZ;
    public EffectMinMaxCurve OrbitalOffsetY;
    public EffectMinMaxCurve OrbitalOffsetX;
    public float OrbitalZMultiplier;
    public float OrbitalYMultiplier;
    public float OrbitalXMultiplier;
    public EffectMinMaxCurve OrbitalZ;
    public EffectMinMaxCurve OrbitalY;
    public EffectMinMaxCurve OrbitalX;
    public float ZMultiplier;
    public float YMultiplier;
    public float XMultiplier;
    public EffectMinMaxCurve Z;
    public EffectMinMaxCurve Y;
    public EffectMinMaxCurve X;
    /// <summary>
    /// Belongs to SpeedModifier at the top, and is stored right after it.
    /// </summary>
    public float SpeedModifierMultiplier;
    public EffectSpace Space;

    /// <summary>
    /// The stream goes from X to Z within each group while the fields go from Z to X. Sorting these
    /// calls by the declaration would swap the axes without any error on reading.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        SpeedModifier.Exchange(bytes);
        bytes.Value(ref SpeedModifierMultiplier);
        Radial.Exchange(bytes);
        bytes.Value(ref RadialMultiplier);
        OrbitalOffsetX.Exchange(bytes);
        bytes.Value(ref OrbitalOffsetXMultiplier);
        OrbitalOffsetY.Exchange(bytes);
        bytes.Value(ref OrbitalOffsetYMultiplier);
        OrbitalOffsetZ.Exchange(bytes);
        bytes.Value(ref OrbitalOffsetZMultiplier);
        OrbitalX.Exchange(bytes);
        bytes.Value(ref OrbitalXMultiplier);
        OrbitalY.Exchange(bytes);
        bytes.Value(ref OrbitalYMultiplier);
        OrbitalZ.Exchange(bytes);
        bytes.Value(ref OrbitalZMultiplier);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref Space);
    }
}

public record struct RotationBySpeedModule
{
    public bool Enabled;
    public EffectMinMaxCurve X;
    public float XMultiplier;
    public EffectMinMaxCurve Y;
    public float YMultiplier;
    public EffectMinMaxCurve Z;
    public float ZMultiplier;
    /// <summary>
    /// Stored after the axes, so all three are present even when it is false.
    /// </summary>
    public bool SeparateAxes;
    public Vector2 Range;

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref SeparateAxes);
        bytes.Value(ref Range);
    }
}

/// <summary>
/// RotationBySpeedModule without the Range; the calls up to SeparateAxes are the same in both.
/// </summary>
public record struct RotationOverLifetimeModule
{
    public bool Enabled;
    public EffectMinMaxCurve X;
    public float XMultiplier;
    public EffectMinMaxCurve Y;
    public float YMultiplier;
    public EffectMinMaxCurve Z;
    public float ZMultiplier;
    public bool SeparateAxes;

    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref SeparateAxes);
    }
}

/// <summary>Where particles come from, and where to they set off.</summary>
public record struct ShapeModule
{
    public bool Enabled;
    public bool UseMeshColors;
    public float NormalOffset;
    public ShapeMultiMode MeshSpawnMode;

    /// <summary>The stream does not carry it.</summary>
    public float MeshSpawnSpread;
    public EffectMinMaxCurve MeshSpawnSpeed;
    public float MeshSpawnSpeedMultiplier;
    public float Arc;
    public ShapeMultiMode ArcMode;
    public float ArcSpread;
    public int MeshMaterialIndex;
    public EffectMinMaxCurve ArcSpeed;
    public float DonutRadius;
    public Vector3 Position;

    /// <summary>Degrees.</summary>
    public Vector3 Rotation;
    public Vector3 Scale;
    /// <summary>
    /// Scales ArcSpeed and is stored next to it, although other fields are declared between them.
    /// </summary>
    public float ArcSpeedMultiplier;
    public bool UseMeshMaterialIndex;
    public ShapeType ShapeType;
    public float RandomDirectionAmount;
    public float SphericalDirectionAmount;
    public float RandomPositionAmount;
    public bool AlignToDirection;
    public float Radius;
    public ShapeMultiMode RadiusMode;
    public float RadiusSpread;
    public EffectMinMaxCurve RadiusSpeed;
    public float RadiusSpeedMultiplier;
    public float RadiusThickness;
    public float Angle;
    public float Length;
    public Vector3 BoxThickness;
    public MeshShapeType MeshShapeType;

    /// <summary>
    /// Every kind of shape stores the same full list, so the radius, the angle and the box
    /// thickness are there whatever ShapeType says. MeshSpawnSpread is the one field left out, and
    /// reading does not reset it.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        bytes.Value(ref UseMeshColors);
        bytes.Value(ref NormalOffset);
        bytes.Value(ref MeshSpawnMode);
        MeshSpawnSpeed.Exchange(bytes);
        bytes.Value(ref MeshSpawnSpeedMultiplier);
        bytes.Value(ref Arc);
        bytes.Value(ref ArcMode);
        bytes.Value(ref ArcSpread);
        bytes.Value(ref MeshMaterialIndex);
        ArcSpeed.Exchange(bytes);
        bytes.Value(ref ArcSpeedMultiplier);
        // Kept in the stream, but not exchanged with a live particle system, which holds on to its
        // own radius.
        bytes.Value(ref DonutRadius);
        bytes.Value(ref Position);
        bytes.Value(ref Rotation);
        bytes.Value(ref Scale);
        bytes.Value(ref UseMeshMaterialIndex);
        bytes.Value(ref ShapeType);
        bytes.Value(ref RandomDirectionAmount);
        bytes.Value(ref SphericalDirectionAmount);
        bytes.Value(ref RandomPositionAmount);
        bytes.Value(ref AlignToDirection);
        bytes.Value(ref Radius);
        bytes.Value(ref RadiusMode);
        bytes.Value(ref RadiusSpread);
        RadiusSpeed.Exchange(bytes);
        bytes.Value(ref RadiusSpeedMultiplier);
        bytes.Value(ref RadiusThickness);
        bytes.Value(ref Angle);
        bytes.Value(ref Length);
        bytes.Value(ref BoxThickness);
        bytes.Value(ref MeshShapeType);
    }
}

/// <summary>
/// Holds a common size as well as one for each axis, each with its own multiplier.
/// </summary>
public record struct SizeBySpeedModule
{
    public bool Enabled;
    public EffectMinMaxCurve Size;
    public float SizeMultiplier;
    public EffectMinMaxCurve X;
    public float XMultiplier;
    public EffectMinMaxCurve Y;
    public float YMultiplier;
    public EffectMinMaxCurve Z;
    public float ZMultiplier;
    public bool SeparateAxes;
    public Vector2 Range;

    /// <summary>
    /// Size comes first and the axes after it; without Size this would be the layout of
    /// RotationBySpeedModule.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        Size.Exchange(bytes);
        bytes.Value(ref SizeMultiplier);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref SeparateAxes);
        bytes.Value(ref Range);
    }
}

public record struct SizeOverLifetimeModule
{
    public bool Enabled;
    public EffectMinMaxCurve Size;
    public float SizeMultiplier;
    public EffectMinMaxCurve X;
    public float XMultiplier;
    public EffectMinMaxCurve Y;
    public float YMultiplier;
    public EffectMinMaxCurve Z;
    public float ZMultiplier;
    public bool SeparateAxes;

    /// <summary>
    /// Ends with SeparateAxes. Adding a Range here to match SizeBySpeedModule would make the reader
    /// take bytes from whatever follows.
    /// </summary>
    internal void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref Enabled);
        Size.Exchange(bytes);
        bytes.Value(ref SizeMultiplier);
        X.Exchange(bytes);
        bytes.Value(ref XMultiplier);
        Y.Exchange(bytes);
        bytes.Value(ref YMultiplier);
        Z.Exchange(bytes);
        bytes.Value(ref ZMultiplier);
        bytes.Value(ref SeparateAxes);
    }
}
