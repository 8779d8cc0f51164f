using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// The screen of all games in which pictures are dragged into boxes. It hands every drop to the game, which judges. In the
/// content editor it can be switched to <see cref="InEditMode"/>, in which staff move boxes and start places.
/// </summary>
public class MovingObjectsGameView : MiniGameView
{
    /// <summary>Start places are laid out around the middle of what the header leaves free.</summary>
    private const float TopY = -80;

    private const float SideMargin = 60;

    private readonly MiniGameMovingBase _game;
    private readonly Random _random;
    private readonly List<Box> _boxes = [];
    private readonly List<Item> _items = [];

    /// <summary>Lives as long as the things on the board; what waits on it ends with them.</summary>
    private Node? _build;

    public MovingObjectsGameView(MiniGameMovingBase game, GameScreen screen, Random random)
        : base(game, screen)
    {
        _game = game;
        _random = random;
        Layers = BoardLayers.On(Frame);
        Bridge.OnSetEditMode += SetEditMode;
        game.OnCreateAutoPlace += PlaceAnew;
    }

    protected BoardLayers Layers { get; }
    protected IReadOnlyList<Box> Boxes => _boxes;
    protected IReadOnlyList<Item> Items => _items;
    protected bool InEditMode { get; private set; }

    /// <summary>The first box that is seen. The start area is none.</summary>
    protected virtual int StartBox => 1;

    public override void Dispose()
    {
        base.Dispose();
        Bridge.OnSetEditMode -= SetEditMode;
        _game.OnCreateAutoPlace -= PlaceAnew;
    }

    public override void OnFrame()
    {
        base.OnFrame();
        // the time to look at the solution waits until somebody can see it
        var isSeen = !Header.IsExampleOpen;
        if (_build is { } build && build.Active != isSeen)
            build.Active = isSeen;
    }

    protected override void StartGame()
    {
        RefreshUI();
        if (_game.AutoPlaceOnly)
            RefreshItemPlace();
        CreateView();
    }

    protected virtual void CreateView()
    {
        ClearItems();
        Layers.ScaleTo(_game.ScaleItem);
        CreateBoxes();
        if (InEditMode && !ArrangesItself)
            CreateEditItems();
        else
            CreateItems();
        Arrange();
        Frame.Stage.LayOut();
        if (InEditMode)
            return;

        foreach (var box in _boxes)
            box.SetFrontPlace();
        Appear(_items);
        Show(_build!).Unawaited();
    }

    protected virtual void CreateBoxes()
    {
        var places = _game.Boxes.Skip(StartBox).Select(box => (Vector2)box.Place).ToArray();
        if (_game.ShuffleBoxPlace)
            _random.Shuffle(places);
        foreach (var (index, place) in places.Index())
        {
            if (_game.IsShown(index + StartBox))
                Layers.Boxes.Add(AddBox(index + StartBox)).Place = place + BoxOffset;
        }
    }

    /// <summary>From where a record's places are counted to where they are shown.</summary>
    protected virtual Vector2 BoxOffset => Vector2.Zero;

    /// <summary>All pictures lie at the start places, mixed. With too few of these, some share one.</summary>
    protected virtual void CreateItems()
    {
        if (_game.ItemPlaces is not { Count: > 0 } stored)
            return;

        Vector2store[] places = [.. stored];
        _random.Shuffle(places);
        foreach (var (itemId, boxId, picture) in Pictures())
        {
            if (picture.Texture is null || !_game.IsShown(boxId))
                continue; // nobody could take hold of it, or find its place
            var size = _game.SizeOf(picture, _game.ItemSize);
            AddItem(itemId, boxId, picture, StartOf(places[itemId % places.Length], size)).Size = size;
        }
    }

    protected virtual Vector2store StartOf(Vector2store place, Vector2 size) => place;

    /// <summary>What staff move: the start places.</summary>
    protected virtual void CreateEditItems()
    {
        foreach (var place in _game.ItemPlaces)
            AddEditItem(0, 0, null, place, _game.PlaceChanged).Size = _game.ItemSize ?? new(100, 100);
    }

    /// <summary>Each picture of the board with its number and the index of its box.</summary>
    protected IEnumerable<(int ItemId, int BoxId, TextureData Picture)> Pictures()
    {
        var itemId = 0;
        foreach (var (boxId, box) in _game.Boxes.Index())
        foreach (var picture in box.Items)
            yield return (itemId++, boxId, picture);
    }

    protected Box AddBox(int index)
    {
        var data = _game.Boxes[index];
        var back = data.BackImage.Texture is null ? data.FrontImage : data.BackImage;
        var box = new Box(index, back.Texture, back == data.FrontImage ? null : data.FrontImage.Texture, Layers)
        {
            Size = _game.SizeOf(back, _game.BoxSize),
        };
        box.Back.AlphaHit = _game.BoxAlphaHit;
        _boxes.Add(box);
        if (InEditMode && !ArrangesItself)
            box.MovedByStaff(data.Place, _game.BoxChanged);
        return box;
    }

    protected Item AddItem(int itemId, int boxId, TextureData picture, Vector2store start)
    {
        var item = new Item(itemId, boxId, picture.ID, picture.Texture, start, Layers)
        {
            AllowMove = dragged => !InEditMode && _game.AllowMove(dragged),
            SinksIntoBoxes = SinksIntoBoxes,
        };
        item.Picture.AlphaHit = _game.ItemAlphaHit;
        item.Moved += OnItemMoved;
        item.Dropped += Drop;
        _items.Add(item);
        return Layers.Items.Add(item);
    }

