using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Finds the cell that is meant for a thing: under the finger that holds it, or at first where the child sees it.</summary>
public sealed class AimedPlace(IRoomGrid grid, WorldCamera camera, RoomPointer pointer, FirstPlace firstPlace)
{
    private const float Far = 1000;

    /// <summary>Pixels. A finger on the corner does not turn a thing to and fro.</summary>
    private const float Slack = 16;

    /// <summary>Where the walls meet.</summary>
    private static readonly Vector3 s_corner = new(-0.5f, FirstPlace.Ground, -0.5f);

    /// <summary>Turns a hung thing to its wall.</summary>
    public (int X, int Y, int Z) First(IRoomObject thing) => firstPlace.Find(thing);

    /// <summary>
    /// The cell whose foot is under the finger, as the thing was taken: on the ground, on a thing, or along a wall. A hung
    /// thing turns to that wall.
    /// </summary>
    public (int X, int Y, int Z) UnderFinger(IRoomObject thing)
    {
        var ray = camera.RayThrough(pointer.Position + pointer.Grip);
        var (x, y, z) =
            thing.GetPrototype()!.Hangs() ? AlongWall(thing, ray)
            : thing.Flags.HasFlag(RoomObjectFlags.PlaceOnTop)
            && grid.GetSpace().RaycastObjects(ray, Far, out var top, RoomBlockFlags.Mountable)
                ? TopOf(top!)
            : OnGround(ray);
        return firstPlace.Clamp(thing, x, y, z);
    }

    /// <summary>The nearest one to where the thing is that has it all in the room.</summary>
    public (int X, int Y, int Z) Inside(IRoomObject thing) =>
        firstPlace.Clamp(thing, thing.RootX, thing.RootY, thing.RootZ);

    private (int X, int Y, int Z) AlongWall(IRoomObject thing, Ray ray)
    {
        thing.GetLocation(out var rootX, out _, out var rootZ, out var facing);
        var beyondCorner = pointer.Position.X - camera.ToScreen(s_corner).X;
        if (Math.Abs(beyondCorner) > Slack)
            facing = beyondCorner > 0 ? RoomDirection.East : RoomDirection.North;
        thing.SetDirection(rootX, rootZ, facing);

        var isEast = facing == RoomDirection.East;
        var hit = Hit(ray, isEast ? Vector3.Right : Vector3.Backward, Vector3.Zero);
        return isEast ? (0, FirstPlace.Ground, Cell(hit.Z)) : (Cell(hit.X), FirstPlace.Ground, 0);
    }

    private (int X, int Y, int Z) TopOf(IRoomBlock block)
    {
        var (x, y, z) = (block.X, block.Y, block.Z);
        for (var next = block; next is not null && !RoomUtility.Contains(next.Flags, RoomBlockFlags.Transparent); )
            next = grid.GetSpace().GetBlockAt(x, ++y, z);
        return (x, y, z);
    }

    private static (int X, int Y, int Z) OnGround(Ray ray)
    {
        var hit = Hit(ray, Vector3.Up, new(0, FirstPlace.Ground, 0));
        return (Cell(hit.X), FirstPlace.Ground, Cell(hit.Z));
    }

    private static Vector3 Hit(Ray ray, Vector3 normal, Vector3 plane)
    {
        RoomUtility.RayPlane(normal, plane, ray.Position, ray.Direction, out var distance);
        return ray.Position + ray.Direction * distance;
    }

    private static int Cell(float place) => (int)RoomUtility.RoundNear(place, 1);
}
