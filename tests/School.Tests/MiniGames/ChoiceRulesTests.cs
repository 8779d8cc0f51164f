using Xunit;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class ChoiceRulesTests
{
    // pictures 1 and 2 are right, 3 and 4 are not, 5 could not be loaded
    [Theory]
    [InlineData(false, "1 2", "win 0")]
    [InlineData(false, "1", "")]
    [InlineData(false, "3 1 2", "")] // lost at once: the rest of the attempt counts for nothing
    [InlineData(true, "1 2 check", "win 0")]
    [InlineData(true, "check", "")] // nothing chosen yet
    [InlineData(true, "1 2 3 check", "")]
    [InlineData(true, "1 check", "")]
    [InlineData(true, "1 2", "")]
    public void ExactlyTheRightPicturesWin(bool byButton, string taps, string stored)
    {
        var game = Game(byButton);
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();

        Tap(game, taps);

        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));
        Assert.Equal(taps != "1" && taps != "1 2" && stored == "" ? 1 : 0, game.AttemptsCount);
    }

    [Fact]
    public void WithoutAVoiceTheNextAttemptBeginsAfterTheTapThatEndedTheLast()
    {
        var game = Game(byButton: false);
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Narrator.HasClips = false; // the wrong reaction ends at once
        play.Open(0).Reset();
        var begun = 0;
        game.OnReset += () => begun++;

        Tap(game, "3 1 2");
        Assert.Equal(0, begun);
        play.Frame();
        Assert.Equal(1, begun);
        Tap(game, "1 2");

        Assert.Equal(["win 0"], play.Progress.Stored);
    }

    private static ChooseRightItems Game(bool byButton) =>
        new(11)
        {
            showReady = byButton,
            CorrectIDs = [1, 2, 5],
            ItemsData = [.. Enumerable.Range(1, 4).Select(SeenPicture.Of), null],
        };

    private static void Tap(ChooseRightItems game, string taps)
    {
        foreach (var tap in taps.Split(' '))
        {
            if (tap == "check")
                game.CheckGameOver();
            else
                game.CheckChoosedItem(new Item(int.Parse(tap)));
        }
    }

    private sealed record Item(int ID) : IChooseRightItem
    {
        public void SetBorder(bool isCorrect) { }

        public void SetChoosedBorder() { }
    }
}
