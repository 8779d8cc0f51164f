using Microsoft.Xna.Framework;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>One cell that a thing takes up, and the rules for where it may be.</summary>
public sealed class RoomBlock(RoomBlockFlags flags, int x, int y, int z) : IRoomBlock
{
    public static readonly Vector3 HalfUnit = new(0.5f);

    private IRoomGrid? _grid;
    private IRoomObject? _parentObject;

    public event Action<IRoomBlock, (int X, int Y, int Z)>? Moved;

    public int X { get; private set; } = x;
    public int Y { get; private set; } = y;
    public int Z { get; private set; } = z;
    public RoomBlockFlags Flags { get; set; } = flags;

    public Vector3 GetWorldPosition() => new(X, Y + 0.5f, Z);

    public Vector3 GetWorldBounds() => HalfUnit;

    public IRoomObject? GetParentObject() => _parentObject;

    public void SetParentObject(IRoomObject? obj) => _parentObject = obj;

    public void SetGrid(IRoomGrid? grid) => _grid = grid;

    public IRoomGrid? GetGrid() => _grid;

    public bool CanSetLocation(int x, int y, int z, out RoomBlockFlags failFlags)
    {
        RoomUtility.HardAssert(_grid is not null, "Set grid first!");
        RoomUtility.HardAssert(_parentObject is not null, "Set object first!");
        var space = _grid.GetSpace();
        var owner = _parentObject;
        var failed = RoomBlockFlags.None;
        var isAllowed = true;

        if (Has(RoomBlockFlags.RequiresGround))
        {
            var ground = space.FindBlockAt_Single(x, y - 1, z, RoomBlockFlags.Mountable);
            Demand(ground is not null || owner.GetMount() is not null, RoomBlockFlags.RequiresGround);
        }

        if (Has(RoomBlockFlags.Transparent))
        {
            var loner = space.FindBlockAt_Exact(x, y, z, RoomBlockFlags.RequiresNonTransparent);
            Demand(loner is null, RoomBlockFlags.None);
        }
        else
        {
            var solid = space.FindBlockAt_Except(x, y, z, RoomBlockFlags.Transparent);
            Demand(solid is null, RoomBlockFlags.Transparent);
        }

        if (Has(RoomBlockFlags.RequiresNonTransparent))
        {
            var transparent = space.FindBlockAt_Exact(x, y, z, RoomBlockFlags.Transparent);
            Demand(
                transparent is null || transparent.GetParentObject() == owner,
                RoomBlockFlags.RequiresNonTransparent
            );
        }

        if (Has(RoomBlockFlags.RequiresWall))
        {
            owner.GetLocation(out _, out _, out _, out var facing);
            var (dx, dz) = (0, -1);
            RoomUtility.Rotate(ref dx, ref dz, 0, 0, RoomDirection.North, facing);
            var wall = space.FindBlockAt_Exact(x - dx, y, z + dz, RoomBlockFlags.Wall);
            Demand(wall is not null, RoomBlockFlags.RequiresWall);
        }

        failFlags = failed;
        return isAllowed;

        void Demand(bool isMet, RoomBlockFlags flag)
        {
            if (isMet)
                return;
            isAllowed = false;
            failed |= flag;
        }
    }

    public void SetLocation(int x, int y, int z)
    {
        var before = (X, Y, Z);
        (X, Y, Z) = (x, y, z);
        Moved?.Invoke(this, before);
    }

    public void GetLocation(out int x, out int y, out int z) => (x, y, z) = (X, Y, Z);

    public void Kill()
    {
        _grid?.RemoveBlock(this);
        _grid = null;
        _parentObject?.RemoveBlock(this);
    }

    private bool Has(RoomBlockFlags flag) => RoomUtility.Contains(Flags, flag);
}
