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
    /// <summary>Ends what is being placed.</summary>
    /// <returns>What it was, in the genitive; none when the child's hands were free.</returns>
    public string? EndPlacement()
    {
        if (Manipulator?.Value is not { } manipulator)
            return null;
        var placed =
            manipulator.IsPlacementInProgress() ? "предмета"
            : manipulator.IsFloorReplacementInProgress() ? "пола"
            : manipulator.IsWallReplacementInProgress() ? "стены"
            : null;
        if (placed is null)
            return null;
        Purchases?.Value.Drop();
        if (manipulator.IsPlacementInProgress())
            manipulator.CancelManipulation(justRemove: false);
        if (manipulator.IsFloorReplacementInProgress())
            manipulator.FinishFloorReplacement();
        if (manipulator.IsWallReplacementInProgress())
            manipulator.FinishWallReplacement();
        return placed;
    }

    public bool IsPlacing() =>
        Manipulator?.Value is { } manipulator
        && (
            manipulator.IsPlacementInProgress()
            || manipulator.IsFloorReplacementInProgress()
            || manipulator.IsWallReplacementInProgress()
        );
}
