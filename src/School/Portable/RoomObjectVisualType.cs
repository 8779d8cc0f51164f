namespace Zorvishek.School.Portable;

/// <summary>How a thing of the room is drawn.</summary>
public enum RoomObjectVisualType
{
    None = 0,

    /// <summary>Together with all others that stand still.</summary>
    Inanimate = 1,

    /// <summary>As a tree of nodes, which clips can move.</summary>
    Animate = 2,

    /// <summary>As a tree if its model has clips.</summary>
    AnimateIfAnimations = 3,
}
