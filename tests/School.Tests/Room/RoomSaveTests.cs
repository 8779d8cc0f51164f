using System.Formats.Nrbf;
using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>The folder of a child's room, and the piece in which it travels.</summary>
public sealed class RoomSaveTests : IDisposable
{
    private static readonly RecordCodec _codec = new(new RecordClasses(typeof(RoomSave).Assembly));

    private readonly string _folder = Directory.CreateTempSubdirectory("room").FullName;
    private readonly RoomPaths _paths;

    public RoomSaveTests() => _paths = new RoomPaths(new DataFolder(_folder));

    public void Dispose() => TestFolder.Delete(_folder);

    /// <summary>Read by the platform's decoder, which has never heard of a room.</summary>
    [Fact]
    public void ANewRoomHasFloorAndWallsAsFarAsItCanGrow()
    {
        new RoomSaveFile(_codec, _paths).Write(3, RoomSave.MakeDefaultSave());

        using var file = File.OpenRead(Path.Combine(_folder, "Room", "3", "room"));
        var room = (ClassRecord)NrbfDecoder.Decode(file);
        Assert.Equal("MiniGames.Room.Game.RoomSave", room.TypeName.FullName);
        Assert.Equal(
            "Width Length CameraX CameraY FloorType WallType ObjectsCount Objects RemovedObjectsCount RemovedObjects "
                + "BoughtObjectsCount BoughtObjects FloorAndWallOverridesCount FloorAndWallsOverrides",
            string.Join(' ', room.MemberNames)
        );
        Assert.Equal(
            (12, 12.5f, 343),
            (room.GetInt32("Length"), room.GetSingle("CameraY"), room.GetInt32("ObjectsCount"))
        );
        var things = ((SZArrayRecord<SerializationRecord>)room.GetArrayRecord("Objects")!)
            .GetArray()
            .Cast<ClassRecord>()
            .Select(t =>
                (t.GetString("Name"), t.GetSByte("Direction"), t.GetInt32("X"), t.GetInt32("Y"), t.GetInt32("Z"))
            )
            .ToList();
        Assert.Equal(324, things.Count(t => t.Item1 == "floor"));
        Assert.Equal(("wall_09", (sbyte)1, -1, 0, 35), things[^2]);
        Assert.Equal(("start_corner", (sbyte)0, -4, 0, -1), things[^1]);
    }

    [Fact]
    public void ARoomThatContradictsItselfIsRefused()
    {
        var file = new RoomSaveFile(_codec, _paths);
        Assert.Null(file.Read(3));
        foreach (
            var wrong in (Func<RoomSave, RoomSave>[])
                [
                    room => room with { ObjectsCount = 344 },
                    room => room with { RemovedObjectsCount = -1 },
                    room => room with { Width = -12 },
                    room => room with { Objects = [new() { Name = "bed_1", Direction = 4 }], ObjectsCount = 1 },
                ]
        )
        {
            file.Write(3, wrong(RoomSave.MakeDefaultSave()));
            Assert.Throws<InvalidDataException>(() => file.Read(3));
        }
        _paths.Write(3, "room", _codec.WritePlain(new RoomSave.SavedObject()));
        Assert.Throws<InvalidDataException>(() => file.Read(3));
    }

    /// <summary>Else the child would be given all of it once more.</summary>
    [Fact]
    public void WhatWasCountedBesideTheRoomIsTakenOverOnce()
    {
        var file = new RoomSaveFile(_codec, _paths);
        file.Write(3, RoomSave.MakeDefaultSave() with { BoughtObjects = ["bed_1"], BoughtObjectsCount = 1 });
        var counts = new MemoryStream();
        var writer = new BinaryWriter(counts);
        writer.Write(2);
        writer.Write("bed_1");
        writer.Write(1);
        writer.Write("floor_3");
        writer.Write(2);
        _paths.Write(3, "bought", counts.ToArray()[..^1]); // damaged
        Assert.Equal(["bed_1"], file.Read(3)!.Value.BoughtObjects!);
        _paths.Write(3, "bought", counts.ToArray());
        var room = file.Read(3)!.Value;
        Assert.Equal(["bed_1", "floor_3", "floor_3"], room.BoughtObjects!);

        file.Write(3, room);
        Assert.Equal(["room"], Directory.GetFiles(_paths.GetSaveDirectory(3)).Select(Path.GetFileName));
        Assert.Equal(3, file.Read(3)!.Value.BoughtObjectsCount);
    }

    [Fact]
    public void AFolderTravelsInOnePiece()
    {
        _paths.Write(3, "room", [1, 2, 3]);
        _paths.Write(3, "feed", []);
        File.WriteAllText(Path.Combine(_paths.GetSaveDirectory(3), "room.1.tmp"), "half written");
        var bundle = RoomBundle.Pack(_paths.GetSaveDirectory(3));
        Assert.Equal("046665656400000000" + "04726F6F6D03000000010203", Convert.ToHexString(bundle));

        _paths.Write(4, "old.int", [9]);
        _paths.Replace(4, RoomBundle.Unpack(bundle));
        Assert.Equal(bundle, RoomBundle.Pack(_paths.GetSaveDirectory(4)));
        Assert.Empty(RoomBundle.Unpack([]));
    }

    [Theory]
    [InlineData("../x")]
    [InlineData("a/b")]
    [InlineData("a\\b")]
    [InlineData("C:x")]
    [InlineData("..")]
    [InlineData("")]
    public void ForeignPathsArePassedOver(string name)
    {
        var files = RoomBundle.Unpack([.. Packed(name, 1), .. Packed("room", 2)]);
        Assert.Equal("room", Assert.Single(files).Key);
    }

    [Fact]
    public void ABundleCutAnywhereIsRefusedWhole()
    {
        var whole = (byte[])[.. Packed("room", 7), .. Packed("feed", 9)];
        for (var length = 1; length < whole.Length; length++)
        {
            if (length != 16) // there the second file begins
                Assert.Throws<InvalidDataException>(() => RoomBundle.Unpack(whole[..length]));
        }
        foreach (var length in (int[])[-1, 100, int.MaxValue])
        {
            BitConverter.TryWriteBytes(whole.AsSpan(5), length);
            Assert.Throws<InvalidDataException>(() => RoomBundle.Unpack(whole));
        }
    }

    private static byte[] Packed(string name, int length)
    {
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write(name);
        writer.Write(length);
        writer.Write(new byte[length]);
        return bytes.ToArray();
    }
}
