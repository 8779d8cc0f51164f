using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>A card on the table, as the rules see it. What it is asked to do ends with false when it was taken away.</summary>
public interface ICard
{
    /// <summary>Both cards of a pair hold the same one.</summary>
    Sprite? Picture { get; }
    bool IsOpen { get; }
    Task<bool> Open();
    Task<bool> Close();

    /// <summary>One of two that are no pair: stays open to be looked at.</summary>
    Task<bool> Differ(float seconds);

    /// <summary>One of a pair: stays open for good.</summary>
    void Keep();
}

/// <summary>All pictures lie twice on the table, face down. The child turns two cards at a time and keeps equal ones.</summary>
[StoredAs("MiniGames.Memory.Memory")]
public sealed class Memory : MiniGame
{
    private const int FewestPictures = 4;
    private const float UsualGap = 20;
    private const float UsualMargin = 50;

    private Table _table = new([], 0);

    public Memory()
        : base(-1) { }

    public Memory(int id)
        : base(id)
    {
        while (Pictures.Count < FewestPictures)
            Pictures.Add(new TextureData());
    }

    public override bool showReady { get; set; }

    /// <summary>Without a picture the cards get the program's own back.</summary>
    public TextureData? BackSideCard { get; set; } = new();
    public TextureData? FrontSideCard { get; set; } = new();

    /// <summary>One for each pair.</summary>
    public List<TextureData> Pictures { get; set; } = [];

    /// <summary>Between neighbouring cards.</summary>
    public float GapSize { get; set; } = UsualGap;
    public float OpenTime { get; set; } = 1;

    /// <summary>Margins of the table: left and right, below and half as much above.</summary>
    public Vector2store? indent { get; set; } = new(UsualMargin, UsualMargin);

    /// <summary>What the cards leave room for; so are the margins.</summary>
    public Bounds GapBounds => Bounds.UpTo(300, gap => HasRoom(Margins, gap));
    public Bounds SideBounds => Bounds.UpTo(900, side => HasRoom(new(side, Margins.Y), GapSize));
    public Bounds BelowBounds => Bounds.UpTo(600, below => HasRoom(new(Margins.X, below), GapSize));

    public override GameType GameType => GameType.Game10;

    /// <summary>Without the blank ones: any two of these would be a pair.</summary>
    public List<TextureData> ShownPictures => Pictures.FindAll(IsSeen);

    public override bool IsComplete => Pictures.Count > 0 && _table.Cards.Count == 0;

    public override bool CantRun => ShownPictures.Count == 0;

    /// <summary>No card is moving, and no wrong pair is being looked at.</summary>
    public bool CanClick => _table.CanClick;

    public override void FitNumbers()
    {
        base.FitNumbers();
        if (GapSize < 0 || Margins.X < 0 || Margins.Y < 0 || !HasRoom(Margins, GapSize))
            (GapSize, indent) = (UsualGap, new(UsualMargin, UsualMargin));
    }

    /// <summary>New cards lie on the table, the old ones are gone.</summary>
    /// <param name="openTime">Seconds to look at two different cards.</param>
    public void Deal(IEnumerable<ICard> cards, float openTime) => _table = new([.. cards], openTime);

    public async Task Click(ICard card)
    {
        var table = _table;
        if (!table.CanClick || card.IsOpen || !table.Cards.Contains(card))
            return;

        table.CanClick = false;
        var first = table.ClickedCard;
        table.ClickedCard = first is null ? card : null;
        var isPair = first is not null && first.Picture == card.Picture;
        var opened = card.Open();
        SoundAction(
            first is null ? 2
            : isPair ? 1
            : 0
        );
        if (isPair)
            OpenCards(card, first!);

        // whoever took the cards away has also dealt anew
        if (!await opened)
            return;
        if (isPair)
        {
            first!.Keep();
            card.Keep();
        }
        else if (first is not null)
        {
            _ = first.Differ(table.OpenTime);
            if (!await card.Differ(table.OpenTime))
                return;
            SoundAction(3);
            _ = first.Close();
            _ = card.Close();
        }
        table.CanClick = true;
    }

    /// <summary>Won when no card is left to turn.</summary>
    public override void CheckGameOver() => GameOver(_table.Cards.Count == 0);

    public override void Reset()
    {
        Logger.Log($"<color=Blue>[{Title}]Override Reset() INVOKED</color>");
        _table.CanClick = true;
    }

    /// <summary>Nobody can see a card's picture through its back.</summary>
    public bool CheckAlpha() => BackSideCard?.Texture is not { } back || back.Pixels.Data.All(pixel => pixel.A >= 128);

    public override object Clone()
    {
        var copy = (Memory)base.Clone();
        copy.BackSideCard = TextureUtils.CloneTextureData(BackSideCard);
        copy.FrontSideCard = TextureUtils.CloneTextureData(FrontSideCard);
        copy.Pictures = TextureUtils.CloneTextureDataList(Pictures);
        copy.indent = indent?.CloneVector2Store();
        copy.Deal([], _table.OpenTime);
        return copy;
    }

    private Vector2 Margins => indent ?? new();

    /// <summary>Small fingers hit the cards.</summary>
    private bool HasRoom(Vector2 margins, float gap) =>
        CardGrid.For(Bounds.Field, margins, gap, Math.Max(1, Pictures.Count)).Cell >= Bounds.LeastSide;

    private void OpenCards(ICard card, ICard clickedCard)
    {
        _table.Cards.Remove(card);
        _table.Cards.Remove(clickedCard);
        if (_table.Cards.Count == 0 && !showReady)
            CheckGameOver();
    }

    /// <summary>One deal.</summary>
    private sealed class Table(List<ICard> cards, float openTime)
    {
        /// <summary>Those that have no pair yet.</summary>
        public List<ICard> Cards => cards;
        public float OpenTime => openTime;
        public ICard? ClickedCard { get; set; }
        public bool CanClick { get; set; } = true;
    }
}
