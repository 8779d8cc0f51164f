/*
 * Simulates the particles of one node and hands them to a mesh for drawing. Play resets the
 * clocks; each Step then takes over the node's matrix, ages and moves the living particles, and
 * lets Emit add new ones through Make. Step only marks the picture as outdated, and Follow refills
 * the mesh when it finds that mark, before Draw shows it. Places and velocities are kept in the
 * node's space or in the world's, as Main.SimulationSpace says, so Make, Move and ToWorld have to
 * agree on it.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>
/// Sparks, bubbles and crumbs where a node is. Its settings are plain values and count from the next frame on. Velocity
/// over lifetime is only carried.
/// </summary>
public sealed class ParticleSystem(Node node) : Visual, IDisposable
{
    /// <summary>A setting may ask for any number; more than this is no effect but a fault.</summary>
    private const int MostParticles = 10_000;
    private const float Gravity = 9.81f;
    /// <summary>
    /// Seconds. With warming steps of 0.1 s it limits the first Step to about 300 rounds of
    /// Advance.
    /// </summary>
    private const float LongestPrewarm = 30;

    public MainModule Main;
    public EmissionModule Emission;
    public ShapeModule Shape;
    public InheritVelocityModule InheritVelocity;
    public VelocityOverLifetimeModule VelocityOverLifetime;
    public ForceOverLifetimeModule ForceOverLifetime;
    public ColorOverLifetimeModule ColorOverLifetime;
    public ColorBySpeedModule ColorBySpeed;
    public SizeOverLifetimeModule SizeOverLifetime;
    public SizeBySpeedModule SizeBySpeed;
    public RotationOverLifetimeModule RotationOverLifetime;
    public RotationBySpeedModule RotationBySpeed;
    public ParticleLook Look = new();

    /// <summary>Each start with the same seed looks the same, unless <see cref="UseAutoRandomSeed"/> is set.</summary>
    public uint RandomSeed;
    public bool UseAutoRandomSeed;

    private readonly List<Particle> _particles = [];
    private readonly ParticleMesh _mesh = new();
    /// <summary>
    /// Null after a Play without a fixed seed, until the next Step lends its own source. Chance()
    /// relies on Step having filled it.
    /// </summary>
    private Random? _chance;
    private Matrix _toWorld;
    /// <summary>
    /// How fast the node itself moves, in the world's units per second.
    /// </summary>
    private Vector3 _velocity;
    private float _time;
    /// <summary>
    /// Parts of particles carried from step to step. At 10 a second and steps of 0.016 s each step
    /// adds 0.16, so the seventh brings the first particle.
    /// </summary>
    private float _owed;
    private float _owedByWay;
    private bool _isNew;
    private bool _looksOtherwise;

    /// <summary>New ones come, if the settings let them.</summary>
    public bool IsPlaying { get; private set; }

    public int ParticleCount => _particles.Count;

    internal IReadOnlyList<Particle> Particles => _particles;
    /// <summary>
    /// World-space particles already have world places; moving them by the node's matrix again
    /// would count it twice.
    /// </summary>
    internal Matrix ToWorld => Main.SimulationSpace == EffectSpace.Local ? _toWorld : Matrix.Identity;

    public void Play()
    {
        // Particles still flying are kept; only the clock, the debts and the random source begin
        // anew.
        _chance = UseAutoRandomSeed ? null : new Random((int)RandomSeed);
        (_time, _owed, _owedByWay) = (0, 0, 0);
        (IsPlaying, _isNew) = (true, true);
    }

    /// <summary>Those that fly end their way.</summary>
    public void Stop() => IsPlaying = false;

    public void Dispose() => _mesh.Dispose();

    internal void Step(float seconds, Random chance)
    {
        if (!IsPlaying && _particles.Count == 0)
            return;
        _chance ??= chance;
        seconds *= Main.SimulationSpeed;
        // Written this way round it also turns away NaN. It stands before the division by seconds,
        // and before _isNew is used up.
        if (!(seconds > 0))
            return;

        var before = _toWorld;
        _toWorld = node.LocalToWorld;
        // A node that goes 0.1 units in 0.02 s has a velocity of 5. In the first step the old
        // matrix is unset or from an earlier run, and the difference would be a false leap.
        _velocity = _isNew ? Vector3.Zero : (_toWorld.Translation - before.Translation) / seconds;
        if (_isNew && Main is { Loop: true, Prewarm: true })
        {
            const float step = 0.1f;
            // Plays the effect ahead in coarse steps while the node counts as resting, so emission
            // by distance adds nothing here.
            for (var warmed = 0f; warmed < Math.Min(Main.Duration, LongestPrewarm); warmed += step)
                Advance(step);
        }
        _isNew = false;
        Advance(seconds);
        _looksOtherwise = true;
        node.Redraw();
        // The early return at the top keeps this from running again in later steps while nothing
        // plays or flies.
        if (!IsPlaying && _particles.Count == 0)
            End();
    }

    internal override bool Follow(Node _, WorldCamera camera)
    {
        if (!_looksOtherwise)
            return false;
        _looksOtherwise = false;
        _mesh.Fill(this, camera);
        Box = _mesh.Box;
        return true;
    }

    internal override void Draw(WorldPainter painter) => _mesh.Draw(painter, Look);

    /// <summary>From 0 to 1, anew at each call.</summary>
    internal float Chance() => _chance!.NextSingle();

    private void Advance(float seconds)
    {
        // Backwards, because RemoveAt shifts only those behind i, which are done already.
        for (var i = _particles.Count - 1; i >= 0; i--)
        {
            var particle = _particles[i];
            particle.Age += seconds;
            // A lifetime of zero or less ends here too, so Move never divides by it and its share
            // stays below 1.
            if (particle.Age >= particle.Lifetime)
            {
                _particles.RemoveAt(i);
                continue;
            }
            Move(ref particle, seconds);
            _particles[i] = particle;
        }
        // After the moving, so that new ones are first seen where they were made, at age 0.
        if (IsPlaying)
            Emit(seconds);
    }

    private void Emit(float seconds)
    {
        // The step covers the time from..to, counted from the end of the delay. The delay is
        // evaluated with a fixed 0.5, since a new chance in each step would make this window jump
        // about.
        var from = _time - Main.StartDelay.Evaluate(0, 0.5f) * Main.StartDelayMultiplier;
        _time += seconds;
        var to = from + seconds;
        if (to <= 0)
            return;
        // How far the current round is: with a duration of 5, second 12 gives 2.4 and so 0.4.
        var share = Main.Duration > 0 ? to / Main.Duration % 1 : 0;
        if (Emission.Enabled)
        {
            _owed +=
                Math.Max(0, Emission.RateOverTime.Evaluate(share, Chance()) * Emission.RateOverTimeMultiplier)
                * seconds;
            // Velocity times seconds is the way gone in this step: 0.5 units at a rate of 2 add
            // one particle. Negative rates count as 0 and take nothing back.
            _owedByWay +=
                Math.Max(0, Emission.RateOverDistance.Evaluate(share, Chance()) * Emission.RateOverDistanceMultiplier)
                * _velocity.Length()
                * seconds;
            foreach (var burst in Emission.Bursts ?? [])
                _owed += CountOf(burst, from, to, share);
        }
        // Whole ones are made and the fraction stays: 2.7 makes two and leaves 0.7.
        for (; _owed >= 1 && HasRoom; _owed--)
            _particles.Add(Make(share));
        for (; _owedByWay >= 1 && HasRoom; _owedByWay--)
            _particles.Add(Make(share));
        (_owed, _owedByWay) = (Math.Min(_owed, 1), Math.Min(_owedByWay, 1)); // what had no room never comes
        if (!Main.Loop && to >= Main.Duration)
            IsPlaying = false;
    }

    private bool HasRoom => _particles.Count < Math.Min(Main.MaxParticles, MostParticles);

    /// <summary>
    /// Adds up the cycles of a burst that fall into this step. The start counts and the end
    /// doesn't, so a burst on the border of two steps belongs to the later one.
    /// </summary>
    private float CountOf(in EffectBurst burst, float from, float to, float share)
    {
        // Start of the round in which the step ends: second 12 with a duration of 5 gives 10, and
        // a burst at 1 is due at 11.
        var round = Main.Loop && Main.Duration > 0 ? MathF.Floor(to / Main.Duration) * Main.Duration : 0;
        var count = 0f;
        var cycles = Math.Min(burst.CycleCount == 0 ? int.MaxValue : burst.CycleCount, MostParticles);
        for (var cycle = 0; cycle < cycles; cycle++)
        {
            var at = round + burst.Time + cycle * burst.RepeatInterval;
            // Times rise with each cycle, so nothing after this one can be due. Without a positive
            // interval only the first cycle counts; otherwise all would fire at once.
            if (at >= to || !(burst.RepeatInterval > 0) && cycle > 0)
                break;
            // Each due cycle rolls for itself whether it comes. Halves round to the even number,
            // 2.5 to 2.
            if (at >= Math.Max(from, round) && Chance() < burst.Probability)
                count += MathF.Round(burst.Count.Evaluate(share, Chance()));
        }
        return count;
    }

    private Particle Make(float share)
    {
        var (place, direction) = Shape.Enabled ? ParticleShape.Choose(Shape, Chance) : (Vector3.Zero, Vector3.UnitZ);
        // Stays with the particle for life, so that its curves keep to one choice. The order of
        // all rolls here matters: one more or less changes how every seeded effect looks.
        var chance = Chance();
        var speed = Main.StartSpeed.Evaluate(share, Chance()) * Main.StartSpeedMultiplier;
        var velocity = direction * speed;
        if (Main.SimulationSpace != EffectSpace.Local)
        {
            place = Vector3.Transform(place, _toWorld);
            // Turned and scaled with the node but not shifted, as a velocity has no place.
            velocity = Vector3.TransformNormal(velocity, _toWorld);
        }
        if (InheritVelocity is { Enabled: true, Mode: InheritVelocityMode.Initial })
            velocity += _velocity * InheritVelocity.Curve.Evaluate(0, chance) * InheritVelocity.CurveMultiplier;

        var size = Main.StartSize.Evaluate(share, chance) * Main.StartSizeMultiplier;
        var turn = Main.StartRotation.Evaluate(share, Chance()) * Main.StartRotationMultiplier;
        // Rolls lie below 1, so 0 never flips and 1 always does.
        if (Chance() < Main.FlipRotation)
            turn = -turn;
        return new Particle
        {
            Place = place,
            Velocity = velocity,
            Lifetime = Main.StartLifetime.Evaluate(share, Chance()) * Main.StartLifetimeMultiplier,
            Size = Main.StartSize3D
                ? new(
                    Main.StartSizeX.Evaluate(share, chance) * Main.StartSizeXMultiplier,
                    Main.StartSizeY.Evaluate(share, chance) * Main.StartSizeYMultiplier,
                    Main.StartSizeZ.Evaluate(share, chance) * Main.StartSizeZMultiplier
                )
                : new(size),
            Turn = Main.StartRotation3D
                ? new(
                    Main.StartRotationX.Evaluate(share, chance) * Main.StartRotationXMultiplier,
                    Main.StartRotationY.Evaluate(share, chance) * Main.StartRotationYMultiplier,
                    Main.StartRotationZ.Evaluate(share, chance) * Main.StartRotationZMultiplier
                )
                : new(0, 0, turn),
            Color = Main.StartColor.Evaluate(share, Chance()),
            Chance = chance,
        };
    }

    private void Move(ref Particle particle, float seconds)
    {
        var (share, chance) = (particle.Age / particle.Lifetime, particle.Chance);
        var pull = Main.GravityModifier.Evaluate(share, chance) * Main.GravityModifierMultiplier * Gravity;
        var force = new Vector3(0, -pull, 0);
        if (ForceOverLifetime.Enabled)
        {
            // A new roll in each step makes the push jitter; the particle's own chance keeps it
            // steady. The three axes share one roll.
            var own = ForceOverLifetime.Randomized ? Chance() : chance;
            var push = new Vector3(
                ForceOverLifetime.X.Evaluate(share, own) * ForceOverLifetime.XMultiplier,
                ForceOverLifetime.Y.Evaluate(share, own) * ForceOverLifetime.YMultiplier,
                ForceOverLifetime.Z.Evaluate(share, own) * ForceOverLifetime.ZMultiplier
            );
            force += ForceOverLifetime.Space == EffectSpace.Local ? Vector3.TransformNormal(push, _toWorld) : push;
        }
        // Forces are summed in world space and only then brought into the node's, so gravity pulls
        // down the world's y even when the node is tilted.
        if (Main.SimulationSpace == EffectSpace.Local)
            force = Vector3.TransformNormal(force, Matrix.Invert(_toWorld));

        // Velocity first, then place with the new velocity: from rest, 0.1 s of plain gravity
        // gives -0.981 and a fall of 0.0981.
        particle.Velocity += force * seconds;
        particle.Place += particle.Velocity * seconds;
        // Shifts the place but not the velocity, so the drift ends as soon as the node rests.
        if (InheritVelocity is { Enabled: true, Mode: InheritVelocityMode.Current })
            particle.Place +=
                _velocity * InheritVelocity.Curve.Evaluate(share, chance) * InheritVelocity.CurveMultiplier * seconds;
        particle.Turn += TurnOf(particle, share) * seconds;
    }

    /// <summary>
    /// Sums both rotation modules into a turn per second. Without separate axes only z turns.
    /// </summary>
    private Vector3 TurnOf(in Particle particle, float share)
    {
        var turn = Vector3.Zero;
        if (RotationOverLifetime is { Enabled: true } life)
            turn += new Vector3(
                life.SeparateAxes ? life.X.Evaluate(share, particle.Chance) * life.XMultiplier : 0,
                life.SeparateAxes ? life.Y.Evaluate(share, particle.Chance) * life.YMultiplier : 0,
                life.Z.Evaluate(share, particle.Chance) * life.ZMultiplier
            );
        if (RotationBySpeed is { Enabled: true } speed)
        {
            var at = particle.SpeedShare(speed.Range);
            turn += new Vector3(
                speed.SeparateAxes ? speed.X.Evaluate(at, particle.Chance) * speed.XMultiplier : 0,
                speed.SeparateAxes ? speed.Y.Evaluate(at, particle.Chance) * speed.YMultiplier : 0,
                speed.Z.Evaluate(at, particle.Chance) * speed.ZMultiplier
            );
        }
        return turn;
    }

    private void End()
    {
        if (Main.StopAction == StopAction.Disable)
            node.Active = false;
        else if (Main.StopAction == StopAction.Destroy)
            node.Destroy();
    }
}