    protected PictureNode AddEditItem(
        int itemId,
        int boxId,
        TextureData? picture,
        Vector2store place,
        Action changed
    ) =>
        Layers
            .Items.Add(
                new PictureNode(TextureUtils.Convert2Sprite(picture?.Texture))
                {
                    Name = $"Place {itemId}",
                    Place = place,
                }
            )
            .MovedByStaff(place, changed);

    protected virtual bool SinksIntoBoxes => false;

    /// <summary>There is nothing for staff to move.</summary>
    protected virtual bool ArrangesItself => false;

    protected virtual void OnItemMoved(Item item) { }

    /// <summary>
    /// The box under the pointer; else the one on which the picture itself lies. Small hands grip at a corner, and then the
    /// pointer may be over the neighbour of the place that the picture covers: if that is the right one, it counts.
    /// </summary>
    protected virtual Box? BoxUnder(Item item, PointerEvent e)
    {
        var covered = _boxes.LastOrDefault(box => box.BoxId > 0 && box.Covers(item.WorldPlace));
        if (covered is not null && _game.BelongsIn(covered, item))
            return covered;

        for (var node = e.Target; node is not null; node = node.Parent)
        {
            if (node is Box box)
                return box;
            if (node is Item { inBoxObj: Box around })
                return around;
        }
        return covered;
    }

    /// <summary>Puts a picture where it belongs now: the window may have changed at any moment of the game.</summary>
    protected void Settle(Item item)
    {
        var isShown = !_game.AllowMove(item);
        var box = isShown ? _boxes.Find(box => box.BoxId == item.BoxId) : item.inBoxObj;
        if (item.IsMoving && box is not null)
            item.ToBoxPlace(box.TakePlace(item.ItemID), box);
        else if (item.IsMoving)
            item.ToStartPlace();
        else if (!item.IsHeld)
            item.Place = box?.TakePlace(item.ItemID) ?? item.Start;
    }

    private void Drop(Item item, PointerEvent e)
    {
        var box = BoxUnder(item, e);
        _game.CheckItemInBox(e.IsBrokenOff ? null : box, item, _items);
    }

    private void ClearItems()
    {
        _build?.Destroy();
        _build = Layers.Boxes.Parent!.Add(new Node());
        _boxes.Clear();
        _items.Clear();
        foreach (var layer in (Node[])[Layers.Boxes, Layers.Items, Layers.Fronts, Layers.InHand])
            layer.DestroyChildren();
    }

    /// <summary>Some games show the solution first, and then let the pictures run away.</summary>
    private async Task Show(Node build)
    {
        var seconds = _game.StartShow(ItemsToBoxPlace);
        if (await build.Wait(seconds))
            _game.EndShow(ItemsToStartPlace);
    }

    private void ItemsToBoxPlace()
    {
        foreach (var item in _items)
        {
            if (_boxes.Find(box => box.BoxId == item.BoxId) is { } box)
                item.Place = box.TakePlace(item.ItemID);
        }
    }

    private void ItemsToStartPlace()
    {
        if (_items is [{ IsMoving: false }, ..])
            _game.SoundAction(4);
        _items.ForEach(item => item.ToStartPlace());
    }

    private void SetEditMode(bool edit)
    {
        if (edit == InEditMode)
            return;
        OnEditModeChanging();
        InEditMode = edit;
        StartGame();
    }

    protected virtual void OnEditModeChanging() { }

    private void PlaceAnew()
    {
        RefreshItemPlace();
        CreateView();
        _game.PlaceChanged();
    }

    private void RefreshItemPlace()
    {
        Layers.ScaleTo(_game.ScaleItem);
        var range = _game.RandomPlaceRange;
        _game.ItemPlaces =
        [
            .. LayOutPlaces(_game.PlaceToCreate)
                .Select(place => new Vector2store(
                    Layers.Items.ToLocal(place) + new Vector2(0, TopY) + range * new Vector2(Chance(), Chance())
                )),
        ];

        float Chance() => _random.NextSingle() * 2 - 1;
    }

    /// <summary>In columns on both sides, or in rows above and below the boxes.</summary>
    private List<Vector2> LayOutPlaces(int count)
    {
        var cell = (Vector2)(_game.ItemSize ?? new()) * _game.ScaleItem;
        var range = 2 * _game.RandomPlaceRange;
        var middle = Layers.Boxes.Parent!;
        var screen = Frame.Stage.Canvas;
        if (!_game.IsVerticalPlaced)
        {
            var rows = (_game.BoxSize?.Y ?? 0) * _game.ScaleItem.Y;
            var spacing = range + new Vector2(10, rows + 50);
            return Cells(new(0, -0.5f * (cell.Y + spacing.Y)), screen.X - 2 * SideMargin, spacing, count, columns: 0);
        }

        var perSide = count / 2;
        var columns = perSide > _game.verticalSideLimit ? 2 : 1;
        var gap = range + new Vector2(20);
        var width = columns * (cell.X + gap.X);
        var side = new Vector2((screen.X - width) / 2 - SideMargin, 0);
        var left = Cells(-side, width, gap, perSide, columns);
        var right = Cells(side, width, gap, perSide, columns);
        return [.. left.Zip(right, (one, other) => (Vector2[])[one, other]).SelectMany(pair => pair)];

        List<Vector2> Cells(Vector2 centre, float width, Vector2 spacing, int count, int columns)
        {
            var grid = middle.Add(
                new GridNode
                {
                    Place = centre,
                    Size = new(width, screen.Y),
                    CellSize = cell,
                    Spacing = spacing,
                    Columns = columns,
                    Children = [.. Enumerable.Range(0, count).Select(_ => new Node())],
                }
            );
            grid.LayOut();
            List<Vector2> places = [.. grid.Children.Select(marker => marker.WorldPlace)];
            grid.Destroy();
            return places;
        }
    }
}
