namespace Zorvishek.Engine.World;

/// <summary>The numbers of a node that a clip can move. Models keep these names.</summary>
public enum NodeNumber
{
    PositionX,
    PositionY,
    PositionZ,
    RotationX,
    RotationY,
    RotationZ,
    RotationW,
    ScaleX,
    ScaleY,
    ScaleZ,
}
