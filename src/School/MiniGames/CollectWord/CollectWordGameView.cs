/*
 * Stands the shown boxes in one centred row near the top and scatters the pictures below it.
 * CreateBoxes and CreateItems settle the order and the random falls once. Arrange, which needs
 * both arrays filled, only turns them into sizes and places for the present screen, so a repeated
 * call shuffles nothing.
 */
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A row of empty places, and below it the pictures that belong there.</summary>
public sealed class CollectWordGameView : MovingObjectsGameView
{
    private const float SideMargin = 100;
    private const float TopMargin = 40;

    private readonly CollectWord _game;
    private readonly Random _random;

    /// <summary>Boxes and pictures in the order in which they stand, and how low each picture lies.</summary>
    private Box[] _row = [];
    private (Item Item, float Fall)[] _scattered = [];

    public CollectWordGameView(CollectWord game, GameScreen screen, Random random)
        : base(game, screen, random)
    {
        _game = game;
        _random = random;
    }

    protected override bool ArrangesItself => true;

    protected override void CreateBoxes()
    {
        for (var i = StartBox; i < _game.Boxes.Count; i++)
        {
            if (!_game.IsShown(i))
                continue;
            var box = Layers.Boxes.Add(AddBox(i));
            if (box.Back.Sprite is null)
                box.Add(new IconNode("place") { Anchors = Anchors.FillWithMargin(-8) });
        }
        _row = [.. Boxes];
        if (_game.ShuffleBoxPlace)
            _random.Shuffle(_row);
    }

    protected override void CreateItems()
    {
        // Null makes the game measure its first picture again when Arrange asks for the cell.
        _game.ItemSize = null; // the pictures may be other ones now
        foreach (var (itemId, boxId, picture) in Pictures())
        {
            if (boxId > 0 && picture.Texture is not null)
                AddItem(itemId, boxId, picture, new());
        }
        Item[] mixed = [.. Items];
        _random.Shuffle(mixed);
        // The fall is a share from 0 up to 1, kept so that pictures hold their relative heights
        // when the screen changes.
        _scattered = [.. mixed.Select(item => (item, _random.NextSingle()))];
    }

    protected override void Arrange()
    {
        // CellFor divides by the number of places, so an empty row must stop here.
        if (_row.Length == 0)
            return;

        var screen = Frame.Stage.Root.Size;
        var width = screen.X - 2 * SideMargin;
        var cell = _game.CellFor(screen.Y, width, _row.Length);
        var middle = screen.Y / 2 - GameFrame.HeaderHeight - TopMargin - cell.Y / 2;
        foreach (var (index, box) in _row.Index())
        {
            box.Size = cell;
            // Counted from the middle: four places stand at -1.5, -0.5, 0.5 and 1.5 steps.
            box.Place = new((index - (_row.Length - 1) / 2f) * (cell.X + _game.distance), middle);
            box.SetFrontPlace();
        }

        // what is left over stands between the rows and below them
        var below = middle - cell.Y / 2 + screen.Y / 2;
        // A third of the height left over goes above the pictures, the rest below.
        var y = middle - cell.Y - (below - cell.Y) / 3;
        // Never negative, so without spare height all pictures lie in one line.
        var deepest = Math.Max(0, screen.Y / 2 + y - 1.5f * cell.Y - (_game.indent?.Y ?? 0) - CollectWord.RoomToFall);
        foreach (var (index, (item, fall)) in _scattered.Index())
        {
            item.Size = cell;
            // Each picture gets the middle of an equal strip: four stand at -0.375, -0.125, 0.125
            // and 0.375 of the width.
            var x = ((index + 0.5f) / _scattered.Length - 0.5f) * width;
            (item.Start.X, item.Start.Y) = (x, y - deepest * fall);
            Settle(item);
        }
    }
}
