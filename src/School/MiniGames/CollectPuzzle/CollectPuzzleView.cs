using Microsoft.Xna.Framework;

namespace Zorvishek.School.MiniGames;

/// <summary>The silhouettes in the middle, the pieces on both sides.</summary>
public sealed class CollectPuzzleView(CollectPuzzle game, GameScreen screen, Random random)
    : MovingObjectsGameView(game, screen, random)
{
    private readonly CollectPuzzle _game = game;

    /// <summary>The header covers the upper edge.</summary>
    protected override Vector2 BoxOffset => new(0, -80 / _game.ScaleItem.Y);

    public override void Dispose()
    {
        base.Dispose();
        _game.FreePieces();
    }
}
