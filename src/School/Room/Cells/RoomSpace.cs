using Microsoft.Xna.Framework;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Blocks in the order in which they came, and an index by cell: a furnished room holds two thousand, and the search
/// for a free place asks for thousands of cells.
/// </summary>
public sealed class RoomSpace : IRoomSpace
{
    private static readonly List<IRoomBlock> s_nothing = [];

    private readonly List<IRoomBlock> _blocks = [];
    private readonly Dictionary<IRoomBlock, long> _turns = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<(int X, int Y, int Z), List<IRoomBlock>> _cells = [];
    private long _nextTurn;

    public void AddBlock(IRoomBlock block)
    {
        if (!_turns.TryAdd(block, _nextTurn))
            throw new ArgumentException("The block is in this space already.");
        _nextTurn++;
        _blocks.Add(block);
        Enter(block);
        block.Moved += Move;
    }

    public void RemoveBlock(IRoomBlock block)
    {
        if (!_turns.ContainsKey(block))
            return;
        block.Moved -= Move;
        _blocks.Remove(block);
        Leave(block, (block.X, block.Y, block.Z));
        _turns.Remove(block);
    }

    public void DisposeAllBlocks()
    {
        foreach (var block in _blocks)
            block.Moved -= Move;
        _blocks.Clear();
        _turns.Clear();
        _cells.Clear();
    }

    public IRoomBlock? FindBlock(IRoomBlockComparer predicate) => First(_blocks, predicate);

    public IRoomBlock? FindBlockAt(int x, int y, int z, IRoomBlockComparer predicate) => First(At(x, y, z), predicate);

    public List<IRoomBlock> FindBlocks(IRoomBlockComparer predicate) => [.. _blocks.Where(b => predicate(b))];

    public void FindBlocks(IRoomBlock[] array, int offset, IRoomBlockComparer predicate) =>
        FindBlocks(predicate).CopyTo(array, offset);

    public void FindBlocksAt(IRoomBlock[] array, int offset, int x, int y, int z, IRoomBlockComparer predicate) =>
        FindBlocksAt(x, y, z, predicate).CopyTo(array, offset);

    public List<IRoomBlock> FindBlocksAt(int x, int y, int z, IRoomBlockComparer predicate) =>
        [.. At(x, y, z).Where(b => predicate(b))];

    public IRoomBlock? FindBlockAt_Exact(int x, int y, int z, RoomBlockFlags flag) =>
        First(At(x, y, z), b => RoomUtility.Contains(b.Flags, flag));

    public IRoomBlock? FindBlockAt_Single(int x, int y, int z, RoomBlockFlags mask) =>
        mask == RoomBlockFlags.None
            ? First(At(x, y, z), b => b.Flags == RoomBlockFlags.None)
            : FindBlockAt_Exact(x, y, z, mask);

    public IRoomBlock? FindBlockAt_Except(int x, int y, int z, RoomBlockFlags mask) =>
        First(At(x, y, z), b => !RoomUtility.Contains(b.Flags, mask));

    public IRoomBlock? GetBlockAt(int x, int y, int z) => At(x, y, z) is [var first, ..] ? first : null;

    public int GetBlocksAt(IRoomBlock[] array, int offset, int x, int y, int z)
    {
        var blocks = At(x, y, z);
        blocks.CopyTo(0, array, offset, Math.Min(blocks.Count, array.Length - offset));
        return blocks.Count;
    }

    public int GetBlocksAt(List<IRoomBlock> list, int x, int y, int z)
    {
        var blocks = At(x, y, z);
        list.AddRange(blocks);
        return blocks.Count;
    }

    public List<IRoomBlock> GetBlocksAt(int x, int y, int z) => [.. At(x, y, z)];

    public IReadOnlyList<IRoomBlock> GetAllBlocks() => _blocks;

    public int GetAllBlocksCount() => _blocks.Count;

    public bool RaycastObjects(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask) =>
        Raycast(ray, distance, out result, mask, withSurfaces: false, onVisual: false);

    public bool RaycastAll(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask) =>
        Raycast(ray, distance, out result, mask, withSurfaces: true, onVisual: false);

    public bool RaycastVisual(Ray ray, float distance, out IRoomBlock? result, RoomBlockFlags mask) =>
        Raycast(ray, distance, out result, mask, withSurfaces: false, onVisual: true);

    public bool RayPlane(Ray ray, out float distance) =>
        RoomUtility.RayPlane(Vector3.Up, Vector3.Zero, ray.Position, ray.Direction, out distance);

    /// <summary>What is higher wins over what is nearer, unless the nearer comes later in the order.</summary>
    private bool Raycast(
        Ray ray,
        float distance,
        out IRoomBlock? result,
        RoomBlockFlags mask,
        bool withSurfaces,
        bool onVisual
    )
    {
        result = null;
        var (bestLayer, best) = (-1, distance);
        foreach (var block in _blocks)
        {
            if (mask != RoomBlockFlags.All && !RoomUtility.Contains(block.Flags, mask))
                continue;
            if (!withSurfaces && RoomUtility.Contains(block.Flags, RoomBlockFlags.Floor | RoomBlockFlags.Wall))
                continue;
            if (!RoomUtility.RayAABB(ray, distance, block.GetWorldPosition(), RoomBlock.HalfUnit, out _, out var hit))
                continue;
            if (onVisual && block.GetParentObject() is { } owner && !owner.RaycastVisual(ray, distance, out hit, out _))
                continue;
            if (block.Y <= bestLayer && hit >= best)
                continue;
            (result, bestLayer, best) = (block, block.Y, hit);
        }
        return result is not null;
    }

    private static IRoomBlock? First(List<IRoomBlock> blocks, IRoomBlockComparer predicate)
    {
        foreach (var block in blocks)
        {
            if (predicate(block))
                return block;
        }
        return null;
    }

    private List<IRoomBlock> At(int x, int y, int z) => _cells.GetValueOrDefault((x, y, z), s_nothing);

    private void Move(IRoomBlock block, (int X, int Y, int Z) before)
    {
        Leave(block, before);
        Enter(block);
    }

    private void Enter(IRoomBlock block)
    {
        var cell = (block.X, block.Y, block.Z);
        if (!_cells.TryGetValue(cell, out var blocks))
            _cells[cell] = blocks = [];
        var place = blocks.Count;
        while (place > 0 && _turns[blocks[place - 1]] > _turns[block])
            place--;
        blocks.Insert(place, block);
    }

    private void Leave(IRoomBlock block, (int X, int Y, int Z) cell)
    {
        var blocks = _cells[cell];
        blocks.Remove(block);
        if (blocks.Count == 0)
            _cells.Remove(cell);
    }
}
