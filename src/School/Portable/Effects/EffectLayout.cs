/*
 * Moves the settings of a particle effect between the module structs and a byte stream, with the
 * same routine for both directions: the ModelBytes decides whether a value is read or written. The
 * settings carry no names in the stream, so the order of the calls is the format, and a skipped or
 * swapped call shifts everything after it. Curves and gradients go through their own Exchange, and
 * the emission module hands over to its bursts. The structs have Exchange methods with the same
 * order, so a change of order has to be made in both places.
 */
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>How the settings of a particle effect lie in the stream. Their order there is fixed.</summary>
internal static class EffectLayout
{
    /// <summary>
    /// The struct comes by ref because reading fills it in place; a copy would be filled and lost.
    /// Unlike the other modules this one has no Enabled flag, so its part of the stream begins at
    /// once with a curve.
    /// </summary>
    public static void Exchange(this ref MainModule m, ModelBytes bytes)
    {
        m.StartRotationY.Exchange(bytes);
        bytes.Value(ref m.StartRotationYMultiplier);
        m.StartRotationZ.Exchange(bytes);
        bytes.Value(ref m.StartRotationZMultiplier);
        bytes.Value(ref m.FlipRotation);
        m.StartColor.Exchange(bytes);
        m.GravityModifier.Exchange(bytes);
        bytes.Value(ref m.GravityModifierMultiplier);
        // Belongs to StartRotationX, which follows only after nine other values. Match the two by
        // name, not by their place.
        bytes.Value(ref m.StartRotationXMultiplier);
        bytes.Value(ref m.SimulationSpace);
        bytes.Value(ref m.SimulationSpeed);
        bytes.Value(ref m.UseUnscaledTime);
        bytes.Value(ref m.ScalingMode);
        bytes.Value(ref m.PlayOnAwake);
        bytes.Value(ref m.MaxParticles);
        bytes.Value(ref m.EmitterVelocityMode);
        bytes.Value(ref m.StopAction);
        bytes.Value(ref m.RingBufferMode);
        m.StartRotationX.Exchange(bytes);
        // Belongs to StartRotation on the next line, not to StartRotationX, which stands just
        // before it.
        bytes.Value(ref m.StartRotationMultiplier);
        m.StartRotation.Exchange(bytes);
        bytes.Value(ref m.Duration);
        bytes.Value(ref m.Loop);
        bytes.Value(ref m.Prewarm);
        m.StartDelay.Exchange(bytes);
        bytes.Value(ref m.StartDelayMultiplier);
        m.StartLifetime.Exchange(bytes);
        bytes.Value(ref m.StartLifetimeMultiplier);
        m.StartSpeed.Exchange(bytes);
        bytes.Value(ref m.StartSpeedMultiplier);
        bytes.Value(ref m.StartSize3D);
        m.StartSize.Exchange(bytes);
        bytes.Value(ref m.StartSizeMultiplier);
        m.StartSizeX.Exchange(bytes);
        bytes.Value(ref m.StartSizeXMultiplier);
        m.StartSizeY.Exchange(bytes);
        bytes.Value(ref m.StartSizeYMultiplier);
        m.StartSizeZ.Exchange(bytes);
        bytes.Value(ref m.StartSizeZMultiplier);
        bytes.Value(ref m.StartRotation3D);
        bytes.Value(ref m.RingBufferLoopRange);
        bytes.Value(ref m.CullingMode);
    }

    public static void Exchange(this ref ColorBySpeedModule m, ModelBytes bytes)
    {
        // The rest of the module follows even when this is false. Leaving it out for a module that
        // is switched off would put the reader out of step.
        bytes.Value(ref m.Enabled);
        // Colours are kept with one byte for each channel, so 0.5 is stored as 127 and comes back
        // as about 0.498.
        m.Color.Exchange(bytes);
        bytes.Value(ref m.Range);
    }

    public static void Exchange(this ref ColorOverLifetimeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.Color.Exchange(bytes);
    }

    public static void Exchange(this ref EmissionModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.RateOverTime.Exchange(bytes);
        bytes.Value(ref m.RateOverTimeMultiplier);
        m.RateOverDistance.Exchange(bytes);
        bytes.Value(ref m.RateOverDistanceMultiplier);
        // A default EmissionModule has no array at all, and the next call needs one, if only an
        // empty one.
        m.Bursts ??= [];
        // 40 bytes is the least a burst can take: 4 for the time, 20 for a count without curve
        // objects, 4 for the two shorts and 12 for the last three values. The ref parameter lets
        // the lambda fill the burst inside the array. C# prefers an instance method to an
        // extension, so the call runs the burst's own Exchange.
        bytes.Each(ref m.Bursts, smallestEntry: 40, (ref EffectBurst burst) => burst.Exchange(bytes));
    }

