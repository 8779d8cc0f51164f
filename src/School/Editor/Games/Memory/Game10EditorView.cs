using Zorvishek.Engine;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Finding pairs: a picture for each pair, and the back of all cards.</summary>
public sealed class Game10EditorView : MiniGameEditorView<Memory>, IDisposable
{
    private readonly Picture _usualBack = PictureLoader.LoadNow(Assets.At("pictures", "card-back.png"));
    private readonly CountedPictures _pictures;
    private readonly FoldGroup _cards;
    private readonly TextFieldView _gap;
    private readonly Vector2FieldView _indent;
    private readonly PictureField _backSide;

    public Game10EditorView(GameEditorPage page)
        : base(page, GameType.Game10, "Game10Editor")
    {
        _cards = Find<FoldGroup>("_cards");
        _gap = Find<TextFieldView>("_gap");
        _indent = Find<Vector2FieldView>("_indent");
        _backSide = Find<PictureField>("_backSide");
        _backSide.Fallback = _usualBack;
        _pictures = Find<CountedPictures>("_pictures");

        _pictures.CountChanged += SetCount;
        _gap.Number.TakeWhole(() => Game.GapBounds, () => (int)Game.GapSize, gap => Edit(() => Game.GapSize = gap));
        _indent.X.Take(() => Game.SideBounds, () => Indent.X, x => Edit(() => Indent.X = x));
        _indent.Y.Take(() => Game.BelowBounds, () => Indent.Y, y => Edit(() => Indent.Y = y));
        _backSide.OnClick = () => PickPicture(picture => Game.BackSideCard = picture);
        _backSide.OnRemove = () => Edit(() => Game.BackSideCard = new());
    }

    private Vector2store Indent => Game.indent ??= new(0, 0);

    public override void InitializeUI() => RefreshItems();

    public override GameProblem? Validate() =>
        !Game.CheckAlpha() ? new("Прозрачный фон", "Нельзя добавлять рубашку с прозрачным фоном", _backSide)
        : Game.Pictures is [] || Game.Pictures.Exists(picture => picture.IsBlank)
            ? new("Пары", "Для того чтобы сохранить игру, нужно добавить картинку для каждой пары!", _cards.Head)
        : null;

    public void Dispose() => _usualBack.Destroy();

    protected override void RefreshItems()
    {
        _gap.Number.Show(Game.GapSize);
        _indent.Show(Indent.X, Indent.Y);
        _backSide.Show(Game.BackSideCard);
        _pictures.Show(
            Game.Pictures,
            place => PickPicture(chosen => Game.Pictures[place] = chosen),
            place => Edit(() => Game.Pictures.RemoveAt(place))
        );
        _cards.Count = $"{Game.Pictures.Count}/{_pictures.Most}";
    }

    private void SetCount(int count) =>
        Edit(() =>
        {
            if (count < Game.Pictures.Count)
                Game.Pictures.RemoveRange(count, Game.Pictures.Count - count);
            while (Game.Pictures.Count < count)
                Game.Pictures.Add(new());
        });
}
