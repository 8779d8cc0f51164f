using Xunit;
using Zorvishek.School.Room;
using static Zorvishek.School.Room.RoomBlockFlags;

namespace Zorvishek.School.Tests;

/// <summary>Where a thing may stand, and how a stack of things moves.</summary>
public sealed class PlacementTests
{
    private readonly RoomGrid _grid = new();

    /// <summary>The neighbour stands beside, below or in the cell 5, 1, 5 that is asked for.</summary>
    [Theory]
    [InlineData(None, None, 0, 0, 0, RoomDirection.North, false, Transparent)] // two solid things
    [InlineData(None, Transparent, 0, 0, 0, RoomDirection.North, true, None)] // a chair on a carpet
    [InlineData(Transparent, None, 0, 0, 0, RoomDirection.North, true, None)] // a carpet under a chair
    [InlineData(Transparent, RequiresNonTransparent, 0, 0, 0, RoomDirection.North, false, None)] // refused without a flag
    [InlineData(RequiresNonTransparent, Transparent, 0, 0, 0, RoomDirection.North, false, RequiresNonTransparent)]
    [InlineData(RequiresGround, Mountable, 0, -1, 0, RoomDirection.North, true, None)]
    [InlineData(RequiresGround, RoomBlockFlags.Floor, 0, -1, 0, RoomDirection.North, false, RequiresGround)]
    [InlineData(RequiresWall, Wall, 0, 0, -1, RoomDirection.North, true, None)]
    [InlineData(RequiresWall, Wall, -1, 0, 0, RoomDirection.East, true, None)]
    [InlineData(RequiresWall, Wall, 0, 0, 1, RoomDirection.South, true, None)]
    [InlineData(RequiresWall, Wall, 1, 0, 0, RoomDirection.West, true, None)]
    [InlineData(RequiresWall, Wall, -1, 0, 0, RoomDirection.North, false, RequiresWall)]
    [InlineData(
        RequiresWall | RequiresGround,
        None,
        0,
        0,
        0,
        RoomDirection.East,
        false,
        RequiresWall | RequiresGround | Transparent
    )]
    public void ANeighbourDecides(
        RoomBlockFlags asking,
        RoomBlockFlags neighbour,
        int dx,
        int dy,
        int dz,
        RoomDirection facing,
        bool isAllowed,
        RoomBlockFlags reasons
    )
    {
        Stand(Kind("neighbour", (neighbour, 0, 0, 0)), 5 + dx, 1 + dy, 5 + dz);
        var asked = Kind("asked", (asking, 0, 0, 0)).Make(_grid);
        asked.Direction = facing;

        Assert.Equal(isAllowed, asked.CanSetLocation(5, 1, 5, out var failed));
        Assert.Equal(reasons, failed);
    }

    [Fact]
    public void OnlyItsOwnTransparentCellsMayBeWithALoner()
    {
        var both = Kind("both", (Transparent, 0, 0, 0), (RequiresNonTransparent, 0, 1, 0));
        Stand(both, 3, 1, 3);
        var block = _grid.GetSpace().GetBlockAt(3, 2, 3)!;
        Assert.True(block.CanSetLocation(3, 1, 3, out _));
    }

    [Fact]
    public void FourQuarterTurnsBringAStackBack()
    {
        LayFloor();
        var table = Stand(
            Kind("table", (RequiresGround | Mountable, 0, 0, 0), (RequiresGround | Mountable, 1, 0, 0)),
            4,
            1,
            4
        );
        var vase = Stand(Kind("vase", (RequiresGround | Mountable, 0, 0, 0)), 5, 2, 4);
        var flower = Stand(Kind("flower", (RequiresGround, 0, 0, 0), (Transparent, 0, 1, 0)), 5, 3, 4);
        Assert.Same(table, vase.GetMount());
        Assert.Same(vase, flower.GetMount());
        var before = Cells();

        table.TurnAround(7, 3, clockwise: true);
        Assert.Equal((8, 1, 6, RoomDirection.East), Place(table));
        Assert.Equal((8, 2, 5, RoomDirection.East), Place(vase)); // to the east-facing table's right
        Assert.Same(flower, _grid.GetSpace().GetBlockAt(8, 3, 5)?.GetParentObject());
        for (var i = 0; i < 3; i++)
            table.TurnAround(7, 3, clockwise: true);

        Assert.Equal(before, Cells());
        Assert.Equal(RoomDirection.North, flower.Direction);
    }

