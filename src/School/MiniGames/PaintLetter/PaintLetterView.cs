using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class PaintLetterView : LetterView
{
    private readonly PaintLetter _game;

    public PaintLetterView(PaintLetter game, GameScreen screen, CanvasTexture canvas, DrawController controller)
        : base(game, screen, canvas, controller) => _game = game;

    protected override Picture? BelowPaint => null;
    protected override Picture? AbovePaint => _game.Borders;
}
