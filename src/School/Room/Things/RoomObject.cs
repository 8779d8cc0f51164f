using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// A thing that stands in the room or is put aside for it. Its blocks hold cells of the room and move with its root, and
/// all that stands on it comes along.
/// </summary>
public sealed class RoomObject(RoomSceneServices? scene = null) : ContentData, IRoomObject
{
    private readonly RoomSpace _internalSpace = new();
    private readonly List<RoomObject> _mounties = [];
    private IRoomObjectPrototype? _prototype;
    private IRoomObjectLife? _lifeObject;
    private IRoomGrid? _grid;
    private RoomObject? _mount;
    private Node? _visualTransform;
    private RoomObjectRenderer? _renderer;
    private bool _isAttachedToGrid;

    public RoomObjectFlags Flags { get; private set; }
    public RoomDirection Direction { get; set; }
    public int RootX { get; private set; }
    public int RootY { get; private set; }
    public int RootZ { get; private set; }

    public void Initialize(IRoomObjectPrototype? prototype)
    {
        _prototype = prototype;
        if (prototype is null)
            return;
        Name = prototype.Name;
        Flags = prototype.GetFlags();
    }

    /// <summary>The thing must still stand at its root 0, 0, 0, facing north.</summary>
    public void InitializeBlocks()
    {
        foreach (var block in _prototype?.GetBlocks() ?? [])
        {
            block.GetTransform(out var x, out var y, out var z);
            AddBlock(new RoomBlock(block.GetFlags(), x, y, z));
        }
    }

    public IRoomObjectPrototype? GetPrototype() => _prototype;

    public IRoomObjectLife? GetLifeObject() => _lifeObject;

    public void SetLifeObject(IRoomObjectLife? lifeObject, bool isManualPlacing)
    {
        _lifeObject?.DetachFromRoomObject();
        _lifeObject = lifeObject;
        if (_visualTransform is not null)
            lifeObject?.AttachRoomObject(scene, this, isManualPlacing);
    }

    public IRoomSpace GetInternalSpace() => _internalSpace;

    public void AddBlock(IRoomBlock block)
    {
        _internalSpace.AddBlock(block);
        block.SetParentObject(this);
    }

    public void RemoveBlock(IRoomBlock block)
    {
        _internalSpace.RemoveBlock(block);
        block.SetParentObject(null);
    }

    public IRoomGrid? GetGrid() => _grid;

    public void SetGrid(IRoomGrid? grid)
    {
        _grid = grid;
        foreach (var block in _internalSpace.GetAllBlocks())
            block.SetGrid(grid);
        foreach (var mounty in _mounties)
            mounty.SetGrid(grid);
    }

    public bool IsOnGrid() => _isAttachedToGrid;

    public void AttachToGrid()
    {
        RoomUtility.HardAssert(_grid is not null, "Set grid first!");
        RoomUtility.HardAssert(!_isAttachedToGrid, "Object is already attached to the grid!");
        _isAttachedToGrid = true;
        foreach (var block in _internalSpace.GetAllBlocks())
            _grid.AddBlock(block);
        foreach (var mounty in _mounties)
            mounty.AttachToGrid();
    }

    public void RemoveFromGrid()
    {
        JustRemoveFromGrid();
        Demount();
    }

    public void JustRemoveFromGrid()
    {
        _isAttachedToGrid = false;
        foreach (var block in _internalSpace.GetAllBlocks())
            _grid?.RemoveBlock(block);
        foreach (var mounty in _mounties)
            mounty.JustRemoveFromGrid();
    }

    public IRoomObject? GetMount() => _mount;

    public IReadOnlyList<IRoomObject> GetMounties() => _mounties;

    public int GetMountiesCount() => _mounties.Count;

    public IRoomObject GetMounty(int index) => _mounties[index];

    public void SetMount(RoomObject? mount)
    {
        RoomUtility.HardAssert(mount is not null, "Object cannot be mounted on the null!");
        Demount();
        _mount = mount;
        mount._mounties.Add(this);
    }

    public void Demount()
    {
        _mount?._mounties.Remove(this);
        _mount = null;
    }

    public void Remount()
    {
        if (_grid is null)
            return;
        Demount();
        var below = _grid.GetSpace().FindBlockAt_Single(RootX, RootY - 1, RootZ, RoomBlockFlags.Mountable);
        if (below?.GetParentObject() is RoomObject owner && owner != this)
            SetMount(owner);
    }

    public void GetLocation(out int x, out int y, out int z, out RoomDirection facing) =>
        (x, y, z, facing) = (RootX, RootY, RootZ, Direction);

    public bool CanSetLocation(int x, int y, int z, out RoomBlockFlags failFlags)
    {
        var (dx, dy, dz) = (x - RootX, y - RootY, z - RootZ);
        return CanMove(cell => (cell.X + dx, cell.Y + dy, cell.Z + dz), out failFlags);
    }

    public void SetLocation(int x, int y, int z)
    {
        MoveBy(x - RootX, y - RootY, z - RootZ);
        Remount();
        UpdateTransformsRecursive();
    }

    public bool CanTurnAround(int pivotX, int pivotZ, bool clockwise, out RoomBlockFlags failFlags) =>
        CanMove(cell => Turned(cell, pivotX, pivotZ, clockwise ? 1 : -1), out failFlags);

