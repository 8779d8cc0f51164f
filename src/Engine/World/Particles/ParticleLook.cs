using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>How the particles of a system are drawn.</summary>
public sealed class ParticleLook
{
    public Mesh? Mesh;

    /// <summary>Without one nothing is seen.</summary>
    public Material? Material;
    public ParticleAlignment Alignment;

    /// <summary>For each axis, what share of them is turned over.</summary>
    public Vector3 Flip;

    /// <summary>Of stretched ones: how long they are, in their own size and by their speed.</summary>
    public float LengthScale = 1;
    public float VelocityScale;

    /// <summary>In shares of the view's height; 0 for no limit.</summary>
    public float MinParticleSize;
    public float MaxParticleSize;

    /// <summary>In the particle's own size.</summary>
    public Vector3 Pivot;
    public ParticleRenderMode RenderMode;
    public ParticleSortMode SortMode;

    /// <summary>These four are only carried: nothing of ours is lit, or drawn in layers.</summary>
    public float NormalDirection;
    public int RendererPriority;
    public uint RenderingLayerMask;
    public int SortingOrder;

    internal Vector3 Limited(Vector3 size, WorldCamera camera)
    {
        var share = Math.Max(Math.Abs(size.X), Math.Abs(size.Y)) / (camera.Size * 2);
        if (MaxParticleSize > 0 && share > MaxParticleSize)
            return size * (MaxParticleSize / share);
        return share > 0 && share < MinParticleSize ? size * (MinParticleSize / share) : size;
    }

    internal Vector3 Flipped(float chance) =>
        new(chance < Flip.X ? -1 : 1, chance < Flip.Y ? -1 : 1, chance < Flip.Z ? -1 : 1);
}
