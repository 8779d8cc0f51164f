using Zorvishek.Engine.Scenes;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>
/// What a game is made of, chosen over the left part of the page. Who leaves the game, or thinks better of it, chooses
/// nothing.
/// </summary>
public sealed class GamePickers(
    SceneLife life,
    ImageBrowserView pictures,
    SoundBrowserView sounds,
    ColorSelectorView colors
)
{
    /// <param name="picked">Gets a copy of its own.</param>
    public void PickPicture(Action<TextureData> picked) => Pick(pictures.Pick(), picked);

    /// <inheritdoc cref="PickPicture"/>
    public void PickSound(Action<SoundData> picked) => Pick(sounds.Pick(), picked);

    /// <param name="start">Stays as it is.</param>
    public void PickColor(ColorData? start, Action<ColorData> picked) => Pick(colors.Pick(start), picked);

    /// <summary>The game is left.</summary>
    public void Close() => colors.Cancel();

    private void Pick<T>(Task<T?> choice, Action<T> picked)
        where T : class =>
        life.Run(async _ =>
        {
            if (await choice is { } chosen)
                picked(chosen);
        });
}
