namespace Zorvishek.School.Room;

/// <summary>What stands in the room, what is put aside for it, and how large it is.</summary>
public interface IRoomStorage
{
    int GetObjectsCount();
    IReadOnlyList<IRoomObject> GetObjects();

    /// <summary>Things of the child's that do not stand in the room.</summary>
    int GetRemovedObjectsCount();
    IReadOnlyList<IRoomObject> GetRemovedObjects();
    IRoomObject GetRemovedObject(int index);
    void AddObject(IRoomObject obj);
    void RemoveObject(IRoomObject obj);
    bool HasRemovedObject(IRoomObject obj);
    void AddRemovedObject(IRoomObject obj);
    void GetFloorAndWallsTileSize(out int floorTileSize, out int wallTileSize);
    void GetSize(out int width, out int length);
    void GetMaxSize(out int width, out int length);
    void GetStartSize(out int width, out int length);
    int GetExpandSize();
    void SetSize(int width, int length);
    void AddSize(int x, int y);
    void Clear();
    void DeleteObjectFromEverywhere(IRoomObject obj);

    /// <summary>Tiles of this floor or wall that are not laid.</summary>
    int GetFloorOrWallCount(IRoomObjectPrototype prototype);
    bool HasFloorOrWall(IRoomObjectPrototype prototype);
    IRoomObjectPrototype[] GetFloorAndWallStoredPrototypes();
    void StoreFloorOrWall(IRoomObjectPrototype? prototype, int count);
    bool TakeFloorOrWall(IRoomObjectPrototype prototype, int count);
}

/// <summary>All kinds of things, and which of them the child owns.</summary>
public interface IRoomStore
{
    bool BuyPrototype(IRoomObjectPrototype prototype);
    void RemovePrototype(IRoomObjectPrototype prototype);
    bool CanBuyPrototype(IRoomObjectPrototype prototype);
    bool BuyFloorOrWall(IRoomObjectPrototype prototype);
    bool PrototypesLoaded { get; set; }
    IRoomObjectPrototype? FindPrototype(string? name);
    bool IsPrototypeBought(IRoomObjectPrototype prototype);
    IRoomObjectPrototype GetPrototype(int index);
    int GetPrototypesCount();
    IReadOnlyList<IRoomObjectPrototype> GetPrototypes();
    void BuyFeed(RoomLifeType lifeType, int feedType);
    int GetFeedCost(RoomLifeType lifeType, int feedType);
    bool CanBuyFeed(RoomLifeType lifeType, int feedType);
    int GetChildTickets();

    /// <summary>How many of it the child was given for its tickets: a thing, a tile, a portion of feed, more room.</summary>
    int Given(string thing);
    void Give(string thing);
    int GetBoughtObjectsCount();
    string GetBoughtObjectName(int index);
    void SetBoughtPrototypesNames(IReadOnlyList<string>? names, int count);
    Task LoadPrototypes(CancellationToken cancel = default);
    void Free();
}
