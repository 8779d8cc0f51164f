using Zorvishek.Records;

namespace Zorvishek.School.Room;

/// <summary>The room as its file "room" keeps it. Order and names of the members are part of the file.</summary>
[StoredAs("MiniGames.Room.Game.RoomSave")]
public struct RoomSave
{
    public const string DefaultFloor = "floor";
    public const string DefaultWall = "wall_09";

    public int Width;
    public int Length;
    public float CameraX;
    public float CameraY;
    public string? FloorType;
    public string? WallType;
    public int ObjectsCount;
    public SavedObject[]? Objects;

    /// <summary>What the child owns and has not put into the room.</summary>
    public int RemovedObjectsCount;
    public SavedObject[]? RemovedObjects;

    /// <summary>What the child was given for its tickets, each as often: things, tiles, feed and more room.</summary>
    public int BoughtObjectsCount;
    public string[]? BoughtObjects;

    /// <summary>Tiles of floors and walls that are not laid.</summary>
    public int FloorAndWallOverridesCount;
    public FloorOrWallOverride[]? FloorAndWallsOverrides;

    /// <summary>An empty room with the plainest floor and walls. They reach as far as a room can ever grow.</summary>
    public static RoomSave MakeDefaultSave()
    {
        List<SavedObject> objects = [];
        for (var x = 0; x < RoomStorage.MaxWidthSize; x += RoomStorage.FloorTileSize)
        {
            for (var z = 0; z < RoomStorage.MaxLengthSize; z += RoomStorage.FloorTileSize)
                Add(DefaultFloor, x, z);
        }
        for (var x = 0; x < RoomStorage.MaxWidthSize; x += RoomStorage.WallTileSize)
            Add(DefaultWall, x, -1);
        for (var z = 0; z < RoomStorage.MaxLengthSize; z += RoomStorage.WallTileSize)
            Add(DefaultWall, -1, z + RoomStorage.WallTileSize - 1, RoomDirection.East);
        Add("start_corner", -RoomStorage.WallTileSize, -1);

        return new RoomSave
        {
            Width = RoomStorage.ExpandSize,
            Length = RoomStorage.ExpandSize,
            CameraX = 12.5f,
            CameraY = 12.5f,
            FloorType = DefaultFloor,
            WallType = DefaultWall,
            ObjectsCount = objects.Count,
            Objects = [.. objects],
            FloorAndWallsOverrides = [],
        };

        void Add(string name, int x, int z, RoomDirection facing = RoomDirection.North) =>
            objects.Add(
                new SavedObject
                {
                    Name = name,
                    Direction = (sbyte)facing,
                    X = x,
                    Z = z,
                }
            );
    }

    /// <summary>A thing and the cell of its root.</summary>
    [StoredAs("MiniGames.Room.Game.RoomSave+SavedObject")]
    public struct SavedObject
    {
        public string? Name;

        /// <summary>A <see cref="RoomDirection"/>.</summary>
        public sbyte Direction;
        public int X;
        public int Y;
        public int Z;

        /// <summary>The file of what makes it live; 0 for what does not.</summary>
        public int LifeObjectID;
    }

    [StoredAs("MiniGames.Room.Game.RoomSave+FloorOrWallOverride")]
    public struct FloorOrWallOverride
    {
        public string? PrototypeName;
        public int Count;
    }
}
