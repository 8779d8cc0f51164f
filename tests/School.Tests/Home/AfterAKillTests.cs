using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.Home;

/// <summary>
/// A killed program saves no account. What it showed is there all the same at the next start, also without a network.
/// </summary>
public sealed class AfterAKillTests
{
    [Fact]
    public Task TicketsAreWhatTheyWere() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var kid = new Kid(home);
            var lesson = home.Course.Weeks[1][0]!;
            for (var game = 0; game < 3; game++)
                await kid.Play(lesson, game);
            kid.Pop(2);
            await Household.Until(() =>
                (kid.Progress.GetUnsentTickets(home.Child), home.Child.Tickets) == (0, 3 * TestProgramme.Tickets + 2)
            );
            home.Child.AddTickets(-4); // a thing for the room
            home.Network.IsAvailable = false;
            await kid.Play(lesson, 3);
            Assert.Equal(4 * TestProgramme.Tickets - 2, home.Child.Tickets);

            for (var starts = 0; starts < 2; starts++)
            {
                home.Restart();
                await home.Start();
                await home.OpenChild(home.User.Children[0]);
                Assert.Equal(4 * TestProgramme.Tickets - 2, home.Child.Tickets);
            }
        });

    /// <summary>The end screen counts tickets one by one: whoever kills the program meanwhile has won them.</summary>
    [Fact]
    public Task TicketsOnTheirWayArrive() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var lesson = home.Course.Weeks[1][0]!;
            MiniGameStatus won = new() { TimesPlayed = 1, WasCompleted = 1 };
            lesson.MiniGames[0].CompletionStatus = won;
            var ended = new TaskCompletionSource();
            home.Get<ProgressManagerService>()
                .StoreCompletedGame(lesson, 0, isWin: true, "Игра", _ => ended.SetResult(), new());
            await ended.Task;

            home.Restart();
            home.Network.IsAvailable = false;
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
        });

    [Fact]
    public Task AnswersOfATestAreWhatTheyWere() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var test = home.Course.Weeks[1][5]!;
            await new Kid(home).Play(test, 0);
            await new Kid(home).Play(test, 1, isWin: false);
            uint[] answers = [.. test.CompletedGames];

            home.Restart();
            home.Network.IsAvailable = false;
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal(answers, home.Course.Weeks[1][5]!.CompletedGames);
        });
}
