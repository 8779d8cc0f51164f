using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Finding pairs: a picture for each pair, and the back of all cards.</summary>
public sealed class Game10EditorView : MiniGameEditorView<Memory>, IDisposable
{
    private const int MaxItems = 32;

    private readonly Picture _usualBack = PictureLoader.LoadNow(Assets.At("pictures", "card-back.png"));
    private readonly FormRows<PictureField> _pictures;
    private readonly FoldGroup _cards;
    private readonly TextFieldView _count;
    private readonly TextFieldView _gap;
    private readonly Vector2FieldView _indent;
    private readonly PictureField _backSide;

    public Game10EditorView(GameEditorPage page)
        : base(page, GameType.Game10, "Game10Editor")
    {
        _cards = Find<FoldGroup>("_cards");
        _count = Find<TextFieldView>("_count");
        _gap = Find<TextFieldView>("_gap");
        _indent = Find<Vector2FieldView>("_indent");
        _backSide = Find<PictureField>("_backSide");
        _backSide.Fallback = _usualBack;
        _pictures = new(Find<FlowPanel>("_items"), () => new PictureField { Width = 92, FaceHeight = 80 });

        _count.TextInput.TakeWholeNumbers(SetCount);
        Find<PressButton>("AddItemButton").Click += (_, _) => SetCount(Game.Pictures.Count + 1);
        _gap.TextInput.TakeWholeNumbers(gap =>
        {
            if (gap != Game.GapSize)
                Edit(() => Game.GapSize = gap);
        });
        _indent.XInput.TakeNumbers(() => Indent.X, x => Edit(() => Indent.X = x));
        _indent.YInput.TakeNumbers(() => Indent.Y, y => Edit(() => Indent.Y = y));
        _backSide.OnClick = () => PickPicture(picture => Game.BackSideCard = picture);
        _backSide.OnRemove = () => Edit(() => Game.BackSideCard = new());
    }

    private Vector2store Indent => Game.indent ??= new(0, 0);

    public override void InitializeUI()
    {
        _gap.TextInput.ShowNumber(Game.GapSize);
        _indent.XInput.ShowNumber(Indent.X);
        _indent.YInput.ShowNumber(Indent.Y);
        RefreshItems();
    }

    public override GameProblem? Validate() =>
        Game.CheckAlpha() ? null : new("Прозрачный фон", "Нельзя добавлять рубашку с прозрачным фоном", _backSide);

    public void Dispose() => _usualBack.Destroy();

    protected override void RefreshItems()
    {
        _backSide.Show(Game.BackSideCard);
        _pictures.Show(
            Game.Pictures,
            (field, picture, place) =>
            {
                field.Show(picture);
                field.OnClick = () => PickPicture(chosen => Game.Pictures[place] = chosen);
                field.OnRemove = () => Edit(() => Game.Pictures.RemoveAt(place));
            }
        );
        _cards.Count = $"{Game.Pictures.Count}/{MaxItems}";
        _count.TextInput.Text = $"{Game.Pictures.Count}";
    }

    private void SetCount(int count)
    {
        count = Math.Min(count, MaxItems);
        if (count == Game.Pictures.Count)
        {
            _count.TextInput.Text = $"{count}";
            return;
        }
        Edit(() =>
        {
            if (count < Game.Pictures.Count)
                Game.Pictures.RemoveRange(count, Game.Pictures.Count - count);
            while (Game.Pictures.Count < count)
                Game.Pictures.Add(new());
        });
    }
}
