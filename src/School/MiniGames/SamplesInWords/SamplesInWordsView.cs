using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class SamplesInWordsView : LetterView
{
    private readonly SamplesInWords _game;

    public SamplesInWordsView(SamplesInWords game, GameScreen screen, CanvasTexture canvas, DrawController controller)
        : base(game, screen, canvas, controller) => _game = game;

    protected override Picture? BelowPaint => _game.Letters;
    protected override Picture? AbovePaint => _game.ColoredMaskImage?.Texture;
}
