using Myra.Graphics2D.UI;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Rows to put together: words, rows and cards. The game lays its row out by itself.</summary>
public class Game13EditorView : MiniGameEditorView<CollectWord>
{
    private readonly CountedPictures _pictures;
    private readonly FoldGroup _row;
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
        _pictures = Find<CountedPictures>("_pictures");
        _distance = Find<TextFieldView>("_distance");
        _indent = Find<Vector2FieldView>("_indent");
        _targetPlace = Find<PictureField>("_targetPlace");
        _allowWrongPlace = Find<CheckButton>("_allowWrongPlace");

        _pictures.CountChanged += count => Change(() => Game.ItemCount = count);
        _distance.Number.Take(
            () => Game.DistanceBounds,
            () => Game.distance,
            distance => Edit(() => Game.distance = distance)
        );
        _indent.X.Take(() => Game.SideBounds, () => Indent.X, x => Edit(() => Indent.X = x));
        _indent.Y.Take(() => Game.BelowBounds, () => Indent.Y, y => Edit(() => Indent.Y = y));
        _allowWrongPlace.Click += (_, _) => Edit(() => Game.AllowWrongPlace = _allowWrongPlace.IsChecked);
        _targetPlace.OnClick = () => Pickers.PickPicture(SetTargetPlace);
        _targetPlace.OnRemove = () => SetTargetPlace(new());
    }

    private Vector2store Indent => Game.indent ??= new(0, 0);

    protected override void Unpack() => Game.BoxesFromStore();

    public override void InitializeUI()
    {
        _allowWrongPlace.IsChecked = Game.AllowWrongPlace;
        RefreshItems();
    }

    public override GameProblem? Validate() =>
        Game.ItemCount == 0
            ? new("Ряд картинок", "Для того чтобы сохранить игру, нужно добавить в ряд картинки!", _row.Head)
        : Game.Boxes.Skip(1).Any(box => box.Items is not [{ IsBlank: false }, ..])
            ? new(
                "Ряд картинок",
                "Для того чтобы сохранить игру, нужно добавить картинку на каждое место ряда: одно или несколько пусты!",
                _row.Head
            )
        : null;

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
        _distance.Number.Show(Game.distance);
        _indent.Show(Indent.X, Indent.Y);
        _pictures.Show(
            [.. Game.Boxes.Skip(1).Select(box => box.Items.FirstOrDefault())],
            place =>
            {
                var box = Game.Boxes[place + 1];
                Pickers.PickPicture(picture => Change(() => box.Items = [picture]));
            },
            place =>
                Change(() =>
                {
                    Game.Boxes.RemoveAt(place + 1);
                    Game.SetPlaceCount(Game.ItemCount);
                })
        );
        _row.Count = $"{Game.ItemCount}/{_pictures.Most}";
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

    private void SetTargetPlace(TextureData picture) =>
        Change(() =>
        {
            Game.TargetPlaceTexture = picture;
            foreach (var box in Game.Boxes.Skip(1))
                box.BackImage = picture;
        });
}
