/*
 * Checks how a run of answers in one game turns into a single win or loss, which events the game
 * raises and what reaches the progress store. Each test builds a PlayedLesson from OfGames, opens
 * a game through it and feeds answers to GameOver. The narrator's speech is ended by hand, because
 * the result of a third wrong answer waits for it. The outcome is then read from the game's
 * status, the lesson's CompletedGames and the strings in Progress.Stored.
 */
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.Programme;

public sealed class GameResultTests
{
    /// <summary>
    /// The flags lie above the lowest byte of the status, which counts results: Solved | Opened | 3
    /// is a solved game with three results.
    /// </summary>
    private const uint Opened = 0x100;
    private const uint Skipped = 0x1_0000;
    private const uint Solved = 0x100_0000;

    /// <summary>
    /// An empty stored text means no result yet: one wrong answer gives the game's own status
    /// Opened, but the lesson keeps its earlier value. In a lesson, a row that starts as solved
    /// also expects front 11, the first game's ID, ahead of the result.
    /// </summary>
    [Theory]
    // a lesson: the third wrong answer ends the game
    [InlineData(false, 0, "right", Solved | Opened | 1, "win 0", "won")]
    [InlineData(false, 0, "wrong", Opened, "", "again")]
    [InlineData(false, 0, "wrong right", Solved | Opened | 1, "win 0", "again won")]
    [InlineData(false, 0, "wrong wrong wrong", Skipped | Opened | 1, "loss 0", "again again lost")]
    [InlineData(false, Skipped | 2, "right", Solved | Opened | 3, "win 0", "won")]
    [InlineData(false, Solved | 2, "wrong wrong wrong", Solved | Opened | 3, "front 11, loss 0", "again again lost")]
    [InlineData(false, Solved | 255, "right", Solved | Opened, "front 11, win 0", "won")] // the count wraps alone
    // a test: the first answer counts, and a wrong one takes an earlier success away
    [InlineData(true, 0, "right", Solved | Opened | 1, "win 0", "won")]
    [InlineData(true, Solved | 1, "wrong", Skipped | Opened | 2, "loss 0", "lost")]
    // what a child taps after the result changes nothing
    [InlineData(false, 0, "right right wrong", Solved | Opened | 1, "win 0", "won")]
    [InlineData(false, 0, "wrong wrong wrong wrong right", Skipped | Opened | 1, "loss 0", "again again lost")]
    [InlineData(true, 0, "wrong right", Skipped | Opened | 1, "loss 0", "lost")]
    public void AnAnswerBecomesOneResult(
        bool isTest,
        uint before,
        string answers,
        uint after,
        string stored,
        string events
    )
    {
        using var play = new PlayedLesson(OfGames(2, isTest, before), new MiniGame(11));
        var game = play.Open(0);
        List<string> seen = [];
        game.OnReset += () => seen.Add("again");
        game.Ended += won => seen.Add(won ? "won" : "lost");

        foreach (var answer in answers.Split(' '))
        {
            game.GameOver(answer == "right");
            play.LetNarratorEnd();
        }

        Assert.Equal(after, game.CompletionStatus.Field);
        Assert.Equal(stored == "" ? before : after, play.Lesson.CompletedGames[0]);
        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));
        Assert.Equal(events, string.Join(' ', seen));
    }

    [Fact]
    public void AnAnswerDuringTheThirdWrongReactionCountsForNothing()
    {
        using var play = new PlayedLesson(OfGames(2), new MiniGame(11));
        var game = play.Open(0);
        var results = 0;
        game.Ended += _ => results++;

        // The fourth and fifth taps fall into the reaction to the third, whose result stays
        // pending until LetNarratorEnd.
        for (var tap = 0; tap < 5; tap++)
            game.GameOver(false); // faster than the narrator speaks
        Assert.Equal(0, results); // he is still speaking
        play.LetNarratorEnd();

        Assert.Equal(1, results);
        Assert.Equal(["loss 0"], play.Progress.Stored);
    }

    [Fact]
    public void AWinDuringAWrongReactionIsNotStartedAnew()
    {
        using var play = new PlayedLesson(OfGames(2), new MiniGame(11));
        var game = play.Open(0);
        var resets = 0;
        game.OnReset += () => resets++;

        // The win comes while the wrong answer's reaction is still open. If that reaction
        // restarted the game afterwards, resets would be 1.
        game.GameOver(false);
        game.GameOver(true);
        play.LetNarratorEnd();

        Assert.Equal(0, resets);
    }

    [Fact]
    public void AResultReachesTheLessonThoughTheChildHasLeft()
    {
        using var play = new PlayedLesson(OfGames(1), new MiniGame(11));
        // Slow holds back the store's callback, so win 0 is noted at once while the lesson hears
        // of it at Answer.
        play.Progress.Slow = true;
        var game = play.Open(0);

        game.GameOver(true);
        game.Exit();
        play.Frame();
        Assert.Empty(play.Scenes.Open);
        play.Progress.Answer();

        Assert.True(play.Lesson.IsCompleted);
        Assert.Equal(["win 0", "lesson"], play.Progress.Stored);
    }

    [Fact]
    public void ALateResultCompletesNothingForASibling()
    {
        using var play = new PlayedLesson(OfGames(1), new MiniGame(11));
        play.Progress.Slow = true;
        var game = play.Open(0);

        game.GameOver(true);
        game.Exit();
        play.Frame();
        // Another child is current when the answer arrives, so the lesson entry that the previous
        // test expects must be missing.
        play.Current.Child = Stub.Of<IChild>();
        play.Progress.Answer();

        Assert.Equal(["win 0"], play.Progress.Stored);
    }

    [Fact]
    public void AGamePlayedAgainFromItsEndScreenCounts()
    {
        using var play = new PlayedLesson(OfGames(2), new MiniGame(11));
        var game = play.Open(0);
        for (var attempt = 0; attempt < MiniGame.AttemptsToComplete; attempt++)
        {
            game.GameOver(false);
            play.LetNarratorEnd();
        }

        // Answers after a result are ignored, so without a reset the win below would not count.
        game.Reset();
        game.ResetUI();
        game.GameOver(true);

        Assert.True(((MiniGameStatus)play.Lesson.CompletedGames[0]).IsCompleted);
        Assert.Equal(["loss 0", "win 0"], play.Progress.Stored);
    }

    /// <summary>
    /// Gives the games IDs from 11 on and a result for each at the same index. The status goes to
    /// the first game alone: a count of 2 with status 5 gives IDs 11 and 12 and results 5 and 0. A
    /// count of 0 gives two empty lists.
    /// </summary>
    internal static Lesson OfGames(int count, bool isTest = false, uint status = 0) =>
        new(1)
        {
            IsTest = isTest,
            MiniGames = [.. Enumerable.Range(11, count).Select(id => new MiniGame(id))],
            CompletedGames = [.. Enumerable.Range(0, count).Select(i => i == 0 ? status : 0)],
        };
}
