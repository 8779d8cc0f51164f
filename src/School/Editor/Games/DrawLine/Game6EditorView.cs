using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Joining by lines: the pairs, above and below.</summary>
public sealed class Game6EditorView : MiniGameEditorView<DrawLine>
{
    /// <summary>As many lines can be told apart by their colours.</summary>
    private const int MaxItemsCount = 8;

    private readonly FormRows<TwainAdminItemView> _items;
    private readonly FoldGroup _pairs;
    private readonly PressButton _addItem;

    public Game6EditorView(GameEditorPage page)
        : base(page, GameType.Game6, "Game6Editor")
    {
        _items = new(Find<VerticalStackPanel>("_items"), () => new TwainAdminItemView());
        _pairs = Find<FoldGroup>("_pairs");
        _addItem = Find<PressButton>("AddItemButton");
        _addItem.Click += (_, _) =>
            Edit(() =>
            {
                var place = Game.CountOfTwains; // it changes with the first of the two
                Game.TopItemsData.Insert(place, NewItem());
                Game.BottomItemsData.Insert(place, NewItem());
            });
    }

    protected override void Unpack() => Game.LoadItemsData();

    public override GameProblem? Validate() =>
        Game.TopItemsData.Concat(Game.BottomItemsData).Any(IsEmpty)
            ? new(
                "Пары",
                "Для того чтобы сохранить игру, нужно добавить картинку или подпись каждому предмету!",
                _pairs.Head
            )
        : Game.CorrectAnswersAmount() == 0
            ? new("Пары", "Для того чтобы сохранить игру, нужно добавить хотя бы одну верную пару!", _pairs.Head)
        : null;

    /// <summary>The game keeps exactly the pictures that are in use.</summary>
    public override Task PreSaveLogic()
    {
        Game.LoadItemsData();
        return Task.CompletedTask;
    }

    protected override void RefreshItems()
    {
        var count = Game.CountOfTwains;
        for (var i = 0; i < count; i++)
            Game.TopItemsData[i].ItemTwainID = Game.BottomItemsData[i].ItemTwainID = i;
        _items.Show(
            Enumerable.Range(0, count),
            (row, place, _) =>
            {
                row.Set(Game.TopItemsData[place], Game.BottomItemsData[place]);
                row.OnClickImage = item => PickPicture(picture => item.TextureData = picture);
                row.OnChanged = RefreshGame;
                row.OnRemoveClick = () =>
                    Edit(() =>
                    {
                        Game.TopItemsData.RemoveAt(place);
                        Game.BottomItemsData.RemoveAt(place);
                    });
            }
        );
        _pairs.Count = $"{count}/{MaxItemsCount}";
        _addItem.Enabled = count < MaxItemsCount;
    }

    private static bool IsEmpty(ItemData item) => item.TextureData.IsBlank && string.IsNullOrWhiteSpace(item.Name);

    private static ItemData NewItem() => new() { Name = "", isPair = true };
}
