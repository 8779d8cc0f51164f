using Microsoft.Xna.Framework;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Lays a floor tile or piece of wall from the stock. The old one takes its place there.</summary>
public sealed class TileReplacer(IRoomStorage storage, IRoomGrid grid, IChannelUI_Effects effects)
{
    private const float Far = 1000;

    private RoomBlockFlags _surface;
    private IRoomObject? _aimedAt;

    /// <summary>What the child has in its hand.</summary>
    public IRoomObjectPrototype? Tile { get; private set; }

    public bool IsReplacing(RoomBlockFlags surface) => Tile is not null && _surface == surface;

    /// <param name="surface">Floor or wall.</param>
    public void Begin(IRoomObjectPrototype prototype, RoomBlockFlags surface) =>
        (Tile, _surface, _aimedAt) = (prototype, surface, null);

    public void Drop() => Tile = null;

    /// <summary>Chooses what is to be replaced.</summary>
    /// <returns>False where nothing can be: the new tile stays in the hand.</returns>
    public bool Aim(Ray ray)
    {
        _aimedAt = grid.GetSpace().RaycastAll(ray, Far, out var block, _surface) ? block!.GetParentObject() : null;
        if (_aimedAt is not null && !IsInRoom(_aimedAt))
            _aimedAt = null;
        return _aimedAt is not null;
    }

    /// <summary>Lays the tile where it was aimed.</summary>
    public void Finish()
    {
        if (Tile is not { } prototype || _aimedAt is not { } old || !storage.TakeFloorOrWall(prototype, 1))
            return;
        Tile = null;
        Replace(old, prototype.CreateIRoomObject(RoomObjectVisualType.Inanimate, null, createVisuals: true));
        storage.StoreFloorOrWall(old.GetPrototype(), 1);
        effects.Play(UI_Effects.General_13_7);
    }

    /// <summary>Floor and walls reach farther than the room, unseen.</summary>
    private bool IsInRoom(IRoomObject tile)
    {
        storage.GetSize(out var width, out var length);
        return tile.RootX < width && tile.RootZ < length;
    }

    private void Replace(IRoomObject old, IRoomObject laid)
    {
        var standing = old.GetMounties().ToArray();
        foreach (var thing in standing)
            thing.RemoveFromGrid();
        old.GetLocation(out var x, out var y, out var z, out var facing);
        storage.RemoveObject(old);
        old.Kill();

        laid.SetLocation(x, y, z);
        laid.SetDirection(x, z, facing);
        laid.SetGrid(grid);
        laid.AttachToGrid();
        storage.AddObject(laid);
        foreach (var thing in standing)
        {
            thing.AttachToGrid();
            thing.SetLocation(thing.RootX, thing.RootY, thing.RootZ);
        }
    }
}
