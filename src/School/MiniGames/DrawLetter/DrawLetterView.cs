using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class DrawLetterView : LetterView
{
    private readonly DrawLetter _game;

    public DrawLetterView(DrawLetter game, GameScreen screen, CanvasTexture canvas, DrawController controller)
        : base(game, screen, canvas, controller) => _game = game;

    protected override Picture? BelowPaint => _game.Letters;
    protected override Picture? AbovePaint => null;
}
