using Zorvishek.Records;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>
/// What staff do to the board of a sorting game. Places inside boxes are kept by the number that a picture has on the
/// whole board, so each picture that comes or goes moves those behind it.
/// </summary>
public sealed class SortingBoard(MovingObjects game)
{
    private const float FreeHeight = 550;
    private const float FreeWidth = 1300;
    private const float Gap = 10;

    private IEnumerable<List<Vector2store>> PlacesInBoxes => (game.InBoxPlaces ??= []).Values;

    public void AddBox()
    {
        game.AddBox();
        game.ItemPlaces.Add(new());
    }

    public void RemoveBox(int box)
    {
        while (game.Boxes[box].Items.Count > 0)
            RemoveItem(box, game.Boxes[box].Items.Count - 1);
        game.Boxes.RemoveAt(box);
        game.InBoxPlaces = PlacesByBox()
            .Where(places => places.Key != box)
            .ToDictionary(places => places.Key > box ? places.Key - 1 : places.Key, places => places.Value);
    }

    public void AddItem(int box, TextureData picture)
    {
        var number = NumberOf(box, game.Boxes[box].Items.Count);
        game.Boxes[box].Items.Add(picture);
        game.ItemPlaces.Add(new());
        foreach (var places in PlacesInBoxes.Where(places => number <= places.Count))
            places.Insert(number, new());
    }

    /// <summary>A start place goes with it, unless there are too few already.</summary>
    public void RemoveItem(int box, int item)
    {
        var number = NumberOf(box, item);
        game.Boxes[box].Items.RemoveAt(item);
        foreach (var places in PlacesInBoxes.Where(places => number < places.Count))
            places.RemoveAt(number);
        if (game.ItemPlaces.Count > game.AllItemsCount)
            game.ItemPlaces.RemoveAt(game.ItemPlaces.Count - 1);
    }

    /// <summary>Boxes side by side or one above the other; of an even number one stands in the middle.</summary>
    public void LayOut(bool isVertical)
    {
        game.IsVerticalPlaced = isVertical;
        var count = game.Boxes.Count;
        if (count < 2)
            return;
        var sizes = game.Boxes.Skip(1).Select(box => game.SizeOf(box.BackImage, game.BoxSize)).ToList();
        var (step, free) = isVertical
            ? (sizes.Max(size => size.Y), FreeHeight)
            : (sizes.Max(size => size.X) + Gap, FreeWidth);
        if (free / count < step)
            step = free / (count - 1);
        var first = MathF.Round(step * ((count - 1) / 2));
        foreach (var (index, box) in game.Boxes.Skip(1).Index())
        {
            var way = step * index - first;
            (box.Place.X, box.Place.Y) = isVertical ? (0f, way) : (way, 0f);
        }
    }

    private IEnumerable<KeyValuePair<int, List<Vector2store>>> PlacesByBox() => game.InBoxPlaces ?? [];

    private int NumberOf(int box, int item) => game.Boxes.Take(box).Sum(before => before.Items.Count) + item;
}
