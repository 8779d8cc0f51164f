using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.Editor;

public sealed class SortingBoardTests
{
    /// <summary>Each picture has an id of its own, and its place in each box tells both.</summary>
    [Fact]
    public void WhateverComesAndGoesEachPictureKeepsItsPlaces()
    {
        var random = new Random(7);
        var game = new MovingObjects(1);
        var board = new SortingBoard(game);
        var ids = 0;
        for (var step = 0; step < 400; step++)
        {
            var box = random.Next(game.Boxes.Count);
            switch (random.Next(5))
            {
                case 0 when game.Boxes.Count < 5:
                    board.AddBox();
                    game.Boxes[^1].Items[0].ID = ++ids;
                    break;
                case 1 when box > 0:
                    board.RemoveBox(box);
                    break;
                case 2 when game.Boxes[box].Items.Count > 0:
                    board.RemoveItem(box, random.Next(game.Boxes[box].Items.Count));
                    break;
                case 3:
                    game.ItemPlaces.Add(new());
                    break;
                default:
                    board.AddItem(box, new TextureData { ID = ++ids });
                    break;
            }
            AssertPlaces(game, step);

            // staff drag all pictures in one box
            var edited = random.Next(game.Boxes.Count);
            game.InBoxPlaces![edited] = [.. Pictures(game).Select(picture => PlaceOf(game.Boxes[edited], picture))];
        }
    }

    [Theory]
    [InlineData(300, 3, false, "-310,0 0,0 310,0")]
    [InlineData(400, 4, false, "-650,0 -325,0 0,0 325,0")]
    [InlineData(200, 2, true, "0,-275 0,0")]
    public void BoxesStandInRowsAndColumns(float size, int count, bool isVertical, string places)
    {
        var game = new MovingObjects(1) { BoxSize = new(size, size) };
        game.SetBoxCount(count + 1);

        new SortingBoard(game).LayOut(isVertical);

        Assert.Equal(places, string.Join(' ', game.Boxes.Skip(1).Select(box => $"{box.Place.X},{box.Place.Y}")));
    }

    private static void AssertPlaces(MovingObjects game, int step)
    {
        Assert.True(game.ItemPlaces.Count >= game.AllItemsCount, $"step {step}");
        Assert.All(game.InBoxPlaces!.Keys, box => Assert.InRange(box, 0, game.Boxes.Count - 1));
        foreach (var (box, places) in game.InBoxPlaces!)
        foreach (var (picture, place) in Pictures(game).Zip(places))
        {
            Vector2 expected = PlaceOf(game.Boxes[box], picture);
            Assert.True((Vector2)place == expected || (Vector2)place == Vector2.Zero, $"step {step}");
        }
    }

    private static IEnumerable<TextureData> Pictures(MovingObjects game) => game.Boxes.SelectMany(box => box.Items);

    private static Vector2store PlaceOf(BoxData box, TextureData picture) =>
        new(picture.ID, System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(box) % 1000 + 1);
}
