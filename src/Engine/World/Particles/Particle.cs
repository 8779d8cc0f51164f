using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

internal struct Particle
{
    public Vector3 Place;
    public Vector3 Velocity;
    public Vector3 Size;

    /// <summary>Radians about each axis.</summary>
    public Vector3 Turn;
    public Vector4 Color;
    public float Age;
    public float Lifetime;

    /// <summary>From 0 to 1 for its whole life: where it lies between two curves.</summary>
    public float Chance;

    /// <summary>How fast it is between the slowest and the fastest of a range.</summary>
    public readonly float SpeedShare(Vector2 range) =>
        range.Y > range.X ? Math.Clamp((Velocity.Length() - range.X) / (range.Y - range.X), 0, 1) : 0;
}
