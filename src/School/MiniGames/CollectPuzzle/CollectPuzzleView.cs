using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.MiniGames;

/// <summary>The silhouettes in the middle, the pieces on both sides.</summary>
public sealed class CollectPuzzleView(CollectPuzzle game, GameScreen screen, Random random)
    : MovingObjectsGameView(game, screen, random)
{
    /// <summary>The header covers the upper edge.</summary>
    private const float Lower = 80;

    private readonly CollectPuzzle _game = game;
    private readonly Random _random = random;

    /// <summary>The pieces of each side, as they lie in the beginning.</summary>
    private Item[] _left = [];
    private Item[] _right = [];

    protected override Vector2 BoxOffset => new(0, -Lower / _game.ScaleItem.Y);

    public override void Dispose()
    {
        base.Dispose();
        _game.FreePieces();
    }

    protected override void CreateItems()
    {
        base.CreateItems();
        Item[] mixed = [.. Items];
        _random.Shuffle(mixed);
        // wide ones beside high ones need the least room
        var (wide, high) = (mixed.Where(IsWide), mixed.Where(item => !IsWide(item)));
        mixed = [.. wide.Index().Concat(high.Index()).OrderBy(piece => piece.Index).Select(piece => piece.Item)];
        (_left, _right) = (mixed[..((mixed.Length + 1) / 2)], mixed[((mixed.Length + 1) / 2)..]);

        bool IsWide(Item item) => item.Size.X * _game.ScaleItem.X > item.Size.Y * _game.ScaleItem.Y;
    }

    protected override void Arrange()
    {
        if (InEditMode)
            return;

        // the pieces' places count from the middle of the screen
        var screen = Frame.Stage.Root.Size;
        var board = _game.PictureSize is { } size ? size.X : 0;
        var (width, height) = ((screen.X - board) / 2, screen.Y - GameFrame.HeaderHeight);
        Place(_left, new Area(-screen.X / 2, -screen.Y / 2, width, height));
        Place(_right, new Area(board / 2, -screen.Y / 2, width, height));
    }

    private void Place(Item[] pieces, Area room)
    {
        var scale = _game.ScaleItem;
        foreach (var (piece, place) in pieces.Zip(PieceRows.In(room, [.. pieces.Select(piece => piece.Size * scale)])))
        {
            (piece.Start.X, piece.Start.Y) = (place.X / scale.X, place.Y / scale.Y);
            Settle(piece);
        }
    }
}