    public void TurnAround(int pivotX, int pivotZ, bool clockwise)
    {
        var quarter = clockwise ? 1 : -1;
        (RootX, RootY, RootZ) = Turned((RootX, RootY, RootZ), pivotX, pivotZ, quarter);
        Place(cell => Turned(cell, pivotX, pivotZ, quarter));
        foreach (var mounty in _mounties)
            mounty.TurnAround(pivotX, pivotZ, clockwise);
        Direction = (RoomDirection)(((int)Direction + quarter + 4) % 4);
        UpdateTransformsRecursive();
    }

    public bool CanSetDirection(int pivotX, int pivotZ, RoomDirection faceDirection, out RoomBlockFlags failFlags)
    {
        // each thing of a stack turns to the facing by as many quarters as itself lacks
        var quarters = faceDirection - Direction;
        if (!CanMoveAlone(cell => Turned(cell, pivotX, pivotZ, quarters), out failFlags))
            return false;
        foreach (var mounty in _mounties)
        {
            if (!mounty.CanSetDirection(pivotX, pivotZ, faceDirection, out failFlags))
                return false;
        }
        return true;
    }

    public void SetDirection(int pivotX, int pivotZ, RoomDirection faceDirection)
    {
        var quarters = faceDirection - Direction;
        for (var i = Math.Abs(quarters); i > 0; i--)
            TurnAround(pivotX, pivotZ, clockwise: quarters > 0);
    }

    public Node? GetTransform() => _visualTransform;

    public RoomObjectRenderer? GetRenderer() => _renderer;

    public void SetVisual(IPortableModel? model, RoomObjectVisualType visualType)
    {
        if (_visualTransform is null && scene is not null)
        {
            _visualTransform = scene.World.Add(new Node(Name ?? "Room Object"));
            UpdateThisTransform();
        }
        _renderer?.Free();
        _renderer = null;
        if (_visualTransform is null || model is null || visualType == RoomObjectVisualType.None)
            return;
        (model as PortableModel)?.BuildResources();
        _renderer = new RoomObjectRenderer();
        _renderer.Make(visualType, model, _visualTransform);
    }

    public bool RaycastVisual(Ray ray, float distance, out float outDistance, out Vector3 outNormal)
    {
        (outDistance, outNormal) = (0, Vector3.Zero);
        return _renderer?.Raycast(ray, distance, out outDistance, out outNormal) == true;
    }

    public void PlayAnimation(string name) => _renderer?.PlayAnimation(name);

    public void PlayAnimationWithTag(string tag) => _renderer?.PlayAnimationWithTag(tag);

    public void UpdateThisTransform()
    {
        if (_visualTransform is null)
            return;
        _visualTransform.LocalRotation = Quaternion.CreateFromAxisAngle(
            Vector3.Up,
            MathHelper.PiOver2 * (int)Direction
        );
        _visualTransform.LocalPosition = new Vector3(RootX, RootY, RootZ);
        _renderer?.Update();
    }

    public void UpdateTransformsRecursive()
    {
        UpdateThisTransform();
        foreach (var mounty in _mounties)
            mounty.UpdateTransformsRecursive();
    }

    public void Kill()
    {
        Demount();
        if (_grid is not null)
        {
            JustRemoveFromGrid();
            _grid = null;
        }
        while (_mounties.Count > 0)
            _mounties[0].Kill();
        _internalSpace.DisposeAllBlocks();
        JustDestroy();
    }

    public void JustDestroy()
    {
        _renderer?.Free();
        _renderer = null;
        _visualTransform?.Destroy();
        _visualTransform = null;
    }

    public void Free() => _prototype?.Free();

    /// <summary>Clockwise for positive quarters.</summary>
    private static (int X, int Y, int Z) Turned((int X, int Y, int Z) cell, int pivotX, int pivotZ, int quarters)
    {
        for (var i = Math.Abs(quarters); i > 0; i--)
            RoomUtility.Rotate(ref cell.X, ref cell.Z, pivotX, pivotZ, clockwise: quarters > 0);
        return cell;
    }

    private bool CanMove(Func<(int X, int Y, int Z), (int X, int Y, int Z)> to, out RoomBlockFlags failFlags)
    {
        if (!CanMoveAlone(to, out failFlags))
            return false;
        foreach (var mounty in _mounties)
        {
            if (!mounty.CanMove(to, out failFlags))
                return false;
        }
        return true;
    }

    private bool CanMoveAlone(Func<(int X, int Y, int Z), (int X, int Y, int Z)> to, out RoomBlockFlags failFlags)
    {
        foreach (var block in _internalSpace.GetAllBlocks())
        {
            var (x, y, z) = to((block.X, block.Y, block.Z));
            if (!block.CanSetLocation(x, y, z, out failFlags))
                return false;
        }
        failFlags = RoomBlockFlags.None;
        return true;
    }

    private void MoveBy(int dx, int dy, int dz)
    {
        (RootX, RootY, RootZ) = (RootX + dx, RootY + dy, RootZ + dz);
        Place(cell => (cell.X + dx, cell.Y + dy, cell.Z + dz));
        foreach (var mounty in _mounties)
            mounty.MoveBy(dx, dy, dz);
    }

    private void Place(Func<(int X, int Y, int Z), (int X, int Y, int Z)> to)
    {
        foreach (var block in _internalSpace.GetAllBlocks())
        {
            var (x, y, z) = to((block.X, block.Y, block.Z));
            block.SetLocation(x, y, z);
        }
    }
}
