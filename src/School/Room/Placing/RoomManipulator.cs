using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Takes things, moves and turns them, and puts them down where the rules allow. What may not stand there goes back to
/// where it was, or is put aside: nothing that belongs to the child is lost.
/// </summary>
public sealed class RoomManipulator : IRoomManipulator
{
    private const float Far = 1000;

    /// <summary>The floor that is seen, on which things stand.</summary>
    private const int Ground = 1;

    private readonly RoomParts _parts;
    private readonly WorldCamera _camera;
    private readonly RoomPointer _pointer;
    private readonly FirstPlace _firstPlace;
    private readonly CurtainRail _curtains;
    private readonly TileReplacer _tiles;
    private readonly PlacingMessages _messages;
    private readonly Lazy<IRoomMiniGame> _game;
    private readonly Lazy<IRoomUI> _ui;
    private IRoomBlock? _blockUnderCursor;
    private Placement? _placer;

    public RoomManipulator(
        RoomParts parts,
        WorldCamera camera,
        RoomPointer pointer,
        FirstPlace firstPlace,
        CurtainRail curtains,
        TileReplacer tiles,
        PlacingMessages messages,
        Lazy<IRoomMiniGame> game,
        Lazy<IRoomUI> ui
    )
    {
        (_parts, _camera, _pointer, _firstPlace) = (parts, camera, pointer, firstPlace);
        (_curtains, _tiles, _messages, _game, _ui) = (curtains, tiles, messages, game, ui);
    }

    private IRoomSpace Space => _parts.Grid.GetSpace();

    public IRoomObject? GetTarget() => _placer?.Target;

    public IRoomBlock? GetTargetBlock() => _placer?.TargetBlock;

    public IRoomBlock? GetHoveredBlock() => _blockUnderCursor;

    public bool IsPlacementInProgress() => _placer is not null;

    public bool IsWallReplacementInProgress() => _tiles.IsReplacing(RoomBlockFlags.Wall);

    public bool IsFloorReplacementInProgress() => _tiles.IsReplacing(RoomBlockFlags.Floor);

    public void UpdateHover() =>
        Space.RaycastVisual(_camera.RayThrough(_pointer.Position), Far, out _blockUnderCursor, RoomBlockFlags.All);

    /// <summary>Trash is swept, not carried about.</summary>
    public void SelectUnderCursor()
    {
        if (
            _blockUnderCursor is { } block
            && block.GetParentObject() is { } thing
            && !RoomUtility.Contains(block.Flags, RoomBlockFlags.Unselectable)
            && !thing.Is(RoomObjectSubCategory.HiddenTrash)
        )
            Select(thing, block);
    }

    public void Select(IRoomObject thing, IRoomBlock? block = null)
    {
        var curtain = thing.Is(RoomObjectSubCategory.RepairsWindow) ? _curtains.On(thing) : null;
        Begin(thing, block ?? OriginOf(thing), Coming.FromRoom);
        curtain?.RemoveFromGrid();
        _placer!.Curtain = curtain;
    }

    public void BeginManipulationWithPrototype(IRoomObjectPrototype prototype)
    {
        var lives = prototype.GetLifeType() != RoomLifeType.None;
        var thing = prototype.CreateIRoomObject(VisualOf(lives), null, createVisuals: true);
        Begin(thing, OriginOf(thing), Coming.FromShop);
        AlignPlacement();
    }

    public void BeginRestoreManipulation(IRoomObject target)
    {
        Unfold(target, VisualOf(target.GetLifeObject() is not null));
        Begin(target, OriginOf(target), Coming.FromStorage);
        AlignPlacement();
    }

    public void UpdateTargetLocation()
    {
        if (_placer is not { } placer)
            return;
        var (x, y, z) = Aim(placer.Target);
        MoveTo(placer, x, y, z);
    }

    public void TurnTarget(bool clockwise)
    {
        if (_placer is not { } placer)
            return;
        var thing = placer.Target;
        thing.TurnAround(thing.RootX, thing.RootZ, clockwise);
        thing.GetLocation(out var x, out var y, out var z, out var facing);
        if (thing.GetPrototype()!.TurnsAlongWalls() && facing is RoomDirection.South or RoomDirection.West)
            thing.SetDirection(x, z, facing == RoomDirection.South ? RoomDirection.North : RoomDirection.East);
        MoveTo(placer, x, y, z);
    }

    public void FinishManipulation()
    {
        if (_placer is not { } placer)
        {
            _messages.NothingToPlace();
            return;
        }
        var thing = placer.Target;
        var fits = thing.CanSetLocation(thing.RootX, thing.RootY, thing.RootZ, out var reasons);
        PutOnGrid(thing);
        if (!fits)
            _messages.Refuse(thing, reasons, isNew: placer.From != Coming.FromRoom);
        if (fits || placer.From == Coming.FromRoom)
            Keep(placer, isBack: !fits);
        else
            PutAside(placer);
        End(save: true);
    }

