/*
 * Carries one particle effect as a part of a model: its modules, the settings of its renderer, and
 * perhaps a mesh and a material. Those two are the effect's own and stand in none of the model's
 * lists, so Build and Free have to pass on to them here. Exchange both reads and writes, and the
 * order of its calls is the layout of the stream.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>A particle effect as plain data: bubbles over a bath, crumbs over a bowl.</summary>
public sealed partial class PortableVFX : IPortablePart
{
    /// <summary>What an effect takes in the stream at least.</summary>
    internal const int SmallestSize = 1409;

    public ColorBySpeedModule ColorBySpeed;
    public ColorOverLifetimeModule ColorOverLifetime;
    public EmissionModule Emission;
    public ForceOverLifetimeModule ForceOverLifetime;
    public InheritVelocityModule InheritVelocity;
    public VelocityOverLifetimeModule VelocityOverLifetime;
    public MainModule Main;
    public uint RandomSeed;

    /// <summary>Each start is another one, whatever <see cref="RandomSeed"/> says.</summary>
    public bool UseRandomSeed;
    public RotationBySpeedModule RotationBySpeed;
    public RotationOverLifetimeModule RotationOverLifetime;
    public ShapeModule Shape;
    public SizeBySpeedModule SizeBySpeed;
    public SizeOverLifetimeModule SizeOverLifetime;

    /// <summary>
    /// Goes into the stream ahead of the mesh and decides alone whether one follows. When it is
    /// true, the mesh must be there before the effect is written.
    /// </summary>
    public bool HasMesh;
    public PortableMesh? Mesh;
    public bool HasMaterial;
    public PortableMaterial? Material;
    public ParticleAlignment Alignment;
    public Vector3 Flip;
    public float LengthScale;
    public float MaxParticleSize;
    public float MinParticleSize;
    public float NormalDirection;
    public Vector3 Pivot;
    public int RenderPriority;
    public uint RenderingLayerMask;
    public ParticleRenderMode RenderMode;
    public int SortingOrder;
    public ParticleSortMode SortMode;
    public float VelocityScale;

    /// <summary>
    /// The model builds its own lists only, so without this the effect's mesh and material would
    /// never get their built forms.
    /// </summary>
    public void Build()
    {
        if (HasMesh)
            Mesh?.Build();
        if (HasMaterial)
            Material?.Build();
    }

    public void Free()
    {
        if (HasMesh)
            Mesh?.Free();
        if (HasMaterial)
            Material?.Free();
    }

    /// <summary>
    /// Moving a line here changes the layout for reader and writer alike, and streams already
    /// written could no longer be read. No version is asked for, because PortableModel reads
    /// effects only from version 11 on.
    /// </summary>
    public void Exchange(ModelBytes bytes)
    {
        Main.Exchange(bytes);
        ColorBySpeed.Exchange(bytes);
        ColorOverLifetime.Exchange(bytes);
        Emission.Exchange(bytes);
        ForceOverLifetime.Exchange(bytes);
        InheritVelocity.Exchange(bytes);
        VelocityOverLifetime.Exchange(bytes);
        bytes.Value(ref RandomSeed);
        bytes.Value(ref UseRandomSeed);
        RotationBySpeed.Exchange(bytes);
        RotationOverLifetime.Exchange(bytes);
        Shape.Exchange(bytes);
        SizeBySpeed.Exchange(bytes);
        SizeOverLifetime.Exchange(bytes);

        Exchange(bytes, ref HasMesh, ref Mesh);
        Exchange(bytes, ref HasMaterial, ref Material);
        bytes.Value(ref Alignment);
        bytes.Value(ref Flip);
        bytes.Value(ref LengthScale);
        bytes.Value(ref MaxParticleSize);
        bytes.Value(ref MinParticleSize);
        bytes.Value(ref NormalDirection);
        bytes.Value(ref Pivot);
        bytes.Value(ref RenderPriority);
        bytes.Value(ref RenderingLayerMask);
        bytes.Value(ref RenderMode);
        bytes.Value(ref SortingOrder);
        bytes.Value(ref SortMode);
        bytes.Value(ref VelocityScale);
    }

    private static void Exchange<T>(ModelBytes bytes, ref bool has, ref T? part)
        where T : class, IPortablePart, new()
    {
        bytes.Value(ref has);
        // Reading replaces whatever was there before, so no old part outlives a false flag.
        // Writing leaves the part as it is.
        if (bytes.IsReading)
            part = has ? new T() : null;
        // A part whose flag is false is left out of the stream; a true flag with no part throws
        // here.
        if (has)
            part!.Exchange(bytes);
    }
}
