using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>Taking, moving, turning and putting down, with the program's own things.</summary>
public sealed class PlacingTests
{
    private static readonly Lazy<Task<RoomStore>> s_things = new(async () =>
    {
        var codec = new RecordCodec(new RecordClasses(typeof(RoomStore).Assembly));
        var store = new RoomStore(
            Stub.Of<ICurrentCoreGetter<IChild>>(),
            new RoomStorage(),
            Stub.Of<IRoomLife>(),
            codec
        );
        await store.LoadPrototypes();
        return store;
    });

    private readonly RoomStorage _storage = new();
    private readonly RoomGrid _grid = new();
    private readonly RoomPointer _pointer = new();
    private readonly List<PopUpMessage> _said = [];
    private readonly WorldCamera _camera = new()
    {
        Place = new(12.5f, 9.5f, 12.5f),
        Yaw = 225,
        Pitch = 35,
        Size = 7.2f,
    };
    private readonly RoomManipulator _manipulator;
    private readonly RoomStore _store;
    private int _saves;

    public PlacingTests()
    {
        _store = s_things.Value.GetAwaiter().GetResult();
        var popUp = Stub.Of<IPopUp>(("Show", (Action<PopUpMessage>)_said.Add));
        var effects = Stub.Of<IChannelUI_Effects>();
        var messages = new PlacingMessages(popUp, effects);
        var game = Stub.Of<IRoomMiniGame>(("Save", (Action)(() => _saves++)));
        _manipulator = new(
            new(
                _storage,
                _store,
                _grid,
                Stub.Of<IRoomLife>(),
                Stub.Of<IRoomTrashSimulation>(),
                Stub.Of<IRoomBrooming>()
            ),
            _camera,
            Stub.Of<IRoomCamera>(),
            _pointer,
            new AimedPlace(_grid, _camera, _pointer, new FirstPlace(_storage, _camera)),
            new CurtainRail(_storage, _grid),
            new TileReplacer(_storage, _grid, effects),
            messages,
            new(game),
            new(Stub.Of<IRoomUI>())
        );
        _storage.SetSize(12, 12);
        foreach (var saved in RoomSave.MakeDefaultSave().Objects!)
            Put(saved.Name!, saved.X, saved.Y, saved.Z, (RoomDirection)saved.Direction);
    }

    /// <summary>It was taken somewhere on its body, and there the finger stays.</summary>
    [Theory]
    [InlineData("stool_1", 3, 1, 3, RoomDirection.North, 6, 1, 8)]
    [InlineData("table_1", 3, 1, 3, RoomDirection.North, 7, 1, 5)]
    [InlineData("picture_1", 2, 1, 0, RoomDirection.North, 8, 1, 0)]
    [InlineData("clock_1", 0, 1, 3, RoomDirection.East, 0, 1, 9)]
    [InlineData("friend_1", 3, 1, 3, RoomDirection.North, 6, 2, 6)] // up on a table
    public void AThingStaysUnderTheFinger(
        string name,
        int x,
        int y,
        int z,
        RoomDirection facing,
        int toX,
        int toY,
        int toZ
    )
    {
        if (toY > y)
            Put("table_2", toX, 1, toZ);
        var thing = Put(name, x, y, z, facing);
        Take(thing);
        _pointer.Position += _camera.ToScreen(new Vector3(toX, toY, toZ)) - _camera.ToScreen(new Vector3(x, y, z));
        _manipulator.UpdateTargetLocation();
        Assert.Equal((toX, toY, toZ), (thing.RootX, thing.RootY, thing.RootZ));
        _manipulator.FinishManipulation();
        Assert.Empty(_said);
        Assert.Equal(1, _saves);
    }

    [Theory]
    [InlineData("stool_1", "Предмет пересекается с другим предметом.", AudioDictors.Modal_8, AudioDictors.Modal_7)]
    [InlineData(
        "picture_1",
        "Этот предмет должен быть установлен на стену.",
        AudioDictors.Modal_9,
        AudioDictors.Modal_10
    )]
    public void WhatMayNotStandThereGoesBack(string name, string why, AudioDictors moved, AudioDictors brought)
    {
        for (var x = 0; x < 12; x += 2)
        {
            for (var z = 2; z < 12; z += 2)
                Put("table_2", x, 1, z);
        }
        var thing = Put(name, 3, 1, 0);
        Take(thing);
        thing.SetLocation(5, 1, 5);
        _manipulator.FinishManipulation();
        Assert.Equal((3, 0), (thing.RootX, thing.RootZ));
        Assert.Equal(($"{why} Предмет возвращён на старое место.", moved), (_said[0].Text, _said[0].Phrase));
        AssertWhole();

        var other = _store.FindPrototype(name)!;
        _manipulator.BeginManipulationWithPrototype(other);
        _manipulator.GetTarget()!.SetLocation(5, 1, 5);
        _manipulator.FinishManipulation();
        Assert.Equal(($"{why} Предмет возвращён в магазин.", brought), (_said[1].Text, _said[1].Phrase));
        Assert.Equal(other, Assert.Single(_storage.GetRemovedObjects()).GetPrototype());
        AssertWhole();
    }

