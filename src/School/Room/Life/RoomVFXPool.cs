/*
 * Lends out particle effects by name from copies that are made in advance, so that several of a
 * kind can run at once. GetVFX picks a copy that is idle, and the caller then starts it with Play,
 * which fits the emitter to the target's bounds and moves the copy's node there. Picking does not
 * reserve: until Play is called, the next GetVFX may return the same copy.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Effects around the room's things, by name, several copies of each.</summary>
public sealed class RoomVFXPool(RoomSceneServices scene) : IRoomVFXPool
{
    /// <summary>
    /// Copies for each name. A fifth effect at the same time takes the first copy away from where
    /// it was playing.
    /// </summary>
    private const int Capacity = 4;

    /// <summary>
    /// Filled together with the pool, so the nodes of all copies join the world at once and not at
    /// first use. An effect under a new name needs an entry here, else GetVFX returns null.
    /// </summary>
    private readonly Dictionary<string, IRoomVFX[]> _presetsMap = new()
    {
        ["VFX_Splash_Volume"] =
        [
            .. Enumerable.Range(0, Capacity).Select(_ => new RoomObjectBoundsParticleVFX(scene.World, Foam)),
        ],
    };

    /// <summary>When all copies play, the first one begins anew.</summary>
    public IRoomVFX? GetVFX(string name) =>
        _presetsMap.TryGetValue(name, out var copies)
            ? Array.Find(copies, copy => !copy.IsPlaying()) ?? copies[0]
            : null;

    /// <summary>Bubbles rise from all over the thing, and burst.</summary>
    private static ParticleSystem Foam(Node node) =>
        new(node)
        {
            UseAutoRandomSeed = true,
            Main =
            {
                Duration = 2.6f,
                SimulationSpeed = 1,
                SimulationSpace = EffectSpace.World,
                MaxParticles = 200,
                StartLifetime = Between(0.5f, 1),
                StartLifetimeMultiplier = 1,
                StartSpeed = Between(0.3f, 1),
                StartSpeedMultiplier = 1,
                StartSize = Between(0.2f, 0.6f),
                StartSizeMultiplier = 1,
                StopAction = StopAction.Disable,
                StartColor = new()
                {
                    Mode = GradientColours.TwoColors,
                    ColorMin = new(1, 1, 1, 0.95f),
                    ColorMax = new(0.72f, 0.89f, 1, 0.95f),
                },
            },
            Emission =
            {
                Enabled = true,
                RateOverTime = 90,
                RateOverTimeMultiplier = 1,
            },
            Shape =
            {
                Enabled = true,
                ShapeType = ShapeType.Box,
                Rotation = new(-90, 0, 0), // boxes send off along z
            },
            SizeOverLifetime =
            {
                Enabled = true,
                SizeMultiplier = 1,
                Size = new()
                {
                    Mode = CurveMode.Curve,
                    CurveMultiplier = 1,
                    CurveMax = new()
                    {
                        Keys =
                        [
                            new() { Value = 0.2f, OutTangent = 3 },
                            new() { Time = 0.4f, Value = 1 },
                            new() { Time = 0.85f, Value = 1.1f },
                            new() { Time = 1 },
                        ],
                    },
                },
            },
            Look = { Material = new Material(Shader.Find("Room/Spark")!) },
        };

    /// <summary>
    /// The two ends of a range. Foam's lifetimes end at 1 and its rate is 90, so about 90 bubbles
    /// exist at once at most, well below its limit of 200.
    /// </summary>
    private static EffectMinMaxCurve Between(float low, float high) =>
        new()
        {
            Mode = CurveMode.TwoConstants,
            ConstantMin = low,
            ConstantMax = high,
        };
}

/// <summary>Fills the space that a thing takes up.</summary>
public sealed class RoomObjectBoundsParticleVFX : IRoomVFX
{
    private readonly Node _node;
    private readonly ParticleSystem _system;

    public RoomObjectBoundsParticleVFX(Node world, Func<Node, ParticleSystem> make)
    {
        // The node must exist first, because the system is built around it. It stays inactive
        // until Play.
        _node = world.Add(new Node("VFX") { Active = false });
        _system = make(_node);
        _node.Effects.Add(_system);
    }

    public bool IsPlaying() => _system.IsPlaying;

    /// <summary>
    /// Only the target counts: the other three arguments are not used, and without a target nothing
    /// starts.
    /// </summary>
    public void Play(Vector3 at, IRoomObject? target, IRoomBlock? targetBlock, Node? attachment)
    {
        if (target is null)
            return;
        // Twice the half size is the full size, and 1 more leaves half a unit on each side. Y and
        // Z change places because Foam turns its box by -90 degrees about X: half sizes (1, 2,
        // 0.5) give a scale of (3, 2, 5).
        RoomObjectPrototypeUtility.GetBounds(target, out var centre, out var half);
        // the emitter lies on its back
        _system.Shape.Scale = new(half.X * 2 + 1, half.Z * 2 + 1, half.Y * 2 + 1);
        // Read once at the start, so the emitter does not follow a thing that moves later.
        _node.LocalPosition = centre;
        _node.Active = true;
        _system.Play();
    }
}
