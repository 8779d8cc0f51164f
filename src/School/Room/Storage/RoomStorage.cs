using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>What stands in the room, what is put aside for it, and how large it is.</summary>
public sealed class RoomStorage(IRoomShadow? shadow = null) : IRoomStorage
{
    public const int ExpandSize = 12;
    public const int MaxWidthSize = 36;
    public const int MaxLengthSize = 36;
    public const int StartWidthSize = 24;
    public const int StartLengthSize = 24;

    /// <summary>A tile of the floor covers so many cells both ways.</summary>
    public const int FloorTileSize = 2;

    /// <summary>A piece of wall is so many cells long.</summary>
    public const int WallTileSize = 4;

    private readonly List<IRoomObject> _objects = [];
    private readonly List<IRoomObject> _removedObjects = [];
    private readonly List<FloorOrWall> _floorAndWalls = [];
    private int _width;
    private int _length;

    public int GetObjectsCount() => _objects.Count;

    public IReadOnlyList<IRoomObject> GetObjects() => _objects;

    public int GetRemovedObjectsCount() => _removedObjects.Count;

    public IReadOnlyList<IRoomObject> GetRemovedObjects() => _removedObjects;

    public IRoomObject GetRemovedObject(int index) => _removedObjects[index];

    public void AddObject(IRoomObject obj)
    {
        _removedObjects.Remove(obj);
        _objects.Add(obj);
        obj.GetLifeObject()?.SetInRoomFlag(true);
    }

    public void RemoveObject(IRoomObject obj)
    {
        _objects.Remove(obj);
        if (
            (RoomObjectSubCategory?)obj.GetPrototype()?.Subcategory
            is not (RoomObjectSubCategory.RepairsFloor or RoomObjectSubCategory.RepairsWall) // these are only counted
        )
            _removedObjects.Add(obj);
        obj.GetLifeObject()?.SetInRoomFlag(false);
    }

    public bool HasRemovedObject(IRoomObject obj) => _removedObjects.Contains(obj);

    public void AddRemovedObject(IRoomObject obj)
    {
        _removedObjects.Add(obj);
        _objects.Remove(obj);
    }

    public void GetFloorAndWallsTileSize(out int floorTileSize, out int wallTileSize) =>
        (floorTileSize, wallTileSize) = (FloorTileSize, WallTileSize);

    public void GetSize(out int width, out int length) => (width, length) = (_width, _length);

    public void GetMaxSize(out int width, out int length) => (width, length) = (MaxWidthSize, MaxLengthSize);

    public void GetStartSize(out int width, out int length) => (width, length) = (StartWidthSize, StartLengthSize);

    public int GetExpandSize() => ExpandSize;

    public void SetSize(int width, int length)
    {
        (_width, _length) = (Math.Min(width, MaxWidthSize), Math.Min(length, MaxLengthSize));
        shadow?.SetRegion(0, 0, _width, _length, 1);
        shadow?.RenderShadowTexture();
    }

    public void AddSize(int x, int y) => SetSize(_width + x, _length + y);

    public void Clear()
    {
        _objects.ForEach(obj => obj.Free());
        _objects.Clear();
        _removedObjects.ForEach(obj => obj.Free());
        _removedObjects.Clear();
        _floorAndWalls.ForEach(kit => kit.Prototype.Free());
        _floorAndWalls.Clear();
    }

    public void DeleteObjectFromEverywhere(IRoomObject obj)
    {
        _removedObjects.Remove(obj);
        _objects.Remove(obj);
    }

    public int GetFloorOrWallCount(IRoomObjectPrototype prototype) => Find(prototype)?.Count ?? 0;

    public bool HasFloorOrWall(IRoomObjectPrototype prototype) => GetFloorOrWallCount(prototype) > 0;

    public IRoomObjectPrototype[] GetFloorAndWallStoredPrototypes() =>
        [.. _floorAndWalls.Where(kit => kit.Count > 0).Select(kit => kit.Prototype)];

    public void StoreFloorOrWall(IRoomObjectPrototype? prototype, int count)
    {
        RoomUtility.HardAssert(prototype is not null, "Floor or wall doesn't have a prototype!");
        var kit = Find(prototype);
        if (kit is null)
            _floorAndWalls.Add(kit = new FloorOrWall(prototype));
        kit.Count += count;
    }

    public bool TakeFloorOrWall(IRoomObjectPrototype prototype, int count)
    {
        if (Find(prototype) is not { Count: > 0 } kit)
            return false;
        kit.Count = Math.Max(kit.Count - count, 0);
        return true;
    }

    private FloorOrWall? Find(IRoomObjectPrototype prototype) => _floorAndWalls.Find(kit => kit.Prototype == prototype);

    private sealed class FloorOrWall(IRoomObjectPrototype prototype)
    {
        public IRoomObjectPrototype Prototype { get; } = prototype;
        public int Count { get; set; }
    }
}
