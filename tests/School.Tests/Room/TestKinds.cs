using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>Kinds of things that only consist of cells.</summary>
internal static class TestKinds
{
    public static RoomObjectPrototype Kind(string name, params ReadOnlySpan<(RoomBlockFlags, int, int, int)> cells)
    {
        var kind = new RoomObjectPrototype { Name = name };
        foreach (var (flags, x, y, z) in cells)
            kind.AddBlock(
                new RoomObjectPrototype.Block
                {
                    Flags = flags,
                    X = x,
                    Y = y,
                    Z = z,
                }
            );
        return kind;
    }

    /// <summary>A thing with its cells, not yet in the room.</summary>
    public static RoomObject Make(this RoomObjectPrototype kind, IRoomGrid grid)
    {
        var thing = (RoomObject)kind.CreateIRoomObject(RoomObjectVisualType.None, null, createVisuals: true);
        thing.SetGrid(grid);
        return thing;
    }
}
