using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// Sorting into boxes: pictures sink into them, each to a place of its own. Staff choose a box and move these places.
/// </summary>
public sealed class Game7GameView : MovingObjectsGameView
{
    private static readonly Vector2 s_sizeWithoutPictures = new(250, 250);
    private static readonly Vector2 s_smallScreen = new(1920, 1080);

    private readonly MovingObjects _game;

    /// <summary>The boxes that the dragged picture touches, the last one touched at the end.</summary>
    private readonly List<Box> _selectedBoxes = [];

    private readonly List<PictureNode> _inBoxPlacesView = [];
    private Box? _editedBox;

    /// <summary>Frames the pictures in the box: its sides spread or gather them all.</summary>
    private SideFrame? _inBoxArea;

    public Game7GameView(MovingObjects game, GameScreen screen, Random random)
        : base(game, screen, random)
    {
        _game = game;
        Bridge.OnCustomCommand += CustomCommandFromAdmin;
    }

    protected override int StartBox => 0;
    protected override bool SinksIntoBoxes => true;

    public override void Dispose()
    {
        base.Dispose();
        Bridge.OnCustomCommand -= CustomCommandFromAdmin;
    }

    protected override void CreateBoxes()
    {
        _selectedBoxes.Clear();
        _inBoxPlacesView.Clear();
        _editedBox = null;
        base.CreateBoxes();
        foreach (var box in Boxes)
        {
            box.Back.Opacity = box.BoxId == 0 ? 0 : 1;
            foreach (var place in _game.InBoxPlaces?.GetValueOrDefault(box.BoxId) ?? [])
                box.InBoxPlaces.Add(new(place));
        }
    }

    /// <summary>A picture that lies at the edge is drawn into sight.</summary>
    protected override Vector2store StartOf(Vector2store place, Vector2 size) =>
        Places.InSight(place, size, s_smallScreen);

    /// <summary>The start places are as large as the largest picture.</summary>
    protected override void CreateEditItems()
    {
        base.CreateEditItems();
        var largest = _game
            .Boxes.SelectMany(box => box.Items)
            .Where(picture => picture.Texture is not null)
            .Select(picture => _game.SizeOf(picture, _game.ItemSize))
            .DefaultIfEmpty(s_sizeWithoutPictures)
            .MaxBy(size => size.X * size.Y);
        foreach (var place in Layers.Items.Children)
            place.Size = largest;
    }

    protected override void OnItemMoved(Item item)
    {
        foreach (var box in Boxes.Where(box => box.BoxId > 0))
        {
            if (!AreaOf(box).Overlaps(AreaOf(item)))
                _selectedBoxes.Remove(box);
            else if (!_selectedBoxes.Contains(box))
                _selectedBoxes.Add(box);
        }

        static Engine.Frames.Area AreaOf(Node node) =>
            new(node.Place.X - node.Size.X / 2, node.Place.Y - node.Size.Y / 2, node.Size.X, node.Size.Y);
    }

    protected override Box? BoxUnder(Item item, PointerEvent e)
    {
        var box = base.BoxUnder(item, e) ?? _selectedBoxes.LastOrDefault();
        _selectedBoxes.Clear();
        return box;
    }

    protected override void OnEditModeChanging()
    {
        if (InEditMode)
            StoreInBoxPlace();
    }

    private void CustomCommandFromAdmin(CustomCommands command, object? param, Action<bool>? onComplete)
    {
        switch (command)
        {
            case CustomCommands.EditTarget when param is int boxId:
                onComplete?.Invoke(true);
                CreateInBoxPlace(boxId);
                break;
            case CustomCommands.StopEditTarget:
                DestroyInBoxPlace();
                onComplete?.Invoke(true);
                break;
            case CustomCommands.SaveTarget when onComplete is not null:
                StoreInBoxPlace();
                onComplete(true);
                break;
        }
    }

