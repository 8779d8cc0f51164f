using Microsoft.Xna.Framework;

namespace Zorvishek.School.Room;

/// <summary>Where the finger is, and how it holds the thing that it carries. In pixels of the window.</summary>
public sealed class RoomPointer
{
    public Vector2 Position { get; set; }

    /// <summary>From the finger to the foot of the thing: so that stays where it was taken.</summary>
    public Vector2 Grip { get; set; }
}
