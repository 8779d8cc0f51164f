using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Letters to paint between their borders.</summary>
public sealed class Game3EditorView : LetterEditorView<PaintLetter>
{
    public Game3EditorView(GameEditorPage page)
        : base(page, GameType.Game3) =>
        AddSlider(
            "_wide",
            DrawLetter.WideBounds,
            () => Game.MinWideImagePointsFilling,
            value => Game.MinWideImagePointsFilling = value
        );

    protected override IReadOnlyList<SymbolLayer> Layers =>
        [
            new(
                "Пунктир",
                Game.CorrectImage,
                picture => Game.CorrectImage = picture,
                Game.AdditionalCorrectImages ??= []
            ),
            new("Широкая зона", Game.MaskImage, picture => Game.MaskImage = picture, Game.AdditionalWideImages ??= []),
            new("Контур", Game.BorderImage, picture => Game.BorderImage = picture, Game.AdditionalBorderImages ??= []),
        ];

    private bool IsMainSymbolWhole => HaveOneSize(Layers.Select(layer => layer.Main));

    private bool HaveAdditionalSymbolsOneSize =>
        Enumerable
            .Range(0, Layers[0].Additional.Count)
            .All(i => HaveOneSize(Layers.Select(layer => layer.Additional[i])));

    public override IEnumerable<string> SceneLoadWarnings()
    {
        if (!IsMainSymbolWhole)
            yield return "Не все поля основного символа заданы, или или размеры текстур символа отличаются между собой";
        if (!AreAdditionalSymbolsWhole() || !HaveAdditionalSymbolsOneSize)
            yield return "Не все поля дополнительных символов заданы, или размеры текстур одного символа отличаются между собой";
    }

    public override GameProblem? Validate()
    {
        if (IsMissing(Game.CorrectImage))
            return Missing("Пунктир", "пунктира");
        if (IsMissing(Game.MaskImage))
            return Missing("Широкая зона", "Широкой зоны");
        if (IsMissing(Game.BorderImage))
            return Missing("Контур", "контура");
        if (!AreAdditionalSymbolsWhole())
            return Problem("Дополнительные символы", "Для сохранения игры заполните все поля дополнительных символов!");
        if (!IsMainSymbolWhole)
            return DifferentSizes("основного символа");
        return HaveAdditionalSymbolsOneSize ? null : DifferentSizes("одного из дополнительных символов");

        static bool IsMissing(TextureData? picture) => picture?.Texture is null;

        GameProblem Missing(string title, string what) =>
            Problem(title, $"Для того чтобы сохранить игру, нужно добавить картинку для {what}!");

        GameProblem DifferentSizes(string what) =>
            Problem(
                "Различия в размерах изображений",
                $"Игра не может быть запущена т.к. изобжарения {what} разного размера."
            );
    }
}
