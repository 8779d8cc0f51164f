using Microsoft.Xna.Framework;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A word or a row is put together from pictures: each place of the row expects one.</summary>
[StoredAs("MiniGames.MovingObjects.CollectWord")]
public class CollectWord : MiniGameMovingBase
{
    private static readonly Vector2 s_sizeWithoutPictures = new(200, 200);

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
    public Vector2store? indent = new(50, 50);

    /// <summary>Between two places of the row.</summary>
    public float distance = 20;

    public override GameType GameType => GameType.Game13;
    public override int PlaceToCreate => ItemsToBoxCount;

    /// <summary>Pictures may be dragged; not while the solution is shown.</summary>
    protected bool IsReady { get; set; } = true;

    public override bool AllowMove(IItem item) => IsReady;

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

    protected override bool AllowBadPlace(IBox box, IItem item) => _allowWrongPlace;

    protected override bool AllowItemInCurrentBox(IBox box, IItem item, IReadOnlyList<IItem> items)
    {
        SoundAction(box.BoxId == item.BoxId ? 1 : 0);
        return (AllowBadPlace(box, item) || IsRight(item))
            && items.Count(other => other.inBoxObj?.BoxId == box.BoxId) == 1;
    }

    /// <summary>Equal pictures may change places.</summary>
    protected override bool IsRight(IItem item) =>
        base.IsRight(item)
        || Boxes.ElementAtOrDefault(item.inBoxObj?.BoxId ?? -1)?.Items is [{ IsBlank: false } first, ..]
            && first.ID == item.TextureId;
}
