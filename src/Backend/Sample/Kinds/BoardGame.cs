using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>What all games store in which pictures are dragged to their places.</summary>
internal static class BoardGame
{
    public const string PlaceClass = "MiniGames.MovingObjects.Vector2store";

    /// <param name="Items">The pictures that belong in it.</param>
    public sealed record Box(int? Back, int? Front, float X, float Y, IReadOnlyList<int> Items);

    /// <param name="boxes">The first is the start area, whose pictures belong in no box.</param>
    public static void AddBoard(this GraphObject game, IReadOnlyList<Box> boxes, IEnumerable<GraphObject> itemPlaces)
    {
        // stored from the last box to the start area
        Box[] stored = [.. boxes.Reverse()];
        var items = new GraphMap(GraphType.Of<int>(), GraphType.List(GraphType.Of<int>()));
        var next = 0;
        foreach (var (index, box) in stored.Index())
        {
            items.Add(index, GraphList.Of(Enumerable.Range(next, box.Items.Count)));
            next += box.Items.Count;
        }
        game.AddRecords("BoxesItems", stored.SelectMany(box => box.Items));
        game.Add("BoxesItemsRef", items);
        game.Add("BoxPlaces", Places(stored.Select(box => Place(box.X, box.Y))));
        game.AddRecords("BoxesBack", stored.Select(box => box.Back).OfType<int>());
        game.AddRecords("BoxesFront", stored.Select(box => box.Front).OfType<int>());
        game.Add("BoxBackSkip", Blanks(box => box.Back));
        game.Add("BoxFrontSkip", Blanks(box => box.Front));
        game.Add("ItemPlaces", Places(itemPlaces));
        game.Add("IsVerticalPlaced", false);

        GraphList Blanks(Func<Box, int?> picture) =>
            GraphList.Of(Enumerable.Range(0, stored.Length).Reverse().Where(i => picture(stored[i]) is null));
    }

    public static GraphObject Place(float x, float y) => new(PlaceClass) { { "_x", x }, { "_y", y } };

    public static GraphList Places(IEnumerable<GraphObject> places)
    {
        var list = new GraphList(PlaceClass);
        list.AddRange(places);
        return list;
    }
}
