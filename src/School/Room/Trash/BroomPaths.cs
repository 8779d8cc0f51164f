using Microsoft.Xna.Framework;

namespace Zorvishek.School.Room;

/// <summary>
/// Finds the broom's way over the cells above the floor. On an empty floor it goes straight; where things stand it takes
/// the way right through them, and jumps over the taken cells while it moves.
/// </summary>
public sealed class BroomPaths
{
    private const int INVALID_TILE_ID = -1;

    private static readonly Point[] s_neighbours =
    [
        new(0, 1),
        new(1, 1),
        new(1, 0),
        new(1, -1),
        new(0, -1),
        new(-1, -1),
        new(-1, 0),
        new(-1, 1),
    ];

    private readonly IRoomSpace _space;
    private readonly int _width;
    private readonly int _height;
    private readonly BroomTile[] _tiles;
    private readonly List<int> _open = [];
    private readonly HashSet<int> _isOpen = [];
    private readonly HashSet<int> _closed = [];

    public BroomPaths(IRoomSpace space, int width, int height)
    {
        (_space, _width, _height) = (space, width, height);
        _tiles = new BroomTile[width * height];
    }

    /// <summary>Both ends included; none when one of them is outside.</summary>
    public List<Point>? Find(Point origin, Point destination) =>
        MakePath(origin, destination, allowTeleport: false) ?? MakePath(origin, destination, allowTeleport: true);

    /// <summary>A solid thing stands there. Trash is none: it is to be swept.</summary>
    public bool IsTaken(Point cell) =>
        _space.GetBlockAt(cell.X, 1, cell.Y) is { } block
        && (block.Flags & RoomBlockFlags.Transparent) == 0
        && block.GetParentObject()?.GetPrototype()?.Subcategory != (int)RoomObjectSubCategory.HiddenTrash;

    private List<Point>? MakePath(Point origin, Point destination, bool allowTeleport)
    {
        var (from, to) = (GetTile(origin), GetTile(destination));
        if (from == INVALID_TILE_ID || to == INVALID_TILE_ID)
            return null;

        _open.Clear();
        _isOpen.Clear();
        _closed.Clear();
        _tiles[from] = _tiles[to] = new(INVALID_TILE_ID, 0, 0);
        Open(from);
        while (_open.Count > 0)
        {
            var current = Nearest();
            if (current == to)
                return WayTo(to);
            _closed.Add(current);
            _open.Remove(current);
            _isOpen.Remove(current);

            foreach (var step in s_neighbours)
            {
                var cell = CellOf(current) + step;
                var next = GetTile(cell);
                if (next == INVALID_TILE_ID || _closed.Contains(next))
                    continue;
                if (!allowTeleport && IsTaken(cell))
                    return null;
                Reach(next, current, step.ToVector2().Length());
            }
        }
        return null;
    }

    private int GetTile(Point cell) =>
        cell.X >= 0 && cell.X < _width && cell.Y >= 0 && cell.Y < _height ? cell.X + cell.Y * _width : INVALID_TILE_ID;

    private Point CellOf(int tile) => new(tile % _width, tile / _width);

    /// <summary>Of several that are as near, the last that was opened.</summary>
    private int Nearest()
    {
        var best = _open[0];
        foreach (var tile in _open)
        {
            if (_tiles[tile].GCost + _tiles[tile].HCost <= _tiles[best].GCost + _tiles[best].HCost)
                best = tile;
        }
        return best;
    }

    private void Reach(int tile, int from, float step)
    {
        var cost = _tiles[from].GCost + step;
        if (!_isOpen.Contains(tile))
        {
            _tiles[tile] = new(from, cost, step);
            Open(tile);
        }
        else if (cost < _tiles[tile].GCost)
        {
            _tiles[tile] = _tiles[tile] with { Parent = from, GCost = cost };
        }
    }

    private void Open(int tile)
    {
        _open.Add(tile);
        _isOpen.Add(tile);
    }

    private List<Point> WayTo(int tile)
    {
        List<Point> way = [];
        for (; tile != INVALID_TILE_ID; tile = _tiles[tile].Parent)
            way.Add(CellOf(tile));
        way.Reverse();
        return way;
    }

    /// <param name="Parent">The tile from which it was reached.</param>
    /// <param name="GCost">The way up to here.</param>
    /// <param name="HCost">The last step alone.</param>
    private readonly record struct BroomTile(int Parent, float GCost, float HCost);
}
