/*
 * Checks the lesson as a whole: when it is complete, what that stores and unlocks, how a test is
 * scored, and how games are opened, preloaded and tried again after a failure. Play wraps a lesson
 * in a PlayedLesson that can supply its games, and Answer plays them in order from the first.
 * Expectations are mostly read from what surrounds the lesson: stored results, scene loads, shown
 * messages and the curtain.
 */
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.Programme;

public sealed class LessonTests
{
    /// <summary>
    /// The word wrong is one wrong answer, and lost is as many as end a lesson's game. In a test
    /// one wrong answer is already a result, so right wrong right completes it and stores test in
    /// place of lesson.
    /// </summary>
    [Theory]
    [InlineData(false, "right right right", "win 0, win 1, win 2, lesson")]
    [InlineData(false, "right right lost", "win 0, win 1, loss 2, lesson")] // giving up completes a lesson too
    [InlineData(false, "right right", "win 0, win 1")]
    [InlineData(true, "right wrong right", "win 0, loss 1, win 2, test")]
    public void ALessonIsCompleteWhenAllItsGamesAreDone(bool isTest, string answers, string stored)
    {
        using var play = Play(GameResultTests.OfGames(3, isTest));
        var completed = 0;
        play.Lesson.OnCompleted += () => completed++;

        Answer(play, answers);

        Assert.Equal(stored, string.Join(", ", play.Progress.Stored));
        // The lesson has three games, so two answers must leave it incomplete and its event
        // unraised.
        Assert.Equal(answers.Split(' ').Length == 3, play.Lesson.IsCompleted);
        Assert.Equal(play.Lesson.IsCompleted ? 1 : 0, completed);
    }

    [Fact]
    public void ACompleteLessonOpensTheNextOne()
    {
        using var play = Play(GameResultTests.OfGames(1));
        var next = new Lesson(2) { IsLockedByProgress = true };
        var marked = 0;
        play.Current.Course = Stub.Of<ICourse>(
            ("IsMain", true),
            ("GetNextLesson", next),
            ("SetRabbitLesson", () => marked++)
        );

        Answer(play, "lost");

        Assert.False(next.IsLockedByProgress);
        Assert.Equal(1, marked);
    }

    [Fact]
    public void ATestCountsOnlyWhenItWasAnsweredInOneGo()
    {
        using var play = Play(GameResultTests.OfGames(2, isTest: true));
        Answer(play, "right");
        // Opening the lesson anew between the two answers breaks the one go. Both games still get
        // a result, so the lesson is complete, but no test entry is stored.
        play.Lesson.OpenLesson();
        play.Open(1).GameOver(true);
        play.LetNarratorEnd();

        Assert.True(play.Lesson.IsCompleted);
        Assert.DoesNotContain("test", play.Progress.Stored);
    }

    /// <summary>
    /// The percentage is right answers over tasks: 3 of 8 is 37.5 and becomes 38. The rows with 79
    /// and 80 pin the border between two titles, and a test without tasks scores 0.
    /// </summary>
    [Theory]
    [InlineData(1, 8, 12, "Новичок")] // 12.5: a half goes to the even neighbour
    [InlineData(3, 8, 38, "Умница")]
    [InlineData(4, 5, 80, "Гений")]
    [InlineData(79, 100, 79, "Маленький гений")]
    [InlineData(2, 2, 100, "Вундеркинд")]
    [InlineData(0, 0, 0, "Новичок")]
    public void ATestHasAScoreAndATitle(int right, int tasks, int percent, string title)
    {
        var test = GameResultTests.OfGames(tasks, isTest: true);
        var solved = (uint)new MiniGameStatus { WasCompleted = 1 };
        test.CompletedGames = [.. Enumerable.Range(0, tasks).Select(i => i < right ? solved : 0)];

        var result = new CompletedTestData(test, synchronized: true);

        Assert.Equal((percent, title), (result.Percent, TestTitles.Of(result.Percent)));
    }

    [Fact]
    public void ATilePressedTwiceOpensOneScene()
    {
        using var play = Play(GameResultTests.OfGames(2));

        // No frame passes between the three calls, so both the repeated tile and the other tile
        // must be ignored.
        _ = play.Lesson.SetCurrentMiniGame(play.Lesson.MiniGames[0]);
        _ = play.Lesson.SetCurrentMiniGame(play.Lesson.MiniGames[0]);
        _ = play.Lesson.SetCurrentMiniGame(play.Lesson.MiniGames[1]);
        play.Frame();

        Assert.Equal(1, play.Scenes.Loads);
    }

