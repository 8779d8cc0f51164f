using Microsoft.Xna.Framework;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Pictures are sorted into boxes. Some may belong in none.</summary>
[StoredAs("MiniGames.MovingObjects.MovingObjects")]
public sealed class MovingObjects : MiniGameMovingBase
{
    private static readonly Vector2 s_boxRoom = new(1900, 700);
    private static readonly Vector2 s_itemRoom = new(400, 400);

    public MovingObjects()
        : this(-1) { }

    public MovingObjects(int id)
        : base(id) { }

    /// <summary>What is put into a wrong box stays there until all is judged. Otherwise it comes back at once.</summary>
    public bool AllowWrongPlace { get; set; } = true;
    public override Vector2store? BoxSize { get; set; }
    public override Vector2store? ItemSize { get; set; }

    /// <summary>For each box and each picture of the board: where it lies in the box, counted from the box's place.</summary>
    public Dictionary<int, List<Vector2store>>? InBoxPlaces = [];

    /// <summary>They depend on the pictures.</summary>
    public Bounds BoxBounds =>
        BoundsOf(Boxes.Skip(1).SelectMany(box => (TextureData[])[box.BackImage, box.FrontImage]), s_boxRoom);

    /// <inheritdoc cref="BoxBounds"/>
    public Bounds ItemBounds => BoundsOf(Boxes.SelectMany(box => box.Items), s_itemRoom);

    public override GameType GameType => GameType.Game7;
    public override Vector2 RandomPlaceRange => new(30, 30);
    public override int PlaceToCreate => AllItemsCount;
    public override float BoxAlphaHit => 0.5f;
    public int AllItemsCount => Boxes.Sum(box => box.Items.Count);

    public override void FitNumbers()
    {
        base.FitNumbers();
        BoxSize = Fit(BoxSize, BoxBounds);
        ItemSize = Fit(ItemSize, ItemBounds);
        ItemPlaces.ForEach(Places.Fit);
        foreach (var box in Boxes)
            Places.Fit(box.Place);

        static Vector2store? Fit(Vector2store? factor, Bounds bounds) =>
            factor is null ? null : new(bounds.Fit(factor.X), bounds.Fit(factor.Y));
    }

    /// <summary>A new box has a picture to fill in.</summary>
    public override void AddBox() => Boxes.Add(new() { Items = [new()] });

    /// <summary>A lost attempt is told only where somebody can lose: wrong pictures stay, or a button judges.</summary>
    public override void GameOver(bool win)
    {
        if (win || AllowWrongPlace || showReady)
            base.GameOver(win);
    }

    public override object Clone()
    {
        var copy = (MovingObjects)base.Clone();
        copy.InBoxPlaces = InBoxPlaces?.ToDictionary(box => box.Key, box => box.Value.CloneVector2StoreList());
        return copy;
    }

    protected override void DefaultPlaces() => Boxes.Add(new());

    protected override bool AllowBadPlace(IBox box, IItem item) => AllowWrongPlace;

    /// <summary>A box without a back is not, nor one that nobody can see.</summary>
    protected override bool IsInPlay(BoxData box) =>
        !box.BackImage.IsBlank && (box.BackImage.Texture ?? box.FrontImage.Texture) is not null;

    protected override bool AllowItemInCurrentBox(IBox box, IItem item, IReadOnlyList<IItem> items)
    {
        TakeOver(box, item, items);
        return IsInPlay(Boxes[box.BoxId]) && base.AllowItemInCurrentBox(box, item, items);
    }

    /// <summary>
    /// A carrot for each hare: nobody can tell equal pictures apart. Whichever comes first belongs there, and the one that
    /// was meant belongs where this one did.
    /// </summary>
    private static void TakeOver(IBox box, IItem item, IReadOnlyList<IItem> items)
    {
        var meant = items.FirstOrDefault(other =>
            other.BoxId == box.BoxId
            && other.inBoxObj?.BoxId != box.BoxId
            && other.TextureId == item.TextureId
            && item.TextureId > 0
        );
        if (meant is null || item.BoxId == box.BoxId)
            return;
        (item.ItemID, meant.ItemID) = (meant.ItemID, item.ItemID);
        (item.BoxId, meant.BoxId) = (meant.BoxId, item.BoxId);
    }

    // what the editor asks before it stores the game

    /// <summary>No pictures belong in a box that is not in play.</summary>
    public bool CheckNotActiveBox() => Boxes.Skip(1).All(box => box.Items.Count == 0 || !box.BackImage.IsBlank);

    public bool CheckItemImage() => Boxes.All(box => box.Items.All(picture => !picture.IsBlank));

    public bool CheckBoxBackImage() => Boxes.Skip(1).All(box => !box.BackImage.IsBlank);

    /// <summary>Nothing lies outside the screen.</summary>
    public bool CheckRange() =>
        ItemPlaces.All(place => IsOnScreen(place))
        && Boxes.All(box => IsOnScreen(box.Place))
        && (InBoxPlaces ?? [])
            .Where(inBox => inBox.Key >= 0 && inBox.Key < Boxes.Count)
            .All(inBox => inBox.Value.All(place => IsOnScreen((Vector2)Boxes[inBox.Key].Place + place)));

    private static Bounds BoundsOf(IEnumerable<TextureData> pictures, Vector2 room) =>
        Bounds.OfScale(
            pictures
                .Select(picture => picture.NaturalSize)
                .OfType<Point>()
                .Select(size => size.ToVector2() * SizeShare),
            room
        );

    private static bool IsOnScreen(Vector2 place) => place is { X: >= -960 and < 960, Y: >= -540 and < 540 };
}
