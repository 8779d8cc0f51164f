/*
 * Tests two games: DrawLine, where pictures above are joined with pictures below, and
 * BuildConstruct, whose parts need starting places around a figure. The line tests play a string
 * of moves such as "0-0 1-2 check" through Connect and CheckGameOver, then compare what the lesson
 * stored and how many attempts failed. The last test asks StartPlaces directly, first with an
 * empty field and then with the figure's area filled.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class LineAndFigureTests
{
    [Fact]
    public void StaffMayScaleAFigureBeforeTheyChooseItsPictures()
    {
        // The only element has no picture yet, so nothing limits the scale and 50 must stay. With
        // pictures, FitNumbers keeps it within what their sizes allow.
        var game = new BuildConstruct(11) { ElementScale = 50, Elements = [new()] };
        game.FitNumbers();
        Assert.Equal(50, game.ElementScale);
    }

    // three pairs, and a fourth picture below that belongs to none; "1-0" joins the second above with the first below
    [Theory]
    [InlineData(false, "0-0 1-1 2-2", "win 0", 0)]
    [InlineData(false, "0-0 1-2 1-1", "", 1)] // after a wrong line nothing counts before the next attempt
    [InlineData(false, "0-0 0-0", "", 1)] // joined already
    [InlineData(false, "0-3", "", 1)]
    [InlineData(true, "0-0 1-1 2-2", "", 0)]
    [InlineData(true, "0-0 1-1 2-2 check", "win 0", 0)]
    [InlineData(true, "0-0 check", "", 1)]
    [InlineData(true, "0-0 1-2 check", "", 1)]
    public void PairsAreJoinedByLines(bool byButton, string lines, string stored, int attempts)
    {
        var game = new DrawLine(11)
        {
            showReady = byButton,
            TopItemsData = [Item(0), Item(1), Item(2)],
            BottomItemsData = [Item(0), Item(1), Item(2), new() { ItemTwainID = 3, TextureData = SeenPicture.Of(8) }],
        };
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();

        foreach (var line in lines.Split(' '))
        {
            if (line == "check")
                game.CheckGameOver();
            else if (game.CanDraw)
                game.Connect(game.TopItemsData[line[0] - '0'], game.BottomItemsData[line[2] - '0']);
        }

        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));
        Assert.Equal(attempts, game.AttemptsCount);

        static ItemData Item(int pair) =>
            new()
            {
                ItemTwainID = pair,
                isPair = true,
                TextureData = SeenPicture.Of(pair + 1),
            };
    }

    // a cow, a goat and a cat, each with milk, and a mouse with cheese; the pictures of the milk are equal
    [Theory]
    [InlineData("0-1 1-2 2-0 3-3", "win 0")]
    [InlineData("0-1 1-3", "")]
    [InlineData("0-1 3-0", "")]
    public void EqualPicturesMayChangePlaces(string lines, string stored)
    {
        var game = new DrawLine(11)
        {
            TopItemsData = [Item(0, 1), Item(1, 2), Item(2, 3), Item(3, 4)],
            BottomItemsData = [Item(0, 5), Item(1, 5), Item(2, 5), Item(3, 6)],
        };
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();

        // ToList makes the moves here and in order; left lazy, they would run only when the
        // answers are read. Only the last answer is compared, and it is true just where the game
        // is won.
        var answers = lines
            .Split(' ')
            .Select(line => game.Connect(game.TopItemsData[line[0] - '0'], game.BottomItemsData[line[2] - '0']))
            .ToList();

        Assert.Equal(stored.Length > 0, answers[^1]);
        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));

        static ItemData Item(int pair, int picture) =>
            new()
            {
                ItemTwainID = pair,
                isPair = true,
                TextureData = SeenPicture.Of(picture),
            };
    }

    [Fact]
    public void PartsOfAFigureFindPlacesAwayFromIt()
    {
        // The seed is fixed, so each run draws the same places. Coordinates are counted from the
        // middle of the field.
        var places = new StartPlaces(new(1000, 600), new Random(1));
        Vector2 part = new(200, 200);
        // The places form a grid with steps of 200, the size of the part, and their order is
        // checked too.
        Assert.Equal(
            [
                new(100, -130),
                new(-100, -130),
                new(300, -130),
                new(-300, -130),
                new(100, 70),
                new(-100, 70),
                new(100, -330),
                new(-100, -330),
                new(300, 70),
                new(-300, 70),
                new(300, -330),
                new(-300, -330),
            ],
            places.Free(part)
        );

        // The figure covers x from -200 to 200 over the full height. A part 200 wide is clear of
        // it only with its centre at least 300 from the middle, and inside the field up to 500 -
        // 100 = 400.
        places.Fill(Vector2.Zero, new(400, 600));
        for (var i = 0; i < 20; i++)
        {
            var place = places.Take(part);
            // The lower limit is the field's edge at -300 plus half the part's height.
            Assert.InRange(place.Y, -200, 70); // inside, and below the header
            Assert.InRange(Math.Abs(place.X), i < 3 ? 300 : 0, 400); // later ones lie where there is room
        }
    }
}
