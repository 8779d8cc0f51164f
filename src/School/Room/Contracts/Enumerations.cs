using Zorvishek.Records;

namespace Zorvishek.School.Room;

/// <summary>Where a thing's front points. The numbers stand in saved rooms.</summary>
public enum RoomDirection
{
    /// <summary>+z</summary>
    North = 0,

    /// <summary>+x</summary>
    East = 1,
    South = 2,
    West = 3,
}

/// <summary>Where a whole thing may be put.</summary>
[Flags, StoredAs("MiniGames.Room.RoomObjectFlags")]
public enum RoomObjectFlags
{
    None = 0,
    PlaceOnTop = 1,
    PlaceOnFloor = 2,
}

/// <summary>What one cell of a thing offers to others, and what it needs.</summary>
[Flags, StoredAs("MiniGames.Room.RoomBlockFlags")]
public enum RoomBlockFlags
{
    None = 0,

    /// <summary>Others may stand on it.</summary>
    Mountable = 1,
    RequiresGround = 2,

    /// <summary>Others may be in the same cell.</summary>
    Transparent = 4,
    RequiresNonTransparent = 8,
    Floor = 16,

    /// <summary>A finger on it does not pick the thing up.</summary>
    Unselectable = 32,

    /// <summary>Hangs on the wall behind it.</summary>
    RequiresWall = 64,
    Wall = 128,

    /// <summary>The cloud with the thing's need stands over it.</summary>
    CloudOrigin = 256,
    All = 0x0FFFFFFF,
}

/// <summary>The sections of the shop.</summary>
public enum RoomObjectMainCategory
{
    Invalid = 0,
    Repeairs = 1000,
    Furniture = 2000,
    Paintings = 3000,
    Games = 4000,
    Flowers = 5000,
    Lamps = 6000,
    Pets = 7000,
    Feed = 8000,
    Various = 9000,
    Hidden = 10000,
}

/// <summary>The tabs within the shop's sections; some also decide how a thing behaves.</summary>
public enum RoomObjectSubCategory
{
    Invalid = 0,
    Repairs = 1000,
    RepairsFloor = 1001,
    RepairsWall = 1002,
    RepairsDoor = 1003,
    RepairsWindow = 1004,
    RepairsRoomSpace = 1005,
    Furniture = 2000,
    FurnitureBed = 2001,
    FurnitureTable = 2002,
    FurnitureStool = 2003,
    FurnitureCupboard = 2004,
    FurnitureStorage = 2005,
    FurnitureChair = 2006,
    FurnitureSofa = 2007,
    FurnitureWardrobe = 2008,
    Paintings = 3000,
    Picture = 3001,
    Poster = 3002,
    Games = 4000,
    GameToyBox = 4001,
    GameRockingChair = 4002,
    GameBall = 4003,
    GameFriends = 4004,
    Flowers = 5000,
    FlowerInPot = 5001,
    FlowerInVase = 5002,
    FlowerPalm = 5003,
    Lamps = 6000,
    LampWall = 6001,
    LampTable = 6002,
    LampFloor = 6003,
    Pets = 7000,
    PetDog = 7001,
    PetCat = 7002,
    PetCarrot = 7003,
    PetFish = 7004,
    Feed = 8000,
    FeedFish = 8001,
    FeedCat = 8002,
    FeedDog = 8003,
    FeedParrot = 8004,
    Various = 9000,
    VariousTV = 9001,
    VariousMirror = 9002,
    VariousCarpet = 9003,
    VariousClock = 9004,
    VariousFruits = 9005,
    VariousCurtain = 9006,
    Hidden = 10000,
    HiddenTrash = 10001,
}

/// <summary>How a thing lives. The numbers stand in saved rooms.</summary>
public enum RoomLifeType
{
    None = 0,
    Cat = 1,
    Dog = 2,
    Flower = 3,
    Messable = 4,
    Bird = 5,
    Fish = 6,
    Ball = 7,
    Trash = 8,
    Broom = 9,
}

/// <summary>The side on which a room grows.</summary>
public enum RoomExpandDirection
{
    None = 0,
    Width = 1,
    Length = 2,
}