    public void CancelManipulation(bool justRemove)
    {
        if (_placer is not { } placer)
            return;
        if (placer.From != Coming.FromRoom)
            placer.Target.Kill(); // nobody has paid for it, or it waits on
        else if (justRemove)
            TakeOut(placer);
        else
        {
            PutOnGrid(placer.Target);
            Keep(placer, isBack: true);
        }
        End(save: justRemove);
    }

    public void BeginWallReplacement(IRoomObjectPrototype prototype) => _tiles.Begin(prototype, RoomBlockFlags.Wall);

    public void BeginFloorReplacement(IRoomObjectPrototype prototype) => _tiles.Begin(prototype, RoomBlockFlags.Floor);

    public void FinishWallReplacement() => FinishReplacement();

    public void FinishFloorReplacement() => FinishReplacement();

    public void NewCurtain(IRoomObjectPrototype prototype) =>
        HangNew(prototype.CreateIRoomObject(RoomObjectVisualType.Inanimate, null, createVisuals: true));

    public void RestoreCurtain(IRoomObject curtain)
    {
        Unfold(curtain, RoomObjectVisualType.AnimateIfAnimations);
        HangNew(curtain);
    }

    private static RoomObjectVisualType VisualOf(bool lives) =>
        lives ? RoomObjectVisualType.Animate : RoomObjectVisualType.AnimateIfAnimations;

    private static IRoomBlock OriginOf(IRoomObject thing)
    {
        var origin = RoomObjectPrototypeUtility.FindOrigin(thing);
        RoomUtility.HardAssert(origin is not null, "Failed to find root block!");
        return origin;
    }

    /// <summary>Gives cells and a visual to what was put aside without them.</summary>
    private static void Unfold(IRoomObject thing, RoomObjectVisualType visual)
    {
        thing.SetDirection(thing.RootX, thing.RootZ, RoomDirection.North);
        thing.SetLocation(0, 0, 0);
        ((RoomObject)thing).InitializeBlocks();
        thing.SetVisual(thing.GetPrototype()!.GetModel(), visual);
    }

    private void Begin(IRoomObject target, IRoomBlock block, Coming from)
    {
        target.GetLocation(out var x, out var y, out var z, out var facing);
        target.RemoveFromGrid();
        target.GetLifeObject()?.DetachFromRoomObject();
        _placer = new Placement(target, block, from, (x, y, z, facing));
        target.SetGrid(_parts.Grid);
        _ui.Value.UpdateLifeObjects();
    }

    /// <summary>A new thing appears where the child looks, if it may, else at the first free place.</summary>
    private void AlignPlacement()
    {
        var thing = _placer!.Target;
        var eye = new Ray(_camera.Place, _camera.Forward);
        if (RoomUtility.RayPlane(Vector3.Up, new(0, Ground, 0), eye.Position, eye.Direction, out var distance))
        {
            var seen = eye.Position + eye.Direction * distance;
            var aimed = _firstPlace.Clamp(thing, Cell(seen.X), Ground, Cell(seen.Z));
            if (thing.CanSetLocation(aimed.X, aimed.Y, aimed.Z, out _))
            {
                MoveTo(_placer, aimed.X, aimed.Y, aimed.Z);
                return;
            }
        }
        var (x, y, z) = _firstPlace.Find(thing, Ground) ?? (0, Ground, 0);
        MoveTo(_placer, x, y, z);
    }

    /// <summary>The cell whose foot is under the finger, as the thing was taken: on the ground, on a thing, or along a wall.</summary>
    private (int X, int Y, int Z) Aim(IRoomObject thing)
    {
        var ray = _camera.RayThrough(_pointer.Position + _pointer.Grip);
        if (thing.GetPrototype()!.Hangs())
            return AimAlongWall(thing, ray);
        if (
            thing.Flags.HasFlag(RoomObjectFlags.PlaceOnTop)
            && Space.RaycastObjects(ray, Far, out var top, RoomBlockFlags.Mountable)
        )
            return TopOf(top!);
        RoomUtility.RayPlane(Vector3.Up, new(0, Ground, 0), ray.Position, ray.Direction, out var distance);
        var hit = ray.Position + ray.Direction * distance;
        return (Cell(hit.X), Ground, Cell(hit.Z));
    }