    /// <summary>Shows one box alone, and in it every picture of the board, to be moved to its place.</summary>
    private void CreateInBoxPlace(int boxId)
    {
        DestroyInBoxPlace();
        _editedBox = Boxes.FirstOrDefault(box => box.BoxId == boxId);
        if (_editedBox is not { } edited)
        {
            Logger.LogWarning("Game7GameView.CreateInBoxPlace что-то пошло не так");
            return;
        }

        foreach (var box in Boxes)
            box.Active = box == edited;
        while (edited.InBoxPlaces.Count < _game.AllItemsCount)
            edited.InBoxPlaces.Add(new(Vector2.Zero));
        var root = _game.Boxes[boxId].Place;
        root.OnValueChanged = _ =>
        {
            PlaceInBox();
            FramePlaces();
        };
        foreach (var (itemId, _, picture) in Pictures())
        {
            var place = edited.InBoxPlaces[itemId];
            place.SetRoot(root);
            var view = AddEditItem(itemId, boxId, picture, place, PlaceInBoxChanged);
            view.Size = _game.SizeOf(picture, _game.ItemSize);
            view.AlphaHit = 0.25f;
            view.Opacity = 0.7f; // they may lie over one another
            _inBoxPlacesView.Add(view);
        }
        PlaceInBox();
        FramePlaces();
    }

    private void PlaceInBoxChanged()
    {
        FramePlaces();
        _game.PlaceChanged();
    }

    private void FramePlaces()
    {
        _inBoxArea?.Destroy();
        Vector2[] places = [.. _inBoxPlacesView.Select(view => view.Place)];
        if (places.Length < 2)
            return;

        var from = places.Aggregate(Vector2.Min);
        var size = places.Aggregate(Vector2.Max) - from;
        var edge = _inBoxPlacesView.Select(view => view.Size).Aggregate(Vector2.Max) / 2; // handles lie beside the pictures
        Vector2[] shares =
        [
            .. places.Select(
                (place, i) => new Vector2(Share(place.X - from.X, size.X, i), Share(place.Y - from.Y, size.Y, i))
            ),
        ];
        _inBoxArea = Layers.InHand.Add(new SideFrame(Enum.GetValues<Side>()));
        _inBoxArea.Show(new(from.X - edge.X, from.Y - edge.Y, size.X + 2 * edge.X, size.Y + 2 * edge.Y));
        _inBoxArea.Ended += _game.PlaceChanged;
        _inBoxArea.Changed += area =>
        {
            foreach (var (index, share) in shares.Index())
            {
                var place = _editedBox!.InBoxPlaces[index];
                (place.X, place.Y) = (
                    area.Left + edge.X + share.X * (area.Width - 2 * edge.X),
                    area.Bottom + edge.Y + share.Y * (area.Height - 2 * edge.Y)
                );
            }
            PlaceInBox();
        };

        // what lies on one spot is spread evenly
        float Share(float way, float whole, int index) => whole > 1 ? way / whole : (index + 0.5f) / places.Length;
    }

    private void PlaceInBox()
    {
        if (_editedBox is not { IsDestroyed: false } box)
            return;
        Vector2 root = _game.Boxes[box.BoxId].Place;
        foreach (var (index, view) in _inBoxPlacesView.Index())
            view.Place = root + box.InBoxPlaces[index];
    }

    private void DestroyInBoxPlace()
    {
        foreach (var view in _inBoxPlacesView)
            view.Destroy();
        _inBoxPlacesView.Clear();
        _inBoxArea?.Destroy();
        _inBoxArea = null;
        if (_editedBox is { } edited)
            _game.Boxes[edited.BoxId].Place.OnValueChanged = null;
        _editedBox = null;
        foreach (var box in Boxes)
            box.Active = true;
    }

    private void StoreInBoxPlace() =>
        _game.InBoxPlaces = Boxes.ToDictionary(
            box => box.BoxId,
            box => box.InBoxPlaces.ConvertAll(place => place.CloneVector2Store())
        );
}
