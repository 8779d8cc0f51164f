namespace Zorvishek.School.Room;

/// <summary>What the open room consists of.</summary>
public sealed record RoomParts(
    IRoomStorage Storage,
    IRoomStore Store,
    IRoomGrid Grid,
    IRoomLife Life,
    IRoomTrashSimulation Trash,
    IRoomBrooming Brooming
);

/// <summary>What the child furnishes the room with. These know the room, hence they are made when first asked for.</summary>
public sealed record RoomTools(
    Lazy<IRoomUI>? UI = null,
    Lazy<IRoomManipulator>? Manipulator = null,
    Lazy<IRoomStoreUI>? StoreUI = null,
    Lazy<IRoomPurchases>? Purchases = null
)
{
    /// <summary>What the child has in its hand goes back to where it was. What is not paid yet goes to the shop.</summary>
    public void EndPlacement()
    {
        Purchases?.Value.Drop();
        Manipulator?.Value.CancelManipulation(justRemove: false);
        Manipulator?.Value.CancelReplacement();
    }

    public bool IsPlacing() =>
        Manipulator?.Value is { } manipulator
        && (
            manipulator.IsPlacementInProgress()
            || manipulator.IsFloorReplacementInProgress()
            || manipulator.IsWallReplacementInProgress()
        );
}
