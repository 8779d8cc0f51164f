using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Home;

/// <summary>Plays the games of the current course, as a running game, its lesson and the end screen would tell of it.</summary>
internal sealed class Kid(Household home)
{
    public IChild Child => home.Child;

    public IProgressManagerService Progress => home.Get<IProgressManagerService>();

    /// <summary>Ends when the end screen could be left.</summary>
    public async Task Play(ILesson lesson, int index, bool isWin = true)
    {
        var game = lesson.MiniGames[index];
        MiniGameStatus before = lesson.CompletedGames[index];
        var now = before;
        now.TimesPlayed++;
        if (isWin)
            (now.WasCompleted, now.WasSkipped) = (1, 0);
        else if (lesson.IsTest || !now.IsCompleted)
            (now.WasCompleted, now.WasSkipped) = (0, 1);
        game.CompletionStatus = now;
        lesson.CompletedGames[index] = now;

        var ended = new TaskCompletionSource();
        Progress.StoreCompletedGame(lesson, index, isWin, "Игра", _ => ended.SetResult(), before);
        await ended.Task;
        if (!lesson.IsCompleted && lesson.CompletedGames.TrueForAll(status => ((MiniGameStatus)status).IsDone))
            await Complete(lesson);
    }

    /// <summary>Balloons on the end screen: they pop, fly to the counter and land.</summary>
    public void Pop(int balloons)
    {
        for (var i = 0; i < balloons; i++)
            Progress.AddBalloonTickets(Child, 1);
        Progress.GiveTickets(Child, balloons);
    }

    private async Task Complete(ILesson lesson)
    {
        var stored = lesson.IsTest ? Progress.StoreCompletedTest(lesson) : Progress.StoreCompletedLesson(lesson);
        lesson.IsCompleted = true;
        await stored;
    }
}
