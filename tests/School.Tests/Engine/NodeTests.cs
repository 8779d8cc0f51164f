using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.Tests.Engine;

public sealed class NodeTests
{
    [Fact]
    public void AThingPutIntoAnotherLayerInPlaceIsSeenWhereItWas()
    {
        var items = new Node { Place = new(100, -40), Scale = new(2, 0.5f) };
        var front = new Node
        {
            Place = new(-300, 7),
            Scale = new(0.5f),
            Rotation = 90,
        };
        var item = items.Add(new Node { Place = new(10, 20), Scale = new(3) });

        front.AddInPlace(item);

        Assert.Same(front, item.Parent);
        Assert.Empty(items.Children);
        AssertNear(new(120, -30), item.WorldPlace);
        AssertNear(new(126, -30), item.ToWorld(new(1, 0)));
    }

    [Fact]
    public void AThingPutIntoAnotherLayerKeepsItsOwnValuesOtherwise()
    {
        var layer = new Node { Place = new(100, 0), Scale = new(2) };
        var item = new Node { Children = [new Node()] }.Add(new Node { Place = new(10, 20) });

        layer.Add(item);

        Assert.Equal(new(10, 20), item.Place);
        AssertNear(new(120, 40), item.WorldPlace);
    }

    [Fact]
    public void ADestroyedChildLeavesItsRowInTheSameCall()
    {
        var row = new RowNode
        {
            Size = new(1000, 100),
            Spacing = 20,
            Padding = new Padding(Left: 40, Bottom: 0, Right: 0, Top: 0),
        };
        Node[] cards = [.. Enumerable.Range(0, 4).Select(_ => row.Add(new Node { Size = new(100, 50) }))];
        cards[1].Destroy();
        cards[2].Active = false;

        row.LayOut();

        Assert.True(cards[1].IsDestroyed);
        Assert.Equal(260, row.Length);
        // 740 units are left over: half of them on either side
        AssertNear(new(-500 + 40 + 370 + 50, 0), cards[0].Place);
        AssertNear(new(cards[0].Place.X + 120, 0), cards[3].Place);
    }

    [Fact]
    public void PicturesShrinkWithTheirRowAndKeepTheirShape()
    {
        var row = new RowNode { Size = new(1000, 200), Stretches = true };
        var wide = row.Add(new Node { Aspect = Aspect.WidthFollowsHeight, Ratio = 2 });

        row.LayOut();
        row.Size = new(1000, 50);
        row.LayOut();

        Assert.Equal(new(100, 50), wide.Size);
    }

    [Theory]
    // seven cells of 100 with gaps of 10 in a field of 400 x 400; the first, second and last child
    [InlineData(0, 0, false, -110, 110, 0, 110, -110, -110)]
    [InlineData(0, 0, true, -110, 110, -110, 0, 110, 110)]
    [InlineData(4, 0, false, -165, 55, -55, 55, 55, -55)]
    [InlineData(0, 2, false, -165, 55, -55, 55, 55, -55)]
    public void GridsFillLineAfterLine(
        int columns,
        int rows,
        bool columnsFirst,
        float firstX,
        float firstY,
        float secondX,
        float secondY,
        float lastX,
        float lastY
    )
    {
        var grid = new GridNode
        {
            Size = new(400),
            CellSize = new(100),
            Spacing = new(10),
            Columns = columns,
            Rows = rows,
            ColumnsFirst = columnsFirst,
        };
        for (var i = 0; i < 7; i++)
            grid.Add(new Node());

        grid.LayOut();

        AssertNear(new(firstX, firstY), grid.Children[0].Place);
        AssertNear(new(secondX, secondY), grid.Children[1].Place);
        AssertNear(new(lastX, lastY), grid.Children[6].Place);
    }

    [Fact]
    public void AnchorsFollowTheParentsCornersWhateverThePivots()
    {
        var field = new Node { Size = new(1000, 600), Pivot = Vector2.Zero };
        var corner = field.Add(new Node { Size = new(80, 40), Anchors = Anchors.At(new(1, 1), new(-50, -30)) });
        var strip = field.Add(
            new Node { Pivot = new(0, 1), Anchors = new Anchors(new(0.24f, 0), new(1, 0.88f), new(10), new(20)) }
        );

        field.LayOut();

        AssertNear(new(950, 570), corner.Place);
        Assert.Equal(new(80, 40), corner.Size);
        AssertNear(new(250, 508), strip.Place);
        AssertNear(new(730, 498), strip.Size);
    }

    [Fact]
    public void ANodeCannotBePutBelowItself()
    {
        var box = new Node();
        var inner = box.Add(new Node());

        Assert.Throws<ArgumentException>(() => inner.Add(box));
    }

    private static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"expected {expected}, got {actual}");
}
