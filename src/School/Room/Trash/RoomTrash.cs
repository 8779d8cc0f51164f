using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>A piece of trash. It asks for the broom from the moment it lies there.</summary>
public sealed class RoomTrash : RoomLifeObject
{
    private readonly TrashBroomInteraction _sweeping;

    public RoomTrash(int id, TimeProvider clock, IRoomTrashSimulation simulation)
        : base(id, "trash", "trash", clock) => AddInteraction(_sweeping = new(this, simulation));

    /// <summary>None while the trash is not in the room.</summary>
    public IRoomBrooming? Brooming => Scene?.Brooming?.Value;

    public override RoomLifeType GetLifeType() => RoomLifeType.Trash;

    public override int GetSerializationVersion() => 1;

    /// <summary>Whichever piece the child taps, the broom comes. Only one of them asks for it.</summary>
    public override void Interact() => _sweeping.Interact();

    public override void AttachRoomObject(
        RoomSceneServices? sceneContext,
        IRoomObject roomObject,
        bool isManuallPlacing
    )
    {
        base.AttachRoomObject(sceneContext, roomObject, isManuallPlacing);
        Brooming?.LockNotification(GetUniqueID());
    }
}

/// <summary>Sends the broom.</summary>
public sealed class TrashBroomInteraction(RoomTrash trash, IRoomTrashSimulation simulation) : IRoomLifeInteraction
{
    public IRoomObjectLife GetTarget() => trash;

    public bool IsReady() =>
        trash.GetAwayTime() > simulation.GetTrashInterval()
        && (
            trash.Brooming is null
            || !trash.Brooming.IsBrooming() && trash.Brooming.GetNotificationLock() == trash.GetUniqueID()
        );

    public bool CanInteract() => IsReady();

    public void SetInteraction() { }

    public string GetSprite() => RoomResources.BroomSprite;

    public void Interact()
    {
        AmplitudeService.LogEvent("Сlean_Trash"); // the first letter is Russian: so the event is known
        trash.Brooming?.TryBrooming(trash.GetRoomObject());
        trash.TickUI();
    }
}