    /// <summary>Also where the middle of the room is taken, and behind what is high.</summary>
    [Fact]
    public void AFingerFindsEachNewThing()
    {
        string[] names =
        [
            "wardrobe_1",
            "stool_1",
            "window_1",
            "wardrobe_2",
            "friend_1",
            "table_2",
            "picture_1",
            "sofa_1",
            "bed_2",
            "chair_1",
            "clock_1",
            "stool_2",
            "friend_2",
            "ball_2",
        ];
        foreach (var name in names)
        {
            _manipulator.BeginManipulationWithPrototype(_store.FindPrototype(name)!);
            var thing = _manipulator.GetTarget()!;
            _manipulator.FinishManipulation();
            var middle = _camera.ToScreen(thing.GetBox()).Center.ToVector2();
            Assert.True(
                _grid.GetSpace().RaycastObjects(_camera.RayThrough(middle), 1000, out var found, RoomBlockFlags.All)
            );
            Assert.Equal((name, thing), (name, found!.GetParentObject()));
        }
        Assert.Empty(_said);
    }

    [Fact]
    public void ANewThingHidesNoOther()
    {
        IRoomObject[] stools = [PutDown("stool_2"), PutDown("stool_3")];
        var table = PutDown("table_2");
        foreach (var stool in stools)
        {
            var box = stool.GetBox();
            foreach (
                var (x, y, z) in ((float, float, float)[])
                    [(1, 0.1f, 0.8f), (1, 0.8f, 0.1f), (0.1f, 0.1f, 1), (0.8f, 0.1f, 1)]
            )
            {
                var spot = _camera.ToScreen(box.Min + (box.Max - box.Min) * new Vector3(x, y, z));
                _grid.GetSpace().RaycastObjects(_camera.RayThrough(spot), 1000, out var seen, RoomBlockFlags.All);
                Assert.NotEqual(table, seen?.GetParentObject());
            }
        }

        IRoomObject PutDown(string name)
        {
            _manipulator.BeginManipulationWithPrototype(_store.FindPrototype(name)!);
            var thing = _manipulator.GetTarget()!;
            _manipulator.FinishManipulation();
            return thing;
        }
    }

    /// <summary>A small child can't know that its chair is behind the new wardrobe.</summary>
    [Fact]
    public void NothingVanishesInARoomThatFills()
    {
        Vector3[] sides =
        [
            new(0.5f, 0.2f, -0.3f),
            new(0.5f, -0.3f, 0.2f),
            new(-0.3f, 0.5f, 0.2f),
            new(0.2f, 0.5f, -0.3f),
            new(0.2f, -0.3f, 0.5f),
            new(-0.3f, 0.2f, 0.5f),
        ];
        var kinds = _store.GetPrototypes().Where(kind => kind.Category is >= 2000 and < 7000).ToArray();
        new Random(1).Shuffle(kinds);
        foreach (var kind in kinds.Take(32))
        {
            _manipulator.BeginManipulationWithPrototype(kind);
            _manipulator.FinishManipulation();
        }

        var things = _storage.GetObjects().Where(thing => thing.IsOwned()).ToArray();
        Assert.True(things.Length > 25);
        var cells = things.SelectMany(thing => thing.GetInternalSpace().GetAllBlocks()).Where(IsSolid).ToArray();
        Assert.All(things, thing => Assert.True(IsSeen(thing), thing.GetPrototype()!.Name));

        bool IsSeen(IRoomObject thing) =>
            (
                from cell in cells
                where cell.GetParentObject() == thing
                from side in sides
                select new Ray(cell.GetWorldPosition() + side, -_camera.Forward)
            ).Any(sight =>
                !cells.Any(other =>
                    other.GetParentObject() != thing
                    && RoomUtility.RayAABB(sight, 50, other.GetWorldPosition(), other.GetWorldBounds())
                )
            );

        static bool IsSolid(IRoomBlock cell) => !RoomUtility.Contains(cell.Flags, RoomBlockFlags.Transparent);
    }