    [Fact]
    public void WhatStandsOnATableGoesWithIt()
    {
        LayFloor();
        var table = Stand(Kind("table", (RequiresGround | Mountable, 0, 0, 0)), 2, 1, 2);
        var vase = Stand(Kind("vase", (RequiresGround, 0, 0, 0)), 2, 2, 2);
        Stand(Kind("lamp", (None, 0, 0, 0)), 6, 2, 6); // only the vase would hit it

        table.RemoveFromGrid();
        Assert.Empty(_grid.GetSpace().GetBlocksAt(2, 2, 2));
        Assert.False(table.CanSetLocation(6, 1, 6, out var failed));
        Assert.Equal(Transparent, failed);
        Assert.True(table.CanSetLocation(7, 1, 7, out _));

        table.SetLocation(7, 1, 7);
        table.AttachToGrid();
        Assert.Equal((7, 2, 7, RoomDirection.North), Place(vase));
        Assert.Same(table, vase.GetMount());
        Assert.Equal("floor", ((RoomObject)table.GetMount()!).Name);

        table.Kill();
        Assert.False(vase.IsOnGrid());
        Assert.DoesNotContain(_grid.GetSpace().GetAllBlocks(), b => b.GetParentObject() == vase);
    }

    /// <summary>The index must give what a walk through the whole list would.</summary>
    [Fact]
    public void TheFirstThatCameIsFoundFirstWhereverItWent()
    {
        var random = new Random(5);
        var space = new RoomSpace();
        List<RoomBlock> blocks = [];
        for (var i = 0; i < 2000; i++)
        {
            if (blocks.Count < 20 || random.Next(4) == 0)
            {
                blocks.Add(new RoomBlock((RoomBlockFlags)random.Next(16), random.Next(3), 1, random.Next(3)));
                space.AddBlock(blocks[^1]);
            }
            var moved = blocks[random.Next(blocks.Count)];
            moved.SetLocation(random.Next(3), 1, random.Next(3));
            if (random.Next(3) == 0)
            {
                space.RemoveBlock(moved);
                blocks.Remove(moved);
            }

            var (x, z) = (random.Next(3), random.Next(3));
            var here = blocks.Where(b => (b.X, b.Z) == (x, z)).ToList();
            Assert.Equal(here, space.GetBlocksAt(x, 1, z));
            Assert.Same(here.Find(b => (b.Flags & Mountable) != 0), space.FindBlockAt_Single(x, 1, z, Mountable));
            Assert.Same(here.Find(b => b.Flags == None), space.FindBlockAt_Single(x, 1, z, None));
        }
        Assert.Null(space.FindBlockAt_Exact(1, 1, 1, None));
    }

    [Fact]
    public void ARayMeetsWhatIsHigherOrNearer()
    {
        var low = Stand(Kind("low", (None, 0, 0, 0)), 0, 1, 0);
        var high = Stand(Kind("high", (None, 0, 0, 0)), 4, 2, 0);
        Stand(Kind("wall", (Wall, 0, 0, 0)), -1, 1, 0);
        var level = new Microsoft.Xna.Framework.Ray(
            new(-3, 1.8f, 0),
            Microsoft.Xna.Framework.Vector3.Normalize(new(1, 0.05f, 0))
        );

        Assert.True(_grid.GetSpace().RaycastObjects(level, 100, out var hit, All));
        Assert.Same(high, hit!.GetParentObject()); // farther, yet a layer above
        high.Kill();
        Assert.True(_grid.GetSpace().RaycastObjects(level, 100, out hit, All));
        Assert.Same(low, hit!.GetParentObject()); // not the wall before it
        Assert.False(_grid.GetSpace().RaycastObjects(level, 100, out _, Mountable));
    }

    private void LayFloor()
    {
        var tile = Kind(
            "floor",
            (RoomBlockFlags.Floor | Mountable, 0, 0, 0),
            (RoomBlockFlags.Floor | Mountable, 1, 0, 0),
            (RoomBlockFlags.Floor | Mountable, 0, 0, 1),
            (RoomBlockFlags.Floor | Mountable, 1, 0, 1)
        );
        for (var x = 0; x < 12; x += 2)
        {
            for (var z = 0; z < 12; z += 2)
                Stand(tile, x, 0, z);
        }
    }

    private RoomObject Stand(RoomObjectPrototype kind, int x, int y, int z)
    {
        var thing = kind.Make(_grid);
        thing.AttachToGrid();
        thing.SetLocation(x, y, z);
        return thing;
    }

    private static RoomObjectPrototype Kind(string name, params ReadOnlySpan<(RoomBlockFlags, int, int, int)> cells) =>
        TestKinds.Kind(name, cells);

    private static (int, int, int, RoomDirection) Place(RoomObject thing) =>
        (thing.RootX, thing.RootY, thing.RootZ, thing.Direction);

    private List<string> Cells() =>
        [
            .. _grid
                .GetSpace()
                .GetAllBlocks()
                .Select(b => $"{((RoomObject)b.GetParentObject()!).Name} {b.X} {b.Y} {b.Z}"),
        ];
}
