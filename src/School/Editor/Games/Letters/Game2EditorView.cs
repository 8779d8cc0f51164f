using Myra.Graphics2D.UI;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Letters to trace along their dots.</summary>
public sealed class Game2EditorView : LetterEditorView<DrawLetter>
{
    public Game2EditorView(GameEditorPage page)
        : base(page, GameType.Game2) => Find<Widget>("_wideRow").Visible = false;

    protected override IReadOnlyList<SymbolLayer> Layers =>
        [
            new(
                "Пунктир",
                Game.CorrectImage,
                picture => Game.CorrectImage = picture,
                Game.AdditionalCorrectImages ??= []
            ),
        ];

    public override IEnumerable<string> SceneLoadWarnings()
    {
        if (Game.CorrectImage?.Texture is null)
            yield return "Пунктир основного символа не задан";
        if (!AreAdditionalSymbolsWhole())
            yield return "Пунктир одного или нескольких дополнительных символов не задан";
    }

    public override GameProblem? Validate() =>
        Game.CorrectImage?.Texture is null
            ? Problem("Пунктир", "Для того чтобы сохранить игру, нужно добавить картинку для пунктира!")
        : !AreAdditionalSymbolsWhole()
            ? Problem("Дополнительные символы", "Для сохранения игры заполните все поля дополнительных символов!")
        : null;
}
