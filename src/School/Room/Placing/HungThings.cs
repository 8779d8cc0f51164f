/*
 * Sorts kinds of things by subcategory, so that placing knows which ones to put against a wall and
 * which ones to turn along it.
 */
namespace Zorvishek.School.Room;

/// <summary>What hangs on walls.</summary>
public static class HungThings
{
    /// <summary>
    /// One television hangs by its name, as its subcategory alone does not count here.
    /// </summary>
    public static bool Hangs(this IRoomObjectPrototype kind) =>
        (RoomObjectSubCategory)kind.Subcategory
            is RoomObjectSubCategory.RepairsDoor
                or RoomObjectSubCategory.RepairsWindow
                or RoomObjectSubCategory.Picture
                or RoomObjectSubCategory.Poster
                or RoomObjectSubCategory.FlowerInPot
                or RoomObjectSubCategory.LampWall
                or RoomObjectSubCategory.VariousClock
                or RoomObjectSubCategory.VariousCurtain
        || kind.Name == "tv2";

    /// <summary>Faces away from a wall only. Televisions on legs belong here, too.</summary>
    public static bool TurnsAlongWalls(this IRoomObjectPrototype kind) =>
        kind.Hangs() || kind.Subcategory == (int)RoomObjectSubCategory.VariousTV;

    /// <summary>
    /// A missing thing or prototype yields null, which equals no subcategory, so the answer is
    /// false.
    /// </summary>
    public static bool Is(this IRoomObject? thing, RoomObjectSubCategory subcategory) =>
        thing?.GetPrototype()?.Subcategory == (int)subcategory;
}
