/*
 * Names the choices that the particle modules and the look of a system store as single bytes. The
 * members carry no explicit numbers, so they count up from 0 in the order written: a new one
 * belongs at the end, since one put in between would shift those after it.
 */
namespace Zorvishek.Engine.World;

// Their numbers stand in stored models.

public enum EffectSpace : byte
{
    Local,
    World,
    Custom,
}

public enum ScalingMode : byte
{
    Hierarchy,
    Local,
    Shape,
}

public enum EmitterVelocityMode : byte
{
    Transform,
    RigidBody,
    Custom,
}

public enum StopAction : byte
{
    None,
    Disable,
    Destroy,
    Callback,
}

public enum RingBufferMode : byte
{
    Disabled,
    PauseUntilReplaced,
    LoopUntilReplaced,
}

public enum CullingMode : byte
{
    Automatic,
    PauseAndCatchUp,
    Pause,
    AlwaysSimulate,
}

public enum InheritVelocityMode : byte
{
    Initial,
    Current,
}

public enum ShapeMultiMode : byte
{
    Random,
    Loop,
    PingPong,
    BurstSpread,
}

/// <summary>
/// ParticleShape.Choose gives the mesh, renderer and sprite kinds one starting point, the origin
/// facing z.
/// </summary>
public enum ShapeType : byte
{
    Sphere,
    SphereShell,
    Hemisphere,
    HemisphereShell,
    Cone,
    Box,
    Mesh,
    ConeShell,
    ConeVolume,
    ConeVolumeShell,
    Circle,
    CircleEdge,
    SingleSidedEdge,
    MeshRenderer,
    SkinnedMeshRenderer,
    BoxShell,
    BoxEdge,
    Donut,
    Rectangle,
    Sprite,
    SpriteRenderer,
}

public enum MeshShapeType : byte
{
    Vertex,
    Edge,
    Triangle,
}

public enum ParticleAlignment : byte
{
    View,
    World,
    Local,
    Facing,
    Velocity,
}

public enum ParticleRenderMode : byte
{
    Billboard,
    Stretched,
    HorizontalBillboard,
    VerticalBillboard,
    Mesh,
    None,
}

/// <summary>
/// ParticleMesh sorts Distance and Depth alike, by how far a particle lies along the camera's view.
/// </summary>
public enum ParticleSortMode : byte
{
    None,
    Distance,
    OldestInFront,
    YoungestInFront,
    Depth,
    DistanceReversed,
    DepthReversed,
}
