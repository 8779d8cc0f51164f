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

    private readonly RoomParts _parts;
    private readonly WorldCamera _camera;
    private readonly IRoomCamera _eye;
    private readonly RoomPointer _pointer;
    private readonly AimedPlace _place;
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
        IRoomCamera eye,
        RoomPointer pointer,
        AimedPlace place,
        CurtainRail curtains,
        TileReplacer tiles,
        PlacingMessages messages,
        Lazy<IRoomMiniGame> game,
        Lazy<IRoomUI> ui
    )
    {
        (_parts, _camera, _eye, _pointer, _place) = (parts, camera, eye, pointer, place);
        (_curtains, _tiles, _messages, _game, _ui) = (curtains, tiles, messages, game, ui);
    }

    private IRoomSpace Space => _parts.Grid.GetSpace();

    public IRoomObject? GetTarget() => _placer?.Target;

    public IRoomBlock? GetTargetBlock() => _placer?.TargetBlock;

    public IRoomBlock? GetHoveredBlock() => _blockUnderCursor;

    public bool IsFitting => _placer is null || Fits(_placer.Target, out _);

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

    public void BeginManipulationWithPrototype(
        IRoomObjectPrototype prototype,
        RoomDirection facing = RoomDirection.North
    )
    {
        var lives = prototype.GetLifeType() != RoomLifeType.None;
        var thing = prototype.CreateIRoomObject(VisualOf(lives), null, createVisuals: true);
        thing.SetDirection(thing.RootX, thing.RootZ, facing);
        Begin(thing, OriginOf(thing), Coming.FromShop);
        ShowFirst(_placer!);
    }

    public void BeginRestoreManipulation(IRoomObject target)
    {
        Unfold(target, VisualOf(target.GetLifeObject() is not null));
        Begin(target, OriginOf(target), Coming.FromStorage);
        ShowFirst(_placer!);
    }

    public void UpdateTargetLocation()
    {
        if (_placer is not { } placer)
            return;
        MoveTo(placer, _place.UnderFinger(placer.Target));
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
        MoveTo(placer, _place.Inside(thing));
    }

    public void FinishManipulation()
    {
        if (_placer is not { } placer)
        {
            _messages.NothingToPlace();
            return;
        }
        var thing = placer.Target;
        var fits = Fits(thing, out var reasons);
        PutOnGrid(thing);
        if (!fits)
            _messages.Refuse(thing, reasons, isNew: placer.From != Coming.FromRoom);
        if (fits || placer.From == Coming.FromRoom)
            Keep(placer, isBack: !fits);
        else
            PutAside(placer);
        End(save: true);
    }

    public void GiveBack()
    {
        if (_placer is not { } placer)
            return;
        Fits(placer.Target, out var reasons);
        _messages.Refuse(placer.Target, reasons, isNew: true);
        CancelManipulation(justRemove: false);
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

    public void BeginWallReplacement(IRoomObjectPrototype prototype) =>
        BeginReplacement(prototype, RoomBlockFlags.Wall);

    public void BeginFloorReplacement(IRoomObjectPrototype prototype) =>
        BeginReplacement(prototype, RoomBlockFlags.Floor);

    public IRoomObjectPrototype? GetTile() => _tiles.Tile;

    public bool AimTile() => _tiles.Aim(_camera.RayThrough(_pointer.Position));

    public void FinishWallReplacement() => FinishReplacement();

    public void FinishFloorReplacement() => FinishReplacement();

    public void CancelReplacement()
    {
        if (_tiles.Tile is null)
            return;
        _tiles.Drop();
        _ui.Value.UpdateLifeObjects();
    }

    public bool HasWindowForCurtain()
    {
        if (_curtains.FreeWindow() is not null)
            return true;
        _messages.NoWindow();
        return false;
    }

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

    private static bool Fits(IRoomObject thing, out RoomBlockFlags reasons) =>
        thing.CanSetLocation(thing.RootX, thing.RootY, thing.RootZ, out reasons);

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

    private void ShowFirst(Placement placer)
    {
        MoveTo(placer, _place.First(placer.Target));
        _eye.LookAt(placer.Target);
    }

    private void MoveTo(Placement placer, (int X, int Y, int Z) place)
    {
        placer.Target.SetLocation(place.X, place.Y, place.Z);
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

    private void BeginReplacement(IRoomObjectPrototype prototype, RoomBlockFlags surface)
    {
        _tiles.Begin(prototype, surface);
        _ui.Value.UpdateLifeObjects();
    }

    private void FinishReplacement()
    {
        _tiles.Finish();
        _ui.Value.UpdateLifeObjects();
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
