using Xunit;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>What stands in the room and what is put aside for it.</summary>
public sealed class StorageTests
{
    private readonly RoomStorage _storage = new();

    [Fact]
    public void WhatIsTakenOutWaitsYetTilesAreGone()
    {
        var life = Stub.Of<IRoomObjectLife>();
        var inRoom = new List<bool>();
        Stub.Set(life, ("SetInRoomFlag", (Action<bool>)inRoom.Add));
        var chair = TestKinds.Kind("chair").CreateIRoomObject(RoomObjectVisualType.None, life, createVisuals: false);
        var tile = TestKinds.Kind("floor");
        tile.SubCategory = (int)RoomObjectSubCategory.RepairsFloor;
        var laid = tile.CreateIRoomObject(RoomObjectVisualType.None, null, createVisuals: false);

        foreach (var thing in (IRoomObject[])[chair, laid])
        {
            _storage.AddObject(thing);
            _storage.RemoveObject(thing);
        }
        Assert.Equal([chair], _storage.GetRemovedObjects());
        _storage.AddObject(chair);
        _storage.AddRemovedObject(chair); // of a placement that failed: it keeps its time in the room

        Assert.Empty(_storage.GetObjects());
        Assert.Equal([true, false, true], inRoom);
    }

    [Fact]
    public void TilesAreCountedByTheirKind()
    {
        var (floor, other) = (TestKinds.Kind("floor"), TestKinds.Kind("floor"));
        _storage.StoreFloorOrWall(floor, 1);
        Assert.False(_storage.HasFloorOrWall(other));
        Assert.True(_storage.TakeFloorOrWall(floor, 2));
        Assert.False(_storage.TakeFloorOrWall(floor, 1));
        Assert.Empty(_storage.GetFloorAndWallStoredPrototypes());
        Assert.Throws<InvalidOperationException>(() => _storage.StoreFloorOrWall(null, 1));
    }

    [Fact]
    public void ARoomGrowsUpToItsLimit()
    {
        _storage.SetSize(24, 12);
        _storage.AddSize(24, 0);
        _storage.GetSize(out var width, out var length);
        Assert.Equal((36, 12), (width, length));
    }
}
