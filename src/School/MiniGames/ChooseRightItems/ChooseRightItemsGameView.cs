using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Lays out the pictures to choose from, in one row or in two, and beside them the target.</summary>
public sealed class ChooseRightItemsGameView : MiniGameView
{
    private const float Spacing = 32;
    private const float Margin = 60;
    private const float OneRowHeight = 520;
    private const float TwoRowsHeight = 400;

    /// <summary>Whoever taps sooner again has not looked.</summary>
    private static readonly TimeSpan s_look = TimeSpan.FromSeconds(0.6);

    /// <summary>So long new pictures are not taken for the ones before.</summary>
    private static readonly TimeSpan s_new = TimeSpan.FromSeconds(1.5);

    private readonly ChooseRightItems _chooseRightItems;
    private readonly Random _random;
    private readonly Clock _clock;
    private readonly RowNode _itemsParent;
    private readonly RowNode _topParent;
    private readonly RowNode _bottomParent;
    private SpokenSample? _sample;
    private long _dealt;
    private long _lastTap;
    private bool _hasLooked;

    public ChooseRightItemsGameView(ChooseRightItems game, GameScreen screen, Random random, Clock clock)
        : base(game, screen)
    {
        _chooseRightItems = game;
        _random = random;
        _clock = clock;
        _itemsParent = AddRow(0.5f);
        _topParent = AddRow(0.75f);
        _bottomParent = AddRow(0.25f);
    }

    protected override void StartGame()
    {
        RefreshUI();
        if (_chooseRightItems.ItemsData.Count > 0)
            CreateItems();
    }

    protected override void Arrange()
    {
        Fit(_itemsParent, OneRowHeight);
        Fit(_topParent, TwoRowsHeight);
        Fit(_bottomParent, TwoRowsHeight);
    }

    private void CreateItems()
    {
        var game = _chooseRightItems;
        foreach (var row in (RowNode[])[_itemsParent, _topParent, _bottomParent])
            row.DestroyChildren();

        TextureData[] pictures = [.. game.ShownItems];
        _random.Shuffle(pictures);
        var (first, second) = game.Use_Two_Rows ? (_topParent, _bottomParent) : (_itemsParent, _itemsParent);
        CreateTargetItem();
        foreach (var (index, picture) in pictures.Index())
        {
            var caption = game.ItemsNames?.Find(name => name.ImageId == picture.ID)?.Name ?? "";
            var item = new ChooseRightItem(picture.ID, picture.Texture, caption);
            item.PointerDown += _ => NoteTap();
            item.OnSelect += Choose;
            (index < pictures.Length / 2 ? first : second).Add(item);
        }

        Arrange();
        Appear(Frame.Field.All<ChooseRightItem>());
        (_dealt, _hasLooked) = (_clock.GetTimestamp(), false);
    }

    /// <summary>Small hands tap on while the narrator comforts, and would choose whatever comes to lie under them.</summary>
    private void NoteTap()
    {
        _hasLooked |= _clock.GetElapsedTime(_lastTap) >= s_look || _clock.GetElapsedTime(_dealt) >= s_new;
        _lastTap = _clock.GetTimestamp();
    }

    private void Choose(ChooseRightItem item)
    {
        if (_hasLooked)
            _chooseRightItems.CheckChoosedItem(item);
    }

    private void CreateTargetItem()
    {
        _sample?.Destroy();
        _sample = null;
        if (_chooseRightItems.TargetImage?.Texture is { } target)
            _sample = Frame.Field.Add(
                new SpokenSample(target, _chooseRightItems.targetName?.Name ?? "")
                {
                    Anchors = Anchors.At(new(0, 0.5f), new(Margin + SpokenSample.Width / 2, 0)),
                }
            );
        foreach (var row in (RowNode[])[_itemsParent, _topParent, _bottomParent])
            row.Anchors = row.Anchors! with
            {
                LowerLeft = new(_sample is null ? Margin : Margin + SpokenSample.Width + Spacing, 0),
            };
    }

    /// <summary>Items keep their shape, so a row that is too long becomes lower.</summary>
    private static void Fit(RowNode row, float height)
    {
        row.Size = new(row.Size.X, height);
        row.Stage!.LayOut();
        var needed = row.Children.Sum(item => item.Size.X + Spacing);
        if (needed > row.Size.X)
            row.Size = new(row.Size.X, row.Size.X / (needed / height) - Spacing);
    }

    private RowNode AddRow(float height) =>
        Frame.Field.Add(
            new RowNode
            {
                Anchors = new(new(0, height), new(1, height), new(Margin, 0), new(Margin, 0)),
                Spacing = Spacing,
                Stretches = true,
            }
        );
}