    [Fact]
    public void TheLastWindowOfAFullWallDoesNotLandInItsNeighbour()
    {
        foreach (var x in (int[])[0, 3, 6]) // two cells are left, and a window needs three
            Put("window_1", x, 1, 0);
        Put("door_1", 9, 1, 0);
        _manipulator.BeginManipulationWithPrototype(_store.FindPrototype("window_2")!);
        var window = _manipulator.GetTarget()!;
        Assert.Equal(0, window.RootX); // on the other wall
        _manipulator.FinishManipulation();
        Assert.Empty(_said);
    }

    [Fact]
    public void PicturesFaceAwayFromOneWallOrTheOther()
    {
        var picture = Put("picture_1", 4, 1, 0);
        Take(picture);
        _manipulator.TurnTarget(clockwise: true);
        Assert.Equal(RoomDirection.East, picture.Direction);
        _manipulator.TurnTarget(clockwise: true);
        Assert.Equal(RoomDirection.North, picture.Direction);
    }

    [Fact]
    public void ATakenTableLeavesNothingInTheAir()
    {
        var table = Put("table_2", 4, 1, 4);
        var friend = Put("friend_1", 4, 2, 4);
        Take(table);
        _manipulator.CancelManipulation(justRemove: true);
        Assert.Equal([table, friend], _storage.GetRemovedObjects());
        AssertWhole();
    }

    [Fact]
    public void CurtainsGoWithTheirWindows()
    {
        var windows = new[] { Put("window_1", 1, 1, 0), Put("window_2", 6, 1, 0) };
        foreach (var name in (string[])["curtain_1", "curtain_2", "curtain_3"])
            _manipulator.NewCurtain(_store.FindPrototype(name)!);
        Assert.Equal("Установите окно", Assert.Single(_said).Title); // for the third
        Assert.Equal("curtain_3", Assert.Single(_storage.GetRemovedObjects()).GetPrototype()!.Name);

        Take(windows[1]);
        windows[1].SetLocation(9, 1, 0);
        _pointer.Position = _camera.ToScreen(new Vector3(9, 1, 0));
        _pointer.Grip = default;
        _manipulator.UpdateTargetLocation();
        _manipulator.FinishManipulation();
        var curtain = _storage.GetObjects().Single(thing => thing.GetPrototype()!.Name == "curtain_2");
        Assert.Equal((9, 1, 0), (curtain.RootX, curtain.RootY, curtain.RootZ));
        AssertWhole();
    }

    [Fact]
    public void WhatStandsOnATileStandsOnTheNewOne()
    {
        var chair = Put("chair_1", 4, 1, 4);
        var (floor, lawn) = (_store.FindPrototype("floor")!, _store.FindPrototype("floor_3")!);
        _storage.StoreFloorOrWall(lawn, 1);
        _manipulator.BeginFloorReplacement(lawn);
        _pointer.Position = _camera.ToScreen(new Vector3(5, 1, 5));
        Assert.True(_manipulator.AimTile());
        _pointer.Position = default; // the purchase took a while
        _manipulator.FinishFloorReplacement();
        Assert.Equal("floor_3", chair.GetMount()!.GetPrototype()!.Name);
        Assert.Equal((1, 0), (_storage.GetFloorOrWallCount(floor), _storage.GetFloorOrWallCount(lawn)));
        AssertWhole();
    }

    [Theory]
    [InlineData(11, 3, true)]
    [InlineData(12, 3, false)] // right beyond the edge lies a tile that nobody sees
    [InlineData(3, 13, false)]
    [InlineData(60, 3, false)]
    public void TilesAreLaidInTheRoom(int x, int z, bool isLaid)
    {
        var lawn = _store.FindPrototype("floor_3")!;
        _storage.StoreFloorOrWall(lawn, 1);
        _manipulator.BeginFloorReplacement(lawn);
        _pointer.Position = _camera.ToScreen(new Vector3(x, 1, z));
        Assert.Equal(isLaid, _manipulator.AimTile());
        Assert.Equal(lawn, _manipulator.GetTile()); // it can be tried elsewhere
        _manipulator.CancelReplacement();
        Assert.Equal(1, _storage.GetFloorOrWallCount(lawn));
    }

