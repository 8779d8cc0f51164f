using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class JigsawTests
{
    [Theory]
    [InlineData(2, 2, true)]
    [InlineData(3, 3, true)]
    [InlineData(5, 4, true)]
    [InlineData(5, 4, false)] // a cutter without a shape
    [InlineData(1, 3, true)]
    public void EveryPixelBelongsToOnePieceAndThePiecesRebuildThePicture(int across, int down, bool hasTabs)
    {
        var picture = Colourful(60 * across, 60 * down);
        var game = Cut(
            picture,
            across,
            down,
            hasTabs ? null : new Pixels(20, 20, [.. Enumerable.Repeat(Color.White, 400)])
        );
        Assert.Equal(across * down, game.Boxes.Count - 1);

        // Counts for each pixel of the picture how many pieces show it.
        var owners = new int[picture.Data.Length];
        foreach (var box in game.Boxes.Skip(1))
        {
            var piece = box.Items[0].Texture!.Pixels;
            // Place is the offset of the piece's centre from the picture's centre, and half the
            // difference in size turns it into a corner. In a picture of 120 x 120 a piece of 60 x
            // 60 at (-30, -30) gets -30 + 30 = 0 both ways.
            var corner = (Vector2)box.Place + (new Vector2(picture.Width, picture.Height) - Size(piece)) / 2;
            for (var y = 0; y < piece.Height; y++)
            for (var x = 0; x < piece.Width; x++)
            {
                // Transparent pixels lie outside the piece's outline, within the rectangle that
                // has to hold its tabs.
                if (piece[x, y].A == 0)
                    continue;
                var (left, bottom) = ((int)corner.X + x, (int)corner.Y + y);
                owners[bottom * picture.Width + left]++;
                Assert.Equal((left, bottom, picture[left, bottom]), (left, bottom, piece[x, y]));
            }
        }
        // A 0 would be a gap between pieces, a 2 an overlap where a tab enters its neighbour.
        Assert.All(owners, owner => Assert.Equal(1, owner));
        // A cell is 60 pixels wide, so only a tab on its left or right makes a piece wider. In a
        // single column no piece has a neighbour there, hence the condition on across.
        Assert.Equal(hasTabs && across > 1, game.Boxes.Skip(1).Any(box => box.Items[0].Texture!.Width > 60));
    }

    [Theory]
    [InlineData(100, 100, 3, 3, 9)] // does not divide evenly
    [InlineData(100, 100, 0, 2, 0)]
    [InlineData(2, 2, 3, 3, 0)] // more pieces than pixels
    public void AnyPictureCanBeCut(int width, int height, int across, int down, int pieces) =>
        Assert.Equal(pieces, Cut(Colourful(width, height), across, down).Boxes.Count - 1);

    [Fact]
    public void FingersCanTakeMorePiecesOfAWidePicture()
    {
        // 860 / 12 and 645 / 9 are both about 71.7, so the pieces are square. Both sizes are
        // within bounds already and must come through unchanged.
        var game = new CollectPuzzle(11) { PictureSize = new(860, 645), SizeInQuad = new(12, 9) };
        game.FitNumbers();
        Assert.Equal(new Vector2(12, 9), (Vector2)game.SizeInQuad!);
        Assert.Equal(new Vector2(860, 645), (Vector2)game.PictureSize!);
    }

    [Fact]
    public void APieceStaysOnlyOnItsSilhouette()
    {
        var game = Cut(Colourful(60, 60), 2, 2);
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();
        List<Piece> pieces = [.. Enumerable.Range(1, 4).Select(i => new Piece(i))];

        // Piece 1 belongs to silhouette 1, so silhouette 2 refuses it. The refusal must not spoil
        // the win that follows.
        Assert.False(game.CheckItemInBox(new Silhouette(2), pieces[0], pieces));
        foreach (var piece in pieces)
            Assert.True(game.CheckItemInBox(new Silhouette(piece.BoxId), piece, pieces));
        game.CheckGameOver();

        Assert.Equal(["win 0"], play.Progress.Stored);
    }

    private static CollectPuzzle Cut(Pixels picture, int across, int down, Pixels? form = null)
    {
        var game = new CollectPuzzle(11)
        {
            Image = new() { ID = 1, Texture = new Picture(picture) },
            SizeInQuad = new(across, down),
        };
        if (form is not null)
            game.Cutter = new() { ID = 2, Texture = new Picture(form) };
        // Reset does the cutting, so the image, the grid and the cutter have to be set before it.
        game.Reset();
        return game;
    }

    /// <summary>No two pixels near each other are alike.</summary>
    private static Pixels Colourful(int width, int height)
    {
        // This Color constructor makes opaque pixels, so an alpha of 0 in a piece can only come
        // from the cutting.
        var picture = new Pixels(width, height);
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            picture[x, y] = new Color(x % 256, y % 256, (x + 2 * y) % 256);
        return picture;
    }

    private static Vector2 Size(Pixels pixels) => new(pixels.Width, pixels.Height);

    private sealed record Silhouette(int BoxId) : IBox
    {
        public Vector2 TakePlace(int itemId) => default;
    }

    /// <summary>
    /// One number fills all three ids, so piece n belongs on silhouette n.
    /// </summary>
    private sealed record Piece(int TextureId) : IItem
    {
        public int ItemID { get; set; } = TextureId;
        public int BoxId { get; set; } = TextureId;
        public IBox? inBoxObj { get; set; }

        public void ToStartPlace() { }

        public void ToBoxPlace(Vector2 target, IBox box) { }

        public void ShowWrong() { }
    }
}
