/*
 * Carries the settings of an effect to a live particle system and back. Both methods copy whole
 * modules and then the values of the renderer's look, so a setting added to one belongs in the
 * other too. Two things differ on purpose from a plain copy: the donut radius stays with its
 * owner, and velocity is cut down to the orbital offsets.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

public sealed partial class PortableVFX
{
    /// <summary>Gives the settings to a particle system and starts it.</summary>
    public void ToParticleSystem(ParticleSystem particleSystem)
    {
        // Only a scale of zero on all three axes counts as missing; (0, 1, 1) stays. The
        // correction remains in this effect after the call.
        if (Shape.Scale == Vector3.Zero)
            Shape.Scale = Vector3.One; // older tools left it out

        // Everything is set between Stop and Play, so the system starts with the complete
        // settings.
        particleSystem.Stop();
        particleSystem.ColorBySpeed = ColorBySpeed;
        particleSystem.ColorOverLifetime = ColorOverLifetime;
        particleSystem.Emission = Emission;
        particleSystem.ForceOverLifetime = ForceOverLifetime;
        particleSystem.InheritVelocity = InheritVelocity;
        // The other velocity settings arrive as defaults; this effect keeps its own.
        particleSystem.VelocityOverLifetime = OnlyOffsets(VelocityOverLifetime);
        particleSystem.Main = Main;
        particleSystem.RandomSeed = RandomSeed;
        particleSystem.UseAutoRandomSeed = UseRandomSeed;
        particleSystem.RotationBySpeed = RotationBySpeed;
        particleSystem.RotationOverLifetime = RotationOverLifetime;
        // Keeps the radius the system already has.
        particleSystem.Shape = Shape with { DonutRadius = particleSystem.Shape.DonutRadius };
        particleSystem.SizeBySpeed = SizeBySpeed;
        particleSystem.SizeOverLifetime = SizeOverLifetime;

        var look = particleSystem.Look;
        // Without HasMesh the system keeps its mesh; with it, a missing Mesh sets null.
        if (HasMesh)
            look.Mesh = Mesh?.BuiltMesh;
        if (HasMaterial)
            look.Material = Material?.BuiltMaterial;
        (look.Alignment, look.Flip, look.LengthScale) = (Alignment, Flip, LengthScale);
        (look.MaxParticleSize, look.MinParticleSize) = (MaxParticleSize, MinParticleSize);
        (look.NormalDirection, look.Pivot, look.RendererPriority) = (NormalDirection, Pivot, RenderPriority);
        (look.RenderingLayerMask, look.RenderMode) = (RenderingLayerMask, RenderMode);
        (look.SortingOrder, look.SortMode, look.VelocityScale) = (SortingOrder, SortMode, VelocityScale);
        particleSystem.Play();
    }

    /// <summary>Takes over how a particle system is set.</summary>
    public void FromParticleSystem(ParticleSystem particleSystem, PortableMesh? mesh, PortableMaterial? material)
    {
        // Gradient and curve objects inside the modules are shared with the system afterwards.
        ColorBySpeed = particleSystem.ColorBySpeed;
        ColorOverLifetime = particleSystem.ColorOverLifetime;
        // Copies the array, so replacing a burst here does not alter the system; null becomes
        // empty.
        Emission = particleSystem.Emission with { Bursts = [.. particleSystem.Emission.Bursts ?? []] };
        ForceOverLifetime = particleSystem.ForceOverLifetime;
        InheritVelocity = particleSystem.InheritVelocity;
        VelocityOverLifetime = OnlyOffsets(particleSystem.VelocityOverLifetime);
        Main = particleSystem.Main;
        (RandomSeed, UseRandomSeed) = (particleSystem.RandomSeed, particleSystem.UseAutoRandomSeed);
        RotationBySpeed = particleSystem.RotationBySpeed;
        RotationOverLifetime = particleSystem.RotationOverLifetime;
        // The counterpart of the rule above: this effect keeps its own radius.
        Shape = particleSystem.Shape with { DonutRadius = Shape.DonutRadius };
        SizeBySpeed = particleSystem.SizeBySpeed;
        SizeOverLifetime = particleSystem.SizeOverLifetime;
        (HasMesh, Mesh) = (mesh is not null, mesh);
        (HasMaterial, Material) = (material is not null, material);

        var look = particleSystem.Look;
        (Alignment, Flip, LengthScale) = (look.Alignment, look.Flip, look.LengthScale);
        (MaxParticleSize, MinParticleSize) = (look.MaxParticleSize, look.MinParticleSize);
        (NormalDirection, Pivot, RenderPriority) = (look.NormalDirection, look.Pivot, look.RendererPriority);
        (RenderingLayerMask, RenderMode) = (look.RenderingLayerMask, look.RenderMode);
        (SortingOrder, SortMode, VelocityScale) = (look.SortingOrder, look.SortMode, look.VelocityScale);
    }

    /// <summary>Effects were made for a system that knew no more of this module.</summary>
    private static VelocityOverLifetimeModule OnlyOffsets(in VelocityOverLifetimeModule module) =>
        new()
        {
            Enabled = module.Enabled,
            OrbitalOffsetX = module.OrbitalOffsetX,
            OrbitalOffsetY = module.OrbitalOffsetY,
            OrbitalOffsetZ = module.OrbitalOffsetZ,
            OrbitalOffsetXMultiplier = module.OrbitalOffsetXMultiplier,
            OrbitalOffsetYMultiplier = module.OrbitalOffsetYMultiplier,
            OrbitalOffsetZMultiplier = module.OrbitalOffsetZMultiplier,
        };
}