    public static void Exchange(this ref EffectBurst m, ModelBytes bytes)
    {
        bytes.Value(ref m.Time);
        m.Count.Exchange(bytes);
        // Properties can't be passed by ref, so the two counts travel through locals.
        var (least, most) = (m.MinCount, m.MaxCount);
        bytes.Value(ref least);
        bytes.Value(ref most);
        // On reading, the whole numbers replace the constants that Count has just read. On writing
        // this must not happen, or a constant of 2.5 would become 2 in the effect that is being
        // saved.
        if (bytes.IsReading)
            (m.MinCount, m.MaxCount) = (least, most);
        bytes.Value(ref m.CycleCount);
        bytes.Value(ref m.RepeatInterval);
        bytes.Value(ref m.Probability);
        // The condition is stated as what must hold and then negated, so that NaN is refused too:
        // any comparison with NaN is false. A cycle count of 0 passes, a repeat interval of 0 does
        // not.
        if (bytes.IsReading && !(m.CycleCount >= 0 && m.RepeatInterval > 0 && m.Probability is >= 0 and <= 1))
            throw new InvalidDataException("A burst of an effect can't be: " + m);
    }

    public static void Exchange(this ref ForceOverLifetimeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        bytes.Value(ref m.Space);
        bytes.Value(ref m.Randomized);
    }

    public static void Exchange(this ref InheritVelocityModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        bytes.Value(ref m.Mode);
        m.Curve.Exchange(bytes);
        bytes.Value(ref m.CurveMultiplier);
    }

    /// <summary>
    /// The order differs from that of the fields, which are declared from Z to X, so it can't be
    /// taken from the declaration.
    /// </summary>
    public static void Exchange(this ref VelocityOverLifetimeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.SpeedModifier.Exchange(bytes);
        bytes.Value(ref m.SpeedModifierMultiplier);
        m.Radial.Exchange(bytes);
        bytes.Value(ref m.RadialMultiplier);
        m.OrbitalOffsetX.Exchange(bytes);
        bytes.Value(ref m.OrbitalOffsetXMultiplier);
        m.OrbitalOffsetY.Exchange(bytes);
        bytes.Value(ref m.OrbitalOffsetYMultiplier);
        m.OrbitalOffsetZ.Exchange(bytes);
        bytes.Value(ref m.OrbitalOffsetZMultiplier);
        m.OrbitalX.Exchange(bytes);
        bytes.Value(ref m.OrbitalXMultiplier);
        m.OrbitalY.Exchange(bytes);
        bytes.Value(ref m.OrbitalYMultiplier);
        m.OrbitalZ.Exchange(bytes);
        bytes.Value(ref m.OrbitalZMultiplier);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        bytes.Value(ref m.Space);
    }

    public static void Exchange(this ref RotationBySpeedModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        // The three axes are in the stream whatever this flag says, and it comes after them, so a
        // reader can't use it to skip any.
        bytes.Value(ref m.SeparateAxes);
        bytes.Value(ref m.Range);
    }

    public static void Exchange(this ref RotationOverLifetimeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        bytes.Value(ref m.SeparateAxes);
    }

    public static void Exchange(this ref ShapeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        bytes.Value(ref m.UseMeshColors);
        bytes.Value(ref m.NormalOffset);
        bytes.Value(ref m.MeshSpawnMode);
        // MeshSpawnSpread is passed over between the mode and the speed; on reading, the struct
        // keeps the spread it had.
        m.MeshSpawnSpeed.Exchange(bytes);
        bytes.Value(ref m.MeshSpawnSpeedMultiplier);
        bytes.Value(ref m.Arc);
        bytes.Value(ref m.ArcMode);
        bytes.Value(ref m.ArcSpread);
        bytes.Value(ref m.MeshMaterialIndex);
        m.ArcSpeed.Exchange(bytes);
        bytes.Value(ref m.ArcSpeedMultiplier);
        bytes.Value(ref m.DonutRadius);
        bytes.Value(ref m.Position);
        bytes.Value(ref m.Rotation);
        bytes.Value(ref m.Scale);
        bytes.Value(ref m.UseMeshMaterialIndex);
        bytes.Value(ref m.ShapeType);
        bytes.Value(ref m.RandomDirectionAmount);
        bytes.Value(ref m.SphericalDirectionAmount);
        bytes.Value(ref m.RandomPositionAmount);
        bytes.Value(ref m.AlignToDirection);
        bytes.Value(ref m.Radius);
        bytes.Value(ref m.RadiusMode);
        bytes.Value(ref m.RadiusSpread);
        m.RadiusSpeed.Exchange(bytes);
        bytes.Value(ref m.RadiusSpeedMultiplier);
        bytes.Value(ref m.RadiusThickness);
        bytes.Value(ref m.Angle);
        bytes.Value(ref m.Length);
        bytes.Value(ref m.BoxThickness);
        bytes.Value(ref m.MeshShapeType);
    }

    public static void Exchange(this ref SizeBySpeedModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        m.Size.Exchange(bytes);
        bytes.Value(ref m.SizeMultiplier);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        bytes.Value(ref m.SeparateAxes);
        bytes.Value(ref m.Range);
    }

    public static void Exchange(this ref SizeOverLifetimeModule m, ModelBytes bytes)
    {
        bytes.Value(ref m.Enabled);
        // The common size and the sizes by axis are both stored, whichever of them SeparateAxes
        // selects.
        m.Size.Exchange(bytes);
        bytes.Value(ref m.SizeMultiplier);
        m.X.Exchange(bytes);
        bytes.Value(ref m.XMultiplier);
        m.Y.Exchange(bytes);
        bytes.Value(ref m.YMultiplier);
        m.Z.Exchange(bytes);
        bytes.Value(ref m.ZMultiplier);
        bytes.Value(ref m.SeparateAxes);
    }
}
