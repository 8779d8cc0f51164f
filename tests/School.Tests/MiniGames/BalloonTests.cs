using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class BalloonTests
{
    // balloons 0 to 2 are right, 3 to 6 are not; 1 has no picture in the second game
    [Theory]
    [InlineData(false, "0 3 1 4 2", "win 0", 0)]
    [InlineData(false, "0 1 3 4 5 2", "", 1)] // the third wrong one loses the attempt
    [InlineData(false, "0 1 2 3 4 5 6", "win 0", 0)] // what is popped after the win counts for nothing
    [InlineData(false, "0 1 check", "", 1)]
    [InlineData(true, "0 2", "win 0", 0)]
    public void TheRightBalloonsArePopped(bool lacksPicture, string pops, string stored, int attempts)
    {
        var game = Game();
        if (lacksPicture)
            game.textureBalloons![1] = null;
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();

        foreach (var pop in pops.Split(' '))
        {
            if (pop == "check")
                game.CheckGameOver();
            else
                game.Click(game.balloons[pop[0] - '0']);
        }

        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));
        Assert.Equal(attempts, game.AttemptsCount);
    }

    [Fact]
    public void ACopyWithoutOneOfItsRightBalloonsCanBeWon()
    {
        var copy = (Balloons)Game().Clone();
        copy.RemoveBalloon(copy.balloons[0]);
        copy.SetTextureDataForSave();
        using var play = new PlayedLesson(GameResultTests.OfGames(2), copy);
        play.Open(0).Reset();

        copy.Click(copy.balloons[0]);
        copy.Click(copy.balloons[1]);

        Assert.Equal(["win 0"], play.Progress.Stored);
    }

    [Fact]
    public void BalloonsBeginInRowsBelowTheField()
    {
        Balloon[] balloons = [.. Enumerable.Range(0, 3).Select(_ => new Balloon { size = 1 })];
        BalloonRows.Place(balloons.AsSpan(0, 2).ToArray(), width: 1000, shift: 150, _ => 80, new Random(1));
        Assert.Equal((450, -275), (balloons[0].horizontalStartPosition, balloons[0].verticalStartPosition));
        Assert.Equal((800, -100), (balloons[1].horizontalStartPosition, balloons[1].verticalStartPosition));

        BalloonRows.Place(balloons, width: 600, shift: 150, _ => 80, new Random(1));
        Assert.InRange(balloons[2].verticalStartPosition, -100 - 175 - 80 - 99, -100 - 175 - 80 - 50);
    }

    private static Balloons Game()
    {
        var game = new Balloons(11);
        for (var i = 0; i < 7; i++)
            game.AddBalloon(
                new()
                {
                    right = i < 3,
                    texture = SeenPicture.Of(i + 1),
                    color = Color.White,
                }
            );
        game.SetTextureDataForSave();
        return game;
    }
}
