using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Makes the room from its record, and the record from the room.</summary>
public sealed class RoomRecorder(
    IRoomStorage storage,
    IRoomStore store,
    IRoomGrid grid,
    IRoomLife life,
    IRoomTrashSimulation trash,
    IRoomCamera camera
)
{
    public void CreateGame(RoomSave save)
    {
        storage.SetSize(save.Width, save.Length);
        foreach (var saved in save.Objects ?? [])
        {
            var thing = LoadRoomObject(saved, createVisuals: true);
            thing.SetGrid(grid);
            thing.AttachToGrid();
            thing.SetLocation(saved.X, saved.Y, saved.Z);
            thing.SetDirection(saved.X, saved.Z, (RoomDirection)saved.Direction);
            storage.AddObject(thing);
        }
        foreach (var thing in storage.GetObjects())
            thing.Remount(); // a toy may be older than the table that it stands on
        foreach (var saved in save.RemovedObjects ?? [])
            storage.AddRemovedObject(LoadRoomObject(saved, createVisuals: false));
        foreach (var kit in save.FloorAndWallsOverrides ?? [])
            storage.StoreFloorOrWall(store.FindPrototype(kit.PrototypeName), kit.Count);
        store.SetBoughtPrototypesNames(save.BoughtObjects, save.BoughtObjectsCount);
        trash.Load();
        camera.SetPosition(save.CameraX, save.CameraY);
    }

    public RoomSave Record()
    {
        storage.GetSize(out var width, out var length);
        camera.GetPosition(out var x, out var y);
        var things = storage.GetObjects().Select(SaveRoomObject).ToArray();
        var removed = storage.GetRemovedObjects().Select(SaveRoomObject).ToArray();
        var bought = Enumerable.Range(0, store.GetBoughtObjectsCount()).Select(store.GetBoughtObjectName).ToArray();
        var kits = storage
            .GetFloorAndWallStoredPrototypes()
            .Select(kind => new RoomSave.FloorOrWallOverride
            {
                PrototypeName = kind.Name,
                Count = storage.GetFloorOrWallCount(kind),
            })
            .ToArray();
        return new RoomSave
        {
            Width = width,
            Length = length,
            CameraX = x,
            CameraY = y,
            FloorType = RoomSave.DefaultFloor,
            WallType = RoomSave.DefaultWall,
            ObjectsCount = things.Length,
            Objects = things,
            RemovedObjectsCount = removed.Length,
            RemovedObjects = removed,
            BoughtObjectsCount = bought.Length,
            BoughtObjects = bought,
            FloorAndWallOverridesCount = kits.Length,
            FloorAndWallsOverrides = kits,
        };
    }

    private static RoomSave.SavedObject SaveRoomObject(IRoomObject thing)
    {
        var prototype = thing.GetPrototype();
        RoomUtility.HardAssert(prototype is not null, "Room Object's Prototype is null!");
        thing.GetLocation(out var x, out var y, out var z, out var facing);
        return new RoomSave.SavedObject
        {
            Name = prototype.Name,
            Direction = (sbyte)facing,
            X = x,
            Y = y,
            Z = z,
            LifeObjectID = thing.GetLifeObject()?.GetUniqueID() ?? 0,
        };
    }

    private IRoomObject LoadRoomObject(RoomSave.SavedObject saved, bool createVisuals)
    {
        var prototype = Find(saved.Name);
        var living = saved.LifeObjectID == 0 ? null : life.Get(saved.LifeObjectID);
        // the program may have been killed after its file was written and before the room's, or the other way
        if (living is null && saved.LifeObjectID != 0)
            living = life.MakeAndInitialize(prototype.GetLifeType());
        return prototype.CreateIRoomObject(
            createVisuals ? RoomObjectVisualType.AnimateIfAnimations : RoomObjectVisualType.None,
            living,
            createVisuals
        );
    }

    private IRoomObjectPrototype Find(string? name) =>
        store.FindPrototype(name) ?? throw new InvalidDataException("Failed to find prototype " + name);
}
