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
        else
            now.WasSkipped = 1;
        game.CompletionStatus = now;
        lesson.CompletedGames[index] = now;

        var ended = new TaskCompletionSource();
        Progress.StoreCompletedGame(lesson, index, isWin, "Игра", _ => ended.SetResult(), before);
        await ended.Task;
        if (game.AddTicketsForGameWin)
            home.Child.AddTickets(game.TicketsToAchieve);
        if (!lesson.IsCompleted && lesson.CompletedGames.TrueForAll(status => ((MiniGameStatus)status).IsDone))
            await Complete(lesson);
    }

    private async Task Complete(ILesson lesson)
    {
        var stored = lesson.IsTest ? Progress.StoreCompletedTest(lesson) : Progress.StoreCompletedLesson(lesson);
        lesson.IsCompleted = true;
        await stored;
    }
}
