using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>What a thing needs of the room that it comes to: the world that shows it, and who helps it live.</summary>
public sealed record RoomSceneServices(
    Node World,
    Lazy<IRoomUI>? UI = null,
    Lazy<IRoomBrooming>? Brooming = null,
    Lazy<IRoomVFXPool>? VFX = null,
    Lazy<IRoomAudio>? Audio = null
);