    [Fact]
    public void WhatNobodyPaidForGoesBackToTheShop()
    {
        Put("bed_1", 4, 1, 4);
        _manipulator.BeginManipulationWithPrototype(_store.FindPrototype("chair_1")!);
        Assert.True(_manipulator.IsFitting);
        _manipulator.GetTarget()!.SetLocation(4, 1, 4);
        Assert.False(_manipulator.IsFitting);
        _manipulator.GiveBack();
        Assert.Equal(AudioDictors.Modal_7, Assert.Single(_said).Phrase);
        Assert.Empty(_storage.GetRemovedObjects());
        Assert.False(_manipulator.IsPlacementInProgress());
        AssertWhole();
    }

    [Fact]
    public void APictureGoesToTheOtherWallByItself()
    {
        var picture = Put("picture_1", 4, 1, 0);
        Take(picture);
        _pointer.Position = _camera.ToScreen(new Vector3(-0.5f, 4, 6));
        _manipulator.UpdateTargetLocation();
        Assert.Equal((0, RoomDirection.East), (picture.RootX, picture.Direction));
        Assert.True(_manipulator.IsFitting);
    }

    /// <summary>Whatever a child does, nothing is lost and nothing stands there twice.</summary>
    [Fact]
    public void AnySeriesOfMovesLeavesTheRoomWhole()
    {
        var random = new Random(36);
        string[] names =
        [
            "table_1",
            "chair_1",
            "friend_1",
            "carpet_1",
            "window_1",
            "picture_1",
            "storage_1",
            "lamp_table_1",
        ];
        foreach (var name in names)
        {
            _manipulator.BeginManipulationWithPrototype(_store.FindPrototype(name)!);
            _manipulator.FinishManipulation();
        }
        _manipulator.NewCurtain(_store.FindPrototype("curtain_1")!);
        for (var step = 0; step < 3000; step++)
        {
            var things = _storage
                .GetObjects()
                .Where(t => t.GetPrototype()!.Category > 1000 || t.Is(RoomObjectSubCategory.RepairsWindow))
                .ToArray();
            var aside = _storage.GetRemovedObjects();
            if (aside.Count > 0 && random.Next(3) == 0)
                Bring(aside[random.Next(aside.Count)]);
            else if (things.Length > 0)
                Take(things[random.Next(things.Length)]);
            for (var moves = random.Next(4); moves > 0; moves--)
            {
                _pointer.Position += new Vector2(random.Next(-300, 300), random.Next(-200, 200));
                _manipulator.UpdateTargetLocation();
                if (random.Next(3) == 0)
                    _manipulator.TurnTarget(clockwise: true);
            }
            if (_manipulator.IsPlacementInProgress())
            {
                if (random.Next(3) > 0)
                    _manipulator.FinishManipulation();
                else
                    _manipulator.CancelManipulation(justRemove: random.Next(2) == 0);
            }
            Assert.Equal(names.Length + 1, _storage.GetObjectsCount() - 343 + _storage.GetRemovedObjectsCount());
            AssertWhole();
        }
    }

    private void Bring(IRoomObject thing)
    {
        if (thing.Is(RoomObjectSubCategory.VariousCurtain))
            _manipulator.RestoreCurtain(thing);
        else
            _manipulator.BeginRestoreManipulation(thing);
    }

    private RoomObject Put(string name, int x, int y, int z, RoomDirection facing = RoomDirection.North)
    {
        var thing = ((RoomObjectPrototype)_store.FindPrototype(name)!).Make(_grid);
        thing.AttachToGrid();
        thing.SetLocation(x, y, z);
        thing.SetDirection(x, z, facing);
        _storage.AddObject(thing);
        return thing;
    }

    /// <summary>By its foot, as a finger would hold it.</summary>
    private void Take(IRoomObject thing)
    {
        _manipulator.Select(thing);
        _pointer.Position = _camera.ToScreen(new Vector3(thing.RootX, thing.RootY, thing.RootZ)) + new Vector2(7, -20);
        _pointer.Grip = new(-7, 20);
    }

    private void AssertWhole()
    {
        var standing = _storage.GetObjects().SelectMany(thing => thing.GetInternalSpace().GetAllBlocks()).ToHashSet();
        Assert.True(standing.SetEquals(_grid.GetSpace().GetAllBlocks()));
        Assert.Equal(standing.Count, _grid.GetSpace().GetAllBlocksCount());
        Assert.All(_storage.GetObjects(), thing => Assert.True(thing.IsOnGrid(), thing.GetPrototype()!.Name));
    }
}