    [Fact]
    public void InATestEachNextGameIsLoadedAhead()
    {
        using var play = Play(GameResultTests.OfGames(4, isTest: true));
        // Stops at the last game but one, which is the last to have a successor. While game 11 is
        // open, 12 must already be preloaded.
        for (var index = 0; index < 3; index++)
        {
            var game = play.Open(index);
            play.Frame();
            Assert.Contains(play.Lesson.MiniGames[index + 1].ID, play.Lesson.LocalPreloadedMiniGamesIds);
            game.GameOver(true);
            play.LetNarratorEnd();
            game.Exit();
            play.Frame();
        }
    }

    /// <summary>Else "again" after a test would open an empty game.</summary>
    [Fact]
    public void WhatALeftTestClearsIsNotTheGameThatOpensNext()
    {
        using var play = Play(GameResultTests.OfGames(2, isTest: true));
        var last = play.Open(1);
        last.GameOver(true);
        play.LetNarratorEnd();

        // No frame runs between leaving and opening, so the clearing that follows the exit can
        // still be pending when the next game opens. The two frames give it time to run, and it
        // must not take the new game with it.
        last.Exit();
        var first = play.Open(0);
        play.Frame();
        play.Frame();

        Assert.True(first.IsPlaying());
        Assert.Same(first, play.Lesson.CurrentMiniGame);
    }

    [Fact]
    public void AGameThatCannotBeFetchedIsExplainedAndCanBeTriedAgain()
    {
        // No stored games are passed, so the content store has nothing for ID 11. Each attempt
        // must show its own message and load no scene.
        using var play = new PlayedLesson(GameResultTests.OfGames(1));

        play.Open(0);
        play.Open(0);

        Assert.Equal(2, play.Screens.Shown.Count);
        Assert.Equal(0, play.Scenes.Loads);
    }

    /// <summary>
    /// Results follow the game's ID, not its position: 8 belongs to game 1 and 9 to game 2. For 2,
    /// 4, 1 that gives 9, 0, 8, with 0 for the unknown game 4.
    /// </summary>
    [Theory]
    [InlineData(new[] { 3, 1 }, new uint[] { 0, 8 })]
    [InlineData(new[] { 2, 4, 1 }, new uint[] { 9, 0, 8 })]
    public void WhatAChildHasDoneStaysWithItsGame(int[] now, uint[] results)
    {
        var before = new Lesson(1) { MiniGames = [new(1), new(2)], CompletedGames = [8, 9] };
        Assert.Equal(results, before.ResultsOf(now.Select(id => new MiniGame(id))));
    }

    [Fact]
    public void ABrokenLessonLeavesNobodyBehindTheCurtain()
    {
        var lesson = GameResultTests.OfGames(1);
        // Leaves the game without a result at its index, so that opening it fails. The curtain
        // must be up again afterwards and one message shown.
        lesson.CompletedGames.Clear();
        using var play = Play(lesson);

        _ = lesson.SetCurrentMiniGame(lesson.MiniGames[0]);
        play.Frame();

        Assert.False(play.Scenes.IsClosed);
        Assert.Single(play.Screens.Shown);
    }

    [Fact]
    public void AGameWhoseSceneFailsCanBeOpenedAgain()
    {
        using var play = Play(GameResultTests.OfGames(1));
        play.Scenes.IsBroken = true;
        Assert.False(play.Open(0).IsPlaying());
        Assert.Single(play.Screens.Shown);

        play.Scenes.IsBroken = false;
        Assert.True(play.Open(0).IsPlaying());
    }

    /// <summary>
    /// The store gets new objects with the same IDs, so a fetched game is distinct from the one
    /// that the lesson lists.
    /// </summary>
    private static PlayedLesson Play(Lesson lesson) =>
        new(lesson, [.. lesson.MiniGames.Select(game => new MiniGame(game.ID))]);

    /// <summary>
    /// The word at index n goes to game n, so there may not be more words than games. A word other
    /// than right or lost gives a single wrong answer.
    /// </summary>
    private static void Answer(PlayedLesson play, string answers)
    {
        foreach (var (index, answer) in answers.Split(' ').Index())
        {
            var game = play.Open(index);
            for (var attempt = 0; attempt < (answer == "lost" ? MiniGame.AttemptsToComplete : 1); attempt++)
            {
                game.GameOver(answer == "right");
                play.LetNarratorEnd();
            }
            // The frame lets the scene unload before the next game opens.
            game.Exit();
            play.Frame();
        }
    }
}
