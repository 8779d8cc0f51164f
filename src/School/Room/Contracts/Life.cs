using Zorvishek.School.Core;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Room;

/// <summary>One feed of a kind of pets, and how many portions the child has.</summary>
public interface IRoomFeed
{
    int GetFeedType();
    string GetAnimationName();
    int GetCost();

    /// <summary>The shop and the server's price list know the feed by it.</summary>
    string GetStoreIconName();
    string? GetStoreIcon();
    int GetCount();
    void SetCost(int newCost);
    void SetFeedType(int newFeedType);
    void Add();
    void Sub();
    void Set(int value);
}

/// <summary>What makes a thing live: its needs, and since when it has them.</summary>
public interface IRoomObjectLife
{
    int GetUniqueID();
    int GetSerializationVersion();
    int GetSerializationBaseVersion();
    void Serialize(BinaryWriter writer);
    void Deserialize(BinaryReader reader, int baseVersion, int version);
    void Initialize();
    void Terminate();

    /// <param name="isManuallPlacing">Somebody puts the thing down: one that was put aside has no needs at first.</param>
    void AttachRoomObject(RoomSceneServices? sceneContext, IRoomObject roomObject, bool isManuallPlacing);
    void DetachFromRoomObject();
    RoomLifeType GetLifeType();
    IRoomObject? GetRoomObject();
    bool ReadyToInteract();
    IRoomLifeInteraction? GetInteraction();
    void Interact();
    void SetName(string name);
    void ResetAwayTime();

    /// <summary>In seconds.</summary>
    float GetAwayTime();
    string GetName();
    bool IsInRoom();
    void SetInRoomFlag(bool flag);
}

/// <summary>One way to care for a living thing.</summary>
public interface IRoomLifeInteraction
{
    void Interact();

    /// <summary>The need is due.</summary>
    bool IsReady();

    /// <summary>A tap on the need's cloud helps now.</summary>
    bool CanInteract();

    /// <summary>The cloud is shown.</summary>
    void SetInteraction();
    IRoomObjectLife GetTarget();

    /// <summary>The cloud's picture, one of <c>assets/pictures</c>.</summary>
    string GetSprite();
}

/// <summary>Owns all that lives in the child's room, and the feed.</summary>
public interface IRoomLife
{
    void Init();
    void SetChild(IChild child);
    IRoomObjectLife Make(RoomLifeType type);
    IRoomObjectLife MakeAndInitialize(RoomLifeType type);
    IRoomObjectLife? Get(int uniqueID);
    IReadOnlyList<IRoomObjectLife> GetAllObjects();
    IRoomObjectLife GetObject(int at);
    int GetAllObjectsCount();
    void SaveLifeObject(IRoomObjectLife data);
    void Reload();
    void SaveAll();
    void DeleteLifeObject(IRoomObjectLife life);
    void Clear();
    void Detach();
    List<IRoomFeed> GetAvailableFeed(RoomLifeType lifeType);
    void AddFeed(RoomLifeType lifeType, int feedType);
    void TakeFeed(RoomLifeType lifeType, int feedType);
    int GetFeedCount(RoomLifeType lifeType, int feedType);
    int GetLifeTypesCount();
    int GetFeedTypeCount(RoomLifeType lifeType);
    IRoomFeed? GetFeed(RoomLifeType lifeType, int feedType);
    bool HasFeedLifeType(RoomLifeType lifeType);
}

/// <summary>How trash gathers while the child is away. It lives as long as the program: the desk asks it, too.</summary>
public interface IRoomTrashSimulation : ITrashReminder
{
    void Setup(IRoomStore store, IRoomStorage storage, IRoomGrid grid, IRoomLife life);
    void ShowTrash();
    void Save();
    void Load();
    void ResetTrashTime();
    void DeleteSave();
    void Free();
}

/// <summary>The broom that sweeps the trash away.</summary>
public interface IRoomBrooming
{
    /// <summary>The last piece is gone.</summary>
    event Action? Swept;

    /// <param name="target">None: the nearest trash that is left.</param>
    void TryBrooming(IRoomObject? target);
    bool IsBrooming();

    /// <summary>Only one piece of trash asks for the broom: the first that came, unless the child sees only others.</summary>
    void LockNotification(int id);
    int GetNotificationLock();
}
