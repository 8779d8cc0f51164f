using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Keeps things inside the room, and finds a free place for a new one.</summary>
public sealed class FirstPlace(IRoomGrid grid, IRoomStorage storage)
{
    /// <summary>The nearest root with which all of the thing's own cells are in the room.</summary>
    public (int X, int Y, int Z) Clamp(IRoomObject target, int x, int y, int z)
    {
        storage.GetSize(out var width, out var length);
        var (moveX, moveZ) = (0, 0);
        foreach (var block in target.GetInternalSpace().GetAllBlocks())
        {
            moveX = Farther(moveX, Missing(block.X + x - target.RootX, width));
            moveZ = Farther(moveZ, Missing(block.Z + z - target.RootZ, length));
        }
        return (x + moveX, Math.Max(y, 1), z + moveZ);

        static int Missing(int cell, int size) =>
            cell > size - 1 ? size - 1 - cell
            : cell < 0 ? -cell
            : 0;
        static int Farther(int one, int other) => Math.Abs(other) > Math.Abs(one) ? other : one;
    }

    /// <summary>
    /// Hung things look along one wall, then along the other, and keep facing away from that. All others look out from
    /// the corner, in growing angles.
    /// </summary>
    public (int X, int Y, int Z)? Find(IRoomObject target, int y)
    {
        storage.GetSize(out var width, out var length);
        var found = target.GetPrototype()!.Hangs()
            ? AlongWalls(target, y, width, length)
            : FromCorner(width, length)
                .Select(c => Free(target, c.X, y, c.Z))
                .FirstOrDefault(place => place is not null);
        Logger.Log(found is { } place ? $"SUCCESS FIND - ({place.X},{place.Z})" : "Place was not found! Set (0,0)");
        return found;
    }

    private (int X, int Y, int Z)? AlongWalls(IRoomObject target, int y, int width, int length)
    {
        for (var x = 0; x < width; x++)
        {
            if (Free(target, x, y, 0) is { } place)
                return place;
        }
        target.TurnAround(target.RootX, target.RootZ, clockwise: true);
        for (var z = 0; z < length; z++)
        {
            if (Free(target, 0, y, z) is { } place)
                return place;
        }
        return null;
    }

    private static IEnumerable<(int X, int Z)> FromCorner(int width, int length)
    {
        var most = Math.Max(width, length);
        for (var i = 0; i < most; i++)
        {
            for (var x = 0; x < Math.Min(i, width); x++)
                yield return (x, Math.Min(i, length));
            if (i == most - 1)
                yield break;
            for (var z = 0; z < Math.Min(i, length); z++)
                yield return (Math.Min(i, width), z);
        }
    }

    /// <summary>Asked for the place where the thing comes to stand, not for one that reaches out of the room.</summary>
    private (int X, int Y, int Z)? Free(IRoomObject target, int x, int y, int z)
    {
        if (grid.GetSpace().GetBlockAt(x, y, z) is not null)
            return null;
        var place = Clamp(target, x, y, z);
        return target.CanSetLocation(place.X, place.Y, place.Z, out _) ? place : null;
    }
}
