namespace Zorvishek.School.Room;

/// <summary>What the child has put into its room, beside floor, walls and what came by itself.</summary>
public static class OwnedThings
{
    public static bool IsOwned(this RoomObjectSubCategory kind) =>
        kind
            is not (
                RoomObjectSubCategory.RepairsFloor
                or RoomObjectSubCategory.RepairsWall
                or RoomObjectSubCategory.Hidden
                or RoomObjectSubCategory.HiddenTrash
            );

    public static bool IsOwned(this IRoomObject thing) =>
        ((RoomObjectSubCategory)thing.GetPrototype()!.Subcategory).IsOwned();
}
