using Myra.Graphics2D.UI;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A pattern to trace, perhaps under another picture.</summary>
public sealed class Game15EditorView : LetterEditorView<SamplesInWords>
{
    private readonly CheckButton _useOverlay;
    private readonly PictureField _overlay;

    public Game15EditorView(GameEditorPage page)
        : base(page, GameType.Game15)
    {
        Find<Widget>("_count").Visible = Find<Widget>("_wideRow").Visible = false;
        Find<Widget>("_overlayRow").Visible = true;
        _useOverlay = Find<CheckButton>("_useOverlay");
        _overlay = Picture(
            "_overlay",
            () => Game.ColoredMaskImage,
            picture => Game.ColoredMaskImage = picture,
            isKept: true
        );
        _useOverlay.Click += (_, _) => Edit(() => Game.ColoredMaskImage = new());
    }

    protected override IReadOnlyList<SymbolLayer> Layers =>
        [new("Пунктир", Game.CorrectImage, picture => Game.CorrectImage = picture, [])];

    public override void InitializeUI()
    {
        _useOverlay.IsChecked = Game.ColoredMaskImage?.Texture is not null;
        base.InitializeUI();
    }

    public override GameProblem? Validate() =>
        Game.CorrectImage?.Texture is null
            ? Problem("Пунктир", "Для того чтобы сохранить игру, нужно добавить картинку для пунктира!")
            : null;

    protected override void RefreshItems()
    {
        base.RefreshItems();
        _overlay.Visible = _useOverlay.IsChecked;
    }
}
