using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class ToolTests
{
    [Theory]
    [InlineData(1000, 500, 2, 240, 2)]
    [InlineData(1820, 855, 6, 271.67f, 4)] // 4 x 3, not 6 + 6
    [InlineData(500, 1000, 3, 240, 2)] // upright
    [InlineData(1000, 500, 1, 490, 2)]
    public void CardsFillTheTable(float width, float height, int pictures, float cell, int columns)
    {
        var grid = CardGrid.For(new(width, height), Vector2.Zero, gap: 20, pictures);

        Assert.Equal((cell, columns), (MathF.Round(grid.Cell, 2), grid.Columns));
    }

    [Fact]
    public void AStoredPairTellsOfEachChange()
    {
        List<Vector2> heard = [];
        var pair = new Vector2store(1, 2) { OnValueChanged = heard.Add };

        pair.X = 1;
        pair.X = 5;
        pair.Y = 6;
        Assert.Equal([new(5, 2), new(5, 6)], heard);

        var relative = new Vector2storeRoot(new(3, 4));
        relative.SetRoot(new(10, 10));
        (relative.X, relative.Y) = (15, 20);
        Assert.Equal(new Vector2(5, 10), (Vector2)relative.CloneVector2Store());
    }

    [Fact]
    public void HalvesGoToTheEvenNeighbour()
    {
        Assert.Equal(new Point(2, -4), (Point)new Vector2store(2.5f, -3.5f));
        Assert.Throws<OverflowException>(() => (Point)new Vector2store(3e9f, 0));
    }

    [Fact]
    public void PicturesStandSideBySideOnOneEdge()
    {
        using var wide = Filled(100, 50, Color.Red);
        using var high = Filled(60, 80, Color.Blue);

        using var both = TextureUtils.CompareTextures([wide, high], Color.White, out var areas);

        Assert.Equal((160, 80), (both.Width, both.Height));
        Assert.Equal([new(0, 0, 100, 50), new(100, 0, 60, 80)], areas);
        Assert.Equal(
            (Color.Red, Color.White, Color.Blue),
            (both.Pixels[99, 49], both.Pixels[99, 50], both.Pixels[100, 79])
        );
    }

    [Fact]
    public void AMaskHidesWhatIsDarkInBoth()
    {
        using var picture = new Picture(new Pixels(2, 2, [Color.Black, Color.White, Color.Black, Color.White]));
        using var mask = new Picture(new Pixels(1, 2, [Color.Black, Color.White]));

        TextureUtils.AlphaMask(picture, mask);

        Assert.Equal([0, 255, 255, 255], picture.Pixels.Data.Select(pixel => (int)pixel.A));
    }

    [Theory]
    [InlineData(0.123f, 0.118f, true)]
    [InlineData(0.123f, 0.127f, false)]
    public void ColoursAreAlikeToTwoPlaces(float one, float other, bool alike) =>
        Assert.Equal(alike, TextureUtils.Like(new(one, 0, 0, 1), new(other, 0, 0, 0)));

    private static Picture Filled(int width, int height, Color colour)
    {
        var pixels = new Pixels(width, height);
        Array.Fill(pixels.Data, colour);
        return new Picture(pixels);
    }
}
