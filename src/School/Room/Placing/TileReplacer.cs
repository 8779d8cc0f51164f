using Microsoft.Xna.Framework;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Lays another floor tile or piece of wall. The old one goes into the stock.</summary>
public sealed class TileReplacer(
    IRoomStorage storage,
    IRoomGrid grid,
    PlacingMessages messages,
    IChannelUI_Effects effects
)
{
    private const float Far = 1000;

    private IRoomObjectPrototype? _prototype;
    private RoomBlockFlags _surface;

    public bool IsReplacing(RoomBlockFlags surface) => _prototype is not null && _surface == surface;

    /// <param name="surface">Floor or wall.</param>
    public void Begin(IRoomObjectPrototype prototype, RoomBlockFlags surface)
    {
        (_prototype, _surface) = (prototype, surface);
        storage.TakeFloorOrWall(prototype, 1);
    }

    /// <summary>Takes the new tile away, for it is not paid.</summary>
    public void Drop() => _prototype = null;

    /// <summary>Beside every tile, the new one just goes back into the stock.</summary>
    /// <returns>False when the tile under the finger can't be replaced.</returns>
    public bool Finish(Ray ray)
    {
        var prototype = _prototype!;
        _prototype = null;
        var isHit = grid.GetSpace().RaycastAll(ray, Far, out var block, _surface);
        if (isHit && block!.GetParentObject() is { } tile)
        {
            if (!Replace(prototype, tile))
            {
                storage.StoreFloorOrWall(prototype, 1);
                messages.TileIsHeld(_surface);
                return false;
            }
            prototype = tile.GetPrototype()!;
        }
        storage.StoreFloorOrWall(prototype, 1);
        effects.Play(UI_Effects.General_13_7);
        return true;
    }

    private bool Replace(IRoomObjectPrototype prototype, IRoomObject tile)
    {
        storage.GetSize(out var width, out var length);
        if (tile.RootX > width || tile.RootZ > length)
            return false;

        var laid = prototype.CreateIRoomObject(RoomObjectVisualType.Inanimate, null, createVisuals: true);
        var standing = tile.GetMounties().ToArray();
        foreach (var thing in standing)
            thing.RemoveFromGrid();
        tile.GetLocation(out var x, out var y, out var z, out var facing);
        storage.RemoveObject(tile);
        tile.Kill();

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
        return true;
    }
}
