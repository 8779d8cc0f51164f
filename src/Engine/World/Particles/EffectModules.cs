/*
 * Holds the settings of a particle system as plain values; apart from small views on a burst's
 * numbers there is no logic here. ParticleShape.Choose reads ShapeModule when it picks a start,
 * and ParticleMesh reads the size and colour modules for each particle it draws. The modules are
 * structs, so an assignment copies one, and a change to the copy does not reach the system it came
 * from. A fresh one is all zeros: switched off, with multipliers of 0 that would wipe out their
 * curves once it is switched on.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

// What a particle system can be told, in groups that are switched on one by one. A multiplier scales the curve before it.

/// <summary>How long the effect lasts, and how a particle begins.</summary>
public record struct MainModule
{
    public EffectMinMaxCurve StartRotationY;
    public float StartRotationYMultiplier;
    public EffectMinMaxCurve StartRotationZ;
    public float StartRotationZMultiplier;
    public float FlipRotation;
    /// <summary>
    /// A plain Vector4 can be assigned: it becomes a gradient in Color mode, which gives ColorMax
    /// at any time.
    /// </summary>
    public EffectMinMaxGradient StartColor;
    public EffectMinMaxCurve GravityModifier;
    public float GravityModifierMultiplier;
    /// <summary>
    /// Its curve stands further down, so go by the names here and not by the order of the fields.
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
}

public record struct ColorBySpeedModule
{
    public bool Enabled;
    public EffectMinMaxGradient Color;
    /// <summary>
    /// The slowest speed in X, the fastest in Y. Particle.SpeedShare turns a speed into a place on
    /// the gradient: with (2, 6) a speed of 3 gives 0.25. Speeds outside stay at the ends, and a
    /// range with Y not above X gives 0.
    /// </summary>
    public Vector2 Range;
}

public record struct ColorOverLifetimeModule
{
    public bool Enabled;
    /// <summary>
    /// Read at age divided by lifetime and multiplied onto the particle's own colour, so white
    /// changes nothing.
    /// </summary>
    public EffectMinMaxGradient Color;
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
    /// Copies of the module share this array, and comparing two modules compares the reference, not
    /// the bursts in it.
    /// </summary>
    public EffectBurst[]? Bursts;

    /// <summary>
    /// A module that was never given bursts has null here and counts as 0.
    /// </summary>
    public readonly int BurstCount => Bursts?.Length ?? 0;
}

/// <summary>Many particles at once.</summary>
public record struct EffectBurst
{
    public float Time;
    public EffectMinMaxCurve Count;
    public int CycleCount;
    public float RepeatInterval;
    public float Probability;

    /// <summary>
    /// A view on Count, not a number of its own. Reading cuts off the fraction, so 2.9 gives 2.
    /// Setting it leaves Count.Mode alone, and Evaluate looks at ConstantMin only in TwoConstants
    /// mode.
    /// </summary>
    public short MinCount
    {
        readonly get => (short)Count.ConstantMin;
        set => Count.ConstantMin = value;
    }

    /// <summary>
    /// This end also counts in Constant mode: after Count = 30 it reads 30, while MinCount reads 0.
    /// </summary>
    public short MaxCount
    {
        readonly get => (short)Count.ConstantMax;
        set => Count.ConstantMax = value;
    }
}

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
}

/// <summary>What a particle takes over from the movement of its emitter.</summary>
public record struct InheritVelocityModule
{
    public bool Enabled;
    public InheritVelocityMode Mode;
    public EffectMinMaxCurve Curve;
    /// <summary>
    /// Not the field of the same name inside Curve, which EffectMinMaxCurve.Evaluate applies by
    /// itself and only in its two curve modes.
    /// </summary>
    public float CurveMultiplier;
}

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
    public float SpeedModifierMultiplier;
    public EffectSpace Space;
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
    public bool SeparateAxes;
    public Vector2 Range;
}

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
}

/// <summary>Where particles come from, and where to they set off.</summary>
public record struct ShapeModule
{
    /// <summary>
    /// ParticleShape.Choose does not look at this, so whoever calls it has to.
    /// </summary>
    public bool Enabled;
    public bool UseMeshColors;
    public float NormalOffset;
    public ShapeMultiMode MeshSpawnMode;

    /// <summary>The stream does not carry it.</summary>
    public float MeshSpawnSpread;
    public EffectMinMaxCurve MeshSpawnSpeed;
    public float MeshSpawnSpeedMultiplier;
    /// <summary>
    /// Degrees, counted from x towards y; 0 or less stands for the full circle.
    /// </summary>
    public float Arc;
    public ShapeMultiMode ArcMode;
    public float ArcSpread;
    public int MeshMaterialIndex;
    public EffectMinMaxCurve ArcSpeed;
    /// <summary>
    /// The radius of the tube, whose middle runs along a circle of Radius.
    /// </summary>
    public float DonutRadius;
    public Vector3 Position;

    /// <summary>Degrees.</summary>
    public Vector3 Rotation;
    /// <summary>
    /// Stretches the place but not the direction. Boxes and rectangles are one unit wide before it,
    /// so it alone sets their size; at zero all places fall together on Position.
    /// </summary>
    public Vector3 Scale;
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
    /// <summary>
    /// How deep the filled part reaches inwards from the edge, as a share of Radius held between 0
    /// and 1. With Radius 2 and 0.25 particles begin between 1.5 and 2; with 0 they begin on the
    /// edge.
    /// </summary>
    public float RadiusThickness;
    public float Angle;
    /// <summary>
    /// Used by the two cone volumes only, and measured along a particle's direction, not along z.
    /// </summary>
    public float Length;
    public Vector3 BoxThickness;
    public MeshShapeType MeshShapeType;
}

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
    /// <summary>
    /// Decides which curves are read: X, Y and Z when true, otherwise Size for all three axes.
    /// </summary>
    public bool SeparateAxes;
    public Vector2 Range;
}

/// <summary>
/// Its result multiplies the size a particle began with. SizeBySpeedModule multiplies on top, so
/// with both switched on a 2 and a 0.5 cancel out.
/// </summary>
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
}