    private static (int X, int Y, int Z) AimAlongWall(IRoomObject thing, Ray ray)
    {
        thing.GetLocation(out _, out _, out _, out var facing);
        var along = facing == RoomDirection.East ? Vector3.Right : Vector3.Backward;
        RoomUtility.RayPlane(along, Vector3.Zero, ray.Position, ray.Direction, out var distance);
        var hit = ray.Position + ray.Direction * distance;
        return facing == RoomDirection.East ? (0, Ground, Cell(hit.Z)) : (Cell(hit.X), Ground, 0);
    }

    private (int X, int Y, int Z) TopOf(IRoomBlock block)
    {
        var (x, y, z) = (block.X, block.Y, block.Z);
        for (var next = block; next is not null && !RoomUtility.Contains(next.Flags, RoomBlockFlags.Transparent); )
            next = Space.GetBlockAt(x, ++y, z);
        return (x, y, z);
    }

    private static int Cell(float place) => (int)RoomUtility.RoundNear(place, 1);

    private void MoveTo(Placement placer, int x, int y, int z)
    {
        (x, y, z) = _firstPlace.Clamp(placer.Target, x, y, z);
        placer.Target.SetLocation(x, y, z);
        AlignCurtain(placer);
    }

    private void AlignCurtain(Placement placer)
    {
        if (placer.Curtain is not { } curtain)
            return;
        if (!curtain.IsOnGrid())
        {
            curtain.SetGrid(_parts.Grid);
            curtain.AttachToGrid();
        }
        CurtainRail.Align(curtain, placer.Target);
    }

    private void PutOnGrid(IRoomObject thing)
    {
        thing.SetGrid(_parts.Grid);
        thing.AttachToGrid();
        thing.SetLocation(thing.RootX, thing.RootY, thing.RootZ);
    }

    /// <param name="isBack">To where the thing was taken.</param>
    private void Keep(Placement placer, bool isBack)
    {
        var thing = placer.Target;
        if (isBack)
        {
            var (x, y, z, facing) = placer.Start;
            thing.SetDirection(thing.RootX, thing.RootZ, facing);
            thing.SetLocation(x, y, z);
        }
        if (LifeOf(placer) is { } living)
            thing.SetLifeObject(living, isManualPlacing: true);
        if (placer.From != Coming.FromRoom)
            _parts.Storage.AddObject(thing);
        AlignCurtain(placer);
    }

    private void PutAside(Placement placer)
    {
        var thing = placer.Target;
        if (LifeOf(placer) is { } living)
            thing.SetLifeObject(living, isManualPlacing: true);
        if (!_parts.Storage.HasRemovedObject(thing))
            _parts.Storage.AddRemovedObject(thing);
        thing.Kill();
    }

    /// <summary>A bought thing begins to live only when it is kept.</summary>
    private IRoomObjectLife? LifeOf(Placement placer)
    {
        var type = placer.Target.GetPrototype()!.GetLifeType();
        return placer.Target.GetLifeObject()
            ?? (
                placer.From == Coming.FromShop && type != RoomLifeType.None ? _parts.Life.MakeAndInitialize(type) : null
            );
    }

    /// <summary>With all that stands on it: left in the room, that would hang in the air.</summary>
    private void TakeOut(Placement placer)
    {
        foreach (var thing in Stack(placer.Target).Concat(placer.Curtain is { } curtain ? [curtain] : []).ToArray())
            _parts.Storage.RemoveObject(thing);
        placer.Target.Kill();
        placer.Curtain?.Kill();
    }

    private static IEnumerable<IRoomObject> Stack(IRoomObject thing) =>
        thing.GetMounties().SelectMany(Stack).Prepend(thing);

    private void End(bool save)
    {
        _placer = null;
        _ui.Value.UpdateLifeObjects();
        if (save)
            _game.Value.Save();
    }

    private void FinishReplacement()
    {
        if (_tiles.Finish(_camera.RayThrough(_pointer.Position)))
            _game.Value.Save();
    }

    private void HangNew(IRoomObject curtain)
    {
        _parts.Storage.AddObject(curtain);
        _ui.Value.UpdateLifeObjects();
        if (!_curtains.Hang(curtain))
        {
            if (!_parts.Storage.HasRemovedObject(curtain))
                _parts.Storage.AddRemovedObject(curtain);
            curtain.Kill();
            _messages.NoWindow();
        }
        _game.Value.Save();
    }

    private enum Coming
    {
        FromRoom,
        FromStorage,

        /// <summary>Not paid yet.</summary>
        FromShop,
    }

    private sealed record Placement(
        IRoomObject Target,
        IRoomBlock TargetBlock,
        Coming From,
        (int X, int Y, int Z, RoomDirection Facing) Start
    )
    {
        /// <summary>Goes with the window that it hangs on.</summary>
        public IRoomObject? Curtain { get; set; }
    }
}
