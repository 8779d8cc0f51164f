using Microsoft.Xna.Framework;

namespace Zorvishek.School.Room;

/// <summary>Picks blocks out of a space.</summary>
public delegate bool IRoomBlockComparer(IRoomBlock block);

/// <summary>One cell that a thing takes up.</summary>
public interface IRoomBlock
{
    int X { get; }
    int Y { get; }
    int Z { get; }
    RoomBlockFlags Flags { get; set; }

    /// <summary>The middle of the cell's box.</summary>
    Vector3 GetWorldPosition();

    /// <summary>From the middle of the box to its sides.</summary>
    Vector3 GetWorldBounds();
    IRoomObject? GetParentObject();
    void SetParentObject(IRoomObject? obj);
    void SetGrid(IRoomGrid? grid);
    IRoomGrid? GetGrid();

    /// <param name="failFlags">What stands against it. May be empty on a refusal: not every reason has a flag.</param>
    bool CanSetLocation(int x, int y, int z, out RoomBlockFlags failFlags);
    void SetLocation(int x, int y, int z);
    void GetLocation(out int x, out int y, out int z);
    void Kill();

    /// <summary>Carries the block and the cell that it left.</summary>
    event Action<IRoomBlock, (int X, int Y, int Z)>? Moved;
}

/// <summary>The cells of everything that stands in the room.</summary>
public interface IRoomGrid
{
    void AddBlock(IRoomBlock block);
    void RemoveBlock(IRoomBlock block);
    IRoomSpace GetSpace();
}

/// <summary>Blocks in the order in which they came. Of several that fit, every search takes the first.</summary>
public interface IRoomSpace
{
    void AddBlock(IRoomBlock block);
    void RemoveBlock(IRoomBlock block);
    void DisposeAllBlocks();
    IRoomBlock? FindBlock(IRoomBlockComparer predicate);
    IRoomBlock? FindBlockAt(int x, int y, int z, IRoomBlockComparer predicate);
    List<IRoomBlock> FindBlocks(IRoomBlockComparer predicate);
    void FindBlocks(IRoomBlock[] array, int offset, IRoomBlockComparer predicate);
    void FindBlocksAt(IRoomBlock[] array, int offset, int x, int y, int z, IRoomBlockComparer predicate);
    List<IRoomBlock> FindBlocksAt(int x, int y, int z, IRoomBlockComparer predicate);

    /// <summary>The first with one of these flags; none when none are asked for.</summary>
    IRoomBlock? FindBlockAt_Exact(int x, int y, int z, RoomBlockFlags flag);

    /// <summary>The first with one of these flags; asked for none, the first that has none.</summary>
    IRoomBlock? FindBlockAt_Single(int x, int y, int z, RoomBlockFlags mask);

    /// <summary>The first without any of these flags.</summary>
    IRoomBlock? FindBlockAt_Except(int x, int y, int z, RoomBlockFlags mask);
    IRoomBlock? GetBlockAt(int x, int y, int z);

    /// <summary>Fills the array as far as it goes and tells how many blocks are in the cell.</summary>
    int GetBlocksAt(IRoomBlock[] array, int offset, int x, int y, int z);
    int GetBlocksAt(List<IRoomBlock> list, int x, int y, int z);
    List<IRoomBlock> GetBlocksAt(int x, int y, int z);
    IReadOnlyList<IRoomBlock> GetAllBlocks();
    int GetAllBlocksCount();

    /// <summary>What the ray meets, floor and walls left out.</summary>
    bool RaycastObjects(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask);
    bool RaycastAll(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask);

    /// <summary>As <see cref="RaycastObjects"/>, yet the thing itself must be hit, not only its cells.</summary>
    bool RaycastVisual(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask);

    /// <summary>Where the ray meets the plane of the floor.</summary>
    bool RayPlane(Ray ray, out float distance);
}
