using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Rows to put together: words, rows and cards. The game lays its row out by itself.</summary>
public class Game13EditorView : MiniGameEditorView<CollectWord>
{
    private const int MaxCount = 10;

    private readonly FormRows<PictureField> _items;
    private readonly FoldGroup _row;
    private readonly TextFieldView _count;
    private readonly TextFieldView _distance;
    private readonly Vector2FieldView _indent;
    private readonly PictureField _targetPlace;
    private readonly CheckButton _allowWrongPlace;

    public Game13EditorView(GameEditorPage page)
        : this(page, GameType.Game13) => Find<Widget>("_showTime").Visible = false;

    protected Game13EditorView(GameEditorPage page, GameType type)
        : base(page, type, "RowEditor")
    {
        _row = Find<FoldGroup>("_row");
        _items = new(Find<FlowPanel>("_items"), () => new PictureField { Width = 104, FaceHeight = 92 });
        _count = Find<TextFieldView>("_count");
        _distance = Find<TextFieldView>("_distance");
        _indent = Find<Vector2FieldView>("_indent");
        _targetPlace = Find<PictureField>("_targetPlace");
        _allowWrongPlace = Find<CheckButton>("_allowWrongPlace");

        _count.TextInput.TakeWholeNumbers(SetCount);
        Find<PressButton>("AddItemButton").Click += (_, _) => SetCount(Game.ItemCount + 1);
        _distance.TextInput.TakeNumbers(() => Game.distance, distance => Edit(() => Game.distance = distance));
        _indent.XInput.TakeNumbers(() => Indent.X, x => Edit(() => Indent.X = x));
        _indent.YInput.TakeNumbers(() => Indent.Y, y => Edit(() => Indent.Y = y));
        _allowWrongPlace.Click += (_, _) => Edit(() => Game.AllowWrongPlace = _allowWrongPlace.IsChecked);
        _targetPlace.OnClick = () => Pickers.PickPicture(SetTargetPlace);
        _targetPlace.OnRemove = () => SetTargetPlace(new());
    }

    private Vector2store Indent => Game.indent ??= new(0, 0);

    public override void InitializeUI()
    {
        Game.BoxesFromStore();
        _distance.TextInput.ShowNumber(Game.distance);
        _indent.XInput.ShowNumber(Indent.X);
        _indent.YInput.ShowNumber(Indent.Y);
        _allowWrongPlace.IsChecked = Game.AllowWrongPlace;
        RefreshItems();
    }

    /// <summary>The game has read its boxes from the record anew.</summary>
    public override void OnSceneWasLoaded() => RefreshItems();

    public override Task PreSaveLogic()
    {
        Game.Name = Game.Title;
        Game.BoxesToStore();
        return Task.CompletedTask;
    }

    protected override void RefreshItems()
    {
        _items.Show(
            Game.Boxes.Skip(1),
            (field, box, place) =>
            {
                field.Show(box.Items.FirstOrDefault());
                field.OnClick = () => Pickers.PickPicture(picture => Change(() => box.Items = [picture]));
                field.OnRemove = () =>
                    Change(() =>
                    {
                        Game.Boxes.RemoveAt(place + 1);
                        Game.SetPlaceCount(Game.ItemCount);
                    });
            }
        );
        _row.Count = $"{Game.ItemCount}/{MaxCount}";
        _count.TextInput.Text = $"{Game.ItemCount}";
        _targetPlace.Show(Game.TargetPlaceTexture);
    }

    /// <summary>The record that is stored follows each change, or a preview that is still to open would undo it.</summary>
    private void Change(Action change) =>
        Edit(() =>
        {
            change();
            Game.ItemSize = null; // of the first picture, which may be another one now
            Game.BoxesToStore();
        });

    private void SetCount(int count)
    {
        count = Math.Min(count, MaxCount);
        if (count == Game.ItemCount)
            _count.TextInput.Text = $"{count}";
        else
            Change(() => Game.ItemCount = count);
    }

    private void SetTargetPlace(TextureData picture) =>
        Change(() =>
        {
            Game.TargetPlaceTexture = picture;
            foreach (var box in Game.Boxes.Skip(1))
                box.BackImage = picture;
        });
}
