using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Keeps things inside the room, and finds a free place for a new one, where the child sees it and can take it.</summary>
public sealed class FirstPlace(IRoomStorage storage, WorldCamera camera)
{
    /// <summary>The floor that is seen, on which things stand.</summary>
    internal const int Ground = 1;

    /// <summary>From the top of the picture to the middle of the floor in it.</summary>
    private const float FloorInView = 0.65f;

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
    /// The free place nearest to the middle of what the child sees where nothing vanishes, neither the thing behind others
    /// nor another behind it. A hung thing turns to its wall.
    /// </summary>
    public (int X, int Y, int Z) Find(IRoomObject thing)
    {
        var view = new ThingsInView(storage.GetObjects());
        Spot? best = null;
        var least = (int.MaxValue, false, 0);
        foreach (var spot in Spots(thing).OrderBy(spot => spot.IsFar).ThenBy(spot => spot.FromMiddle))
        {
            thing.SetDirection(thing.RootX, thing.RootZ, spot.Facing);
            if (!thing.CanSetLocation(spot.X, Ground, spot.Z, out _))
                continue;
            var (worst, all) = view.Hidden(
                spot.Outline,
                (spot.X - thing.RootX, Ground - thing.RootY, spot.Z - thing.RootZ)
            );
            if ((worst, spot.IsFar, all).CompareTo(least) >= 0)
                continue;
            (best, least) = (spot, (worst, spot.IsFar, all));
            if (least == default)
                break;
        }
        if (best is null)
        {
            Logger.Log("Place was not found! Set (0,0)");
            return Clamp(thing, 0, Ground, 0);
        }
        thing.SetDirection(thing.RootX, thing.RootZ, best.Facing);
        Logger.Log($"SUCCESS FIND - ({best.X},{best.Z})");
        return (best.X, Ground, best.Z);
    }

    private List<Spot> Spots(IRoomObject thing)
    {
        storage.GetSize(out var width, out var length);
        if (!thing.GetPrototype()!.Hangs())
            return [.. Along(thing, width, length)];
        thing.SetDirection(thing.RootX, thing.RootZ, RoomDirection.North);
        List<Spot> spots = [.. Along(thing, width, 1)];
        thing.SetDirection(thing.RootX, thing.RootZ, RoomDirection.East);
        return [.. spots, .. Along(thing, 1, length)];
    }

    /// <summary>Where the thing comes to stand as it is turned now: nowhere does it reach out of the room.</summary>
    private IEnumerable<Spot> Along(IRoomObject thing, int width, int length)
    {
        thing.GetLocation(out var rootX, out var rootY, out var rootZ, out var facing);
        var box = thing.GetBox();
        var foot = ((box.Min + box.Max) / 2) with { Y = box.Min.Y };
        var outline = ThingsInView.OutlineOf(thing);
        var sight = camera.FreeSight();
        var middle = new Vector2(camera.Window.Center.X, camera.Window.Top + camera.Window.Height * FloorInView);
        return Enumerable
            .Range(0, width * length)
            .Select(cell => Clamp(thing, cell / length, Ground, cell % length))
            .Distinct()
            .Select(root =>
            {
                var way = new Vector3(root.X - rootX, root.Y - rootY, root.Z - rootZ);
                var seen = camera.ToScreen(new BoundingBox(box.Min + way, box.Max + way));
                var fromMiddle = Vector2.Distance(camera.ToScreen(foot + way), middle);
                return new Spot(root.X, root.Z, facing, outline, !sight.Contains(seen), fromMiddle);
            });
    }

    /// <param name="FromMiddle">In pixels, from the thing's foot to the middle of the floor that the child sees.</param>
    private sealed record Spot(
        int X,
        int Z,
        RoomDirection Facing,
        Dictionary<ThingsInView.Triangle, int> Outline,
        bool IsFar,
        float FromMiddle
    );
}
