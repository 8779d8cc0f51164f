using Microsoft.Xna.Framework;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>A word or a row is put together from pictures: each place of the row expects one.</summary>
[StoredAs("MiniGames.MovingObjects.CollectWord")]
public class CollectWord : MiniGameMovingBase
{
    private static readonly Vector2 s_sizeWithoutPictures = new(200, 200);

    private const float UsualDistance = 20;
    private const float UsualMargin = 50;
    private const float SmallScreen = 1080;
    private const float RowOnSmallScreen = 1720;

    /// <summary>What the header and the margins around the places take of the height.</summary>
    private const float AroundRow = 220;

    /// <summary>Kept free for pictures to lie lower than the others.</summary>
    public const float RoomToFall = 100;

    private Vector2store? _itemSize;
    private bool _allowWrongPlace = true;

    public CollectWord()
        : this(-1) { }

    public CollectWord(int id)
        : base(id) { }

    // Some of these are written for other readers only: what counts is worked out anew.

    /// <summary>The pixels of the first picture that has some. None makes it be asked for again.</summary>
    public override Vector2store? ItemSize
    {
        get =>
            _itemSize ??= Boxes
                .Skip(1)
                .SelectMany(box => box.Items)
                .Select(picture => picture.Texture)
                .FirstOrDefault(picture => picture is not null)
                is { } first
                ? new(first.Width, first.Height)
                : new(s_sizeWithoutPictures);
        set => _itemSize = value;
    }
    public override bool showReady { get; set; }

    /// <summary>Any free place takes a picture, and the whole row is judged at the end.</summary>
    public bool AllowWrongPlace
    {
        get => _allowWrongPlace;
        set => _allowWrongPlace = value;
    }
    public override Vector2store? BoxSize
    {
        get => ItemSize;
        set { }
    }

    /// <summary>Places in the row.</summary>
    public int ItemCount
    {
        get => Boxes.Count - 1;
        set
        {
            SetBoxCount(value + 1);
            SetPlaceCount(value);
        }
    }

    /// <summary>What is seen where a picture is missing.</summary>
    public TextureData? TargetPlaceTexture { get; set; } = new();

    /// <summary>Margins: beside the row, and below the pictures.</summary>
    public Vector2store? indent = new(UsualMargin, UsualMargin);

    /// <summary>Between two places of the row.</summary>
    public float distance = UsualDistance;

    /// <summary>What the pictures leave room for; so are the margins.</summary>
    public Bounds DistanceBounds => Bounds.UpTo(900, distance => HasRoom(Margins, distance));
    public Bounds SideBounds => Bounds.UpTo(1600, side => HasRoom(new(side, Margins.Y), distance));
    public Bounds BelowBounds => Bounds.UpTo(600, below => HasRoom(new(Margins.X, below), distance));

    public override GameType GameType => GameType.Game13;
    public override int PlaceToCreate => ItemsToBoxCount;

    /// <summary>Pictures may be dragged; not while the solution is shown.</summary>
    protected bool IsReady { get; set; } = true;

    public override bool AllowMove(IItem item) => IsReady;

    /// <summary>Equal pictures may change places.</summary>
    public override bool BelongsIn(IBox box, IItem item) =>
        base.BelongsIn(box, item)
        || Boxes.ElementAtOrDefault(box.BoxId)?.Items is [{ IsBlank: false } first, ..] && first.ID == item.TextureId;

    public override void FitNumbers()
    {
        base.FitNumbers();
        if (distance < 0 || Margins.X < 0 || Margins.Y < 0 || !HasRoom(Margins, distance))
            (distance, indent) = (UsualDistance, new(UsualMargin, UsualMargin));
    }

    /// <summary>As large as the pictures can be, so that the row fits and room is left below it.</summary>
    /// <param name="height">Of the screen.</param>
    /// <param name="width">Of the row.</param>
    /// <param name="count">Of the places in it.</param>
    public Vector2 CellFor(float height, float width, int count) =>
        CellFor(height, width, count, ItemSize ?? new(s_sizeWithoutPictures), Margins, distance);

    public override void AddBox() => Boxes.Add(new() { BackImage = TargetPlaceTexture ?? new(), Items = [new()] });

    public override float StartShow(Action toBoxes)
    {
        IsReady = true;
        return 0;
    }

    public override void Reset()
    {
        Logger.Log($"<color=Blue>[{Title}]Override Reset() INVOKED</color>");
        IsReady = true;
        base.Reset();
    }

    /// <summary>Decides nothing while a place is empty.</summary>
    public override void CheckGameOver()
    {
        if (IsFull)
            base.CheckGameOver();
    }

    public override object Clone()
    {
        var copy = (CollectWord)base.Clone();
        copy.TargetPlaceTexture = TextureUtils.CloneTextureData(TargetPlaceTexture);
        copy.indent = indent?.CloneVector2Store();
        return copy;
    }

    protected override void DefaultPlaces() => Boxes.Add(new());

    /// <summary>Or an empty place would be left over.</summary>
    protected override bool IsInPlay(BoxData box) => box.Items.Exists(item => item.Texture is not null);

    private Vector2 Margins => indent ?? new();

    /// <summary>Measured by a square picture: the real ones need not be there yet.</summary>
    private bool HasRoom(Vector2 margins, float distance) =>
        CellFor(SmallScreen, RowOnSmallScreen, Math.Max(1, ItemCount), s_sizeWithoutPictures, margins, distance).X
        >= Bounds.LeastSide;

    private static Vector2 CellFor(float height, float width, int count, Vector2 item, Vector2 margins, float distance)
    {
        var cell = item * (width - margins.X - distance * count) / (item.X * count);
        var reserve = AroundRow + RoomToFall + margins.Y + distance;
        return 2 * cell.Y + reserve > height ? cell * (height - reserve) / (2 * cell.Y) : cell;
    }

    protected override bool AllowBadPlace(IBox box, IItem item) => _allowWrongPlace;

    protected override bool AllowItemInCurrentBox(IBox box, IItem item, IReadOnlyList<IItem> items)
    {
        SoundAction(box.BoxId == item.BoxId ? 1 : 0);
        return (AllowBadPlace(box, item) || IsRight(item))
            && items.Count(other => other.inBoxObj?.BoxId == box.BoxId) == 1;
    }
}
