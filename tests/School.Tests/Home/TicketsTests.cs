using Autofac;
using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.Home;

/// <summary>The child sees its tickets at once, and each of them once, whoever knows of them.</summary>
public sealed class TicketsTests
{
    private const int AddTickets = 37;
    private const int SetCurrentChild = 30;
    private const int SaveProgress = 74;

    [Fact]
    public Task TicketsWonWithoutANetworkCountOnce() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Network.IsAvailable = false;
            var kid = new Kid(home);
            var lesson = home.Course.Weeks[1][0]!;
            await kid.Play(lesson, 0, isWin: false);
            Assert.Equal(0, home.Child.Tickets);
            await kid.Play(lesson, 0);
            await kid.Play(lesson, 0); // a second win pays nothing
            await kid.Play(lesson, 1);
            kid.Pop(2);
            Assert.Equal(8, home.Child.Tickets);

            home.Network.IsAvailable = true;
            home.User.Save(); // the saved account must not bring them a second time
            home.Network.IsAvailable = false;
            for (var starts = 0; starts < 2; starts++)
            {
                home.Restart();
                await home.Start();
                await home.OpenChild(home.User.Children[0]);
                await home.OpenChild(home.Child);
                Assert.Equal(8, home.Child.Tickets);
                Assert.Equal(1u << 24, home.Course.Weeks[1][0]!.CompletedGames[1] & 1u << 24);
            }

            home.Network.IsAvailable = true;
            await home.OpenChild(home.Child);
            await home.OpenChild(home.Child);

            var known = await home.Api.GetUser();
            Assert.Equal((8, 8), (home.Child.Tickets, known!.Data!.Children[0].TicketsCount));
            Assert.Single(home.Server.RequestLog.Of(SaveProgress));
            Assert.Single(home.Server.RequestLog.Of(AddTickets), payment => payment.Fields["tikets"] != "0");
        });

    /// <summary>The server pays only now, but the child has seen its tickets at the first win.</summary>
    [Fact]
    public Task AGameWonAgainWhenTheNetworkIsBackPaysOnce() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var lesson = home.Course.Weeks[1][0]!;
            home.Network.IsAvailable = false;
            await new Kid(home).Play(lesson, 0);
            home.Network.IsAvailable = true;

            await new Kid(home).Play(lesson, 0);

            var known = await home.Api.GetUser();
            Assert.Equal(TestProgramme.Tickets, known!.Data!.Children[0].TicketsCount);
            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
        });

    /// <summary>A small child doesn't look at a finished game for long.</summary>
    [Theory]
    [InlineData(null, TestProgramme.Tickets)]
    [InlineData(422, 0)] // late, but a refusal
    public Task ASlowServerDelaysNoParty(int? status, int tickets) =>
        Household.Play(
            async home =>
            {
                await home.MoveIn();
                var isOver = new TaskCompletionSource();
                home.Server.Faults.Add(
                    new()
                    {
                        Key = 71,
                        Until = isOver.Task,
                        Status = status,
                    }
                );

                await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);

                Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
                Assert.Equal(0, await PaidTickets(home));
                isOver.SetResult();
                await Household.Until(() => home.Get<ProgressManagerService>().GetUnsentTickets(home.Child) == 0);
                Assert.Equal((tickets, tickets), (home.Child.Tickets, await PaidTickets(home)));
            },
            services => services.RegisterInstance<TimeProvider>(new FastTime())
        );

    /// <summary>The server paid, but its answer never came.</summary>
    [Fact]
    public Task ALostAnswerPaysNobodyTwice() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Server.Faults.Add(new() { Key = 71, CutAfter = 0 });
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            home.Server.Faults.Clear();
            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);

            home.Restart();
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
        });

    /// <summary>Balloons: the answer is lost twice, or the program is killed before it comes.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task TicketsFromBalloonsArePaidOnceToWhoPoppedThem(bool isPaid) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            await home.AddChild("Петя");
            home.Server.Faults.Add(
                isPaid ? new() { Key = AddTickets, CutAfter = 0 } : new() { Key = AddTickets, Drop = true }
            );
            new Kid(home).Pop(4);
            await Household.Until(() => home.Server.RequestLog.Of(AddTickets).Count > 0);
            home.Restart();
            home.Server.Faults.Clear();

            await home.Start();
            await home.OpenChild(home.User.Children[1]);
            await home.OpenChild(home.User.Children[0]);

            var known = (await home.Api.GetUser())!.Data!.Children;
            Assert.Equal([4, 0], known.Select(child => child.TicketsCount));
            Assert.Equal(4, home.Child.Tickets);
        });

    /// <summary>The profile may tell of a payment that is not answered yet, or not tell of one that has just begun.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task AnAccountReadDuringAPaymentShowsIt(bool isPaid) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var isAnswered = new TaskCompletionSource();
            if (isPaid)
                home.Server.Faults.Add(
                    new()
                    {
                        Key = AddTickets,
                        CutAfter = 0,
                        Times = 1,
                    }
                );
            home.Server.Faults.Add(new() { Key = AddTickets, Until = isAnswered.Task });
            new Kid(home).Pop(7);
            await Household.Until(() => home.Server.RequestLog.Of(AddTickets).Count > 0);

            Assert.True((await home.Session.GetProfile()).Success);
            home.Server.Faults.Add(new() { Key = SetCurrentChild, BytesPerSecond = 100_000 }); // it arrives after the payment
            var opening = home.OpenChild(home.User.Children[0]);
            await Household.Until(() => home.Server.RequestLog.Of(SetCurrentChild).Count(r => r.Status == 200) == 2);
            isAnswered.SetResult();
            await opening;

            await Household.Until(() => home.Get<IProgressManagerService>().GetUnsentTickets(home.Child) == 0);
            await Household.Until(() => home.Child.Tickets == 7);
        });

    /// <summary>The server can't know a failed payment from one that a win has made meanwhile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task AFailedPaymentIsNotTakenForTheNextWin(bool isPaid) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var lesson = home.Course.Weeks[1][0]!;
            home.Server.Faults.Add(
                isPaid ? new() { Key = AddTickets, CutAfter = 0 } : new() { Key = AddTickets, Drop = true }
            );
            new Kid(home).Pop(1);
            new Kid(home).Pop(1);
            await Household.Until(() => home.Server.RequestLog.Of(AddTickets).Count > 1);
            await new Kid(home).Play(lesson, 0);
            home.Server.Faults.Clear();
            await new Kid(home).Play(lesson, 1);

            await home.OpenChild(home.Child);

            const int won = 2 * TestProgramme.Tickets + 2;
            Assert.Equal((won, won), (home.Child.Tickets, await PaidTickets(home)));
        });

    /// <summary>Killed before the balloons have flown to the counter.</summary>
    [Fact]
    public Task APoppedBalloonIsTheChildsAtOnce() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            new Kid(home).Progress.AddBalloonTickets(home.Child, 1);
            Assert.Equal(0, home.Child.Tickets);
            home.Restart();

            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal((1, 1), (home.Child.Tickets, await PaidTickets(home)));
        });

    /// <summary>The last result tells of wrong answers only, but the right ones of before were never paid.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task ATestThatIsFailedLaterPaysForItsWins(bool isOnline) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var test = home.Course.Weeks[1][5]!;
            home.Network.IsAvailable = false;
            for (var task = 0; task < 5; task++)
                await new Kid(home).Play(test, task);
            home.Network.IsAvailable = isOnline;
            for (var task = 0; task < 5; task++)
                await new Kid(home).Play(test, task, isWin: false);
            home.Network.IsAvailable = true;

            await home.OpenChild(home.Child);

            const int won = 5 * TestProgramme.Tickets;
            Assert.Equal((won, won), (home.Child.Tickets, await PaidTickets(home)));
            Assert.All(home.Course.Weeks[1][5]!.CompletedGames, s => Assert.False(((MiniGameStatus)s).IsCompleted));
        });

    [Fact]
    public Task ARefusedResultIsToldAndForgotten() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Server.Faults.Add(new() { Key = 71, Status = 422 });

            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);

            Assert.Single(home.Screens.Messages);
            Assert.Equal(0, home.Child.Tickets);
            await home.OpenChild(home.Child);
            Assert.Empty(home.Server.RequestLog.Of(SaveProgress));
        });

    /// <summary>A hotel's network or a gateway has no say in what a child has won.</summary>
    [Theory]
    [InlineData(null, "{}")]
    [InlineData(null, """{"status":"login"}""")]
    [InlineData(429, """{"message":"Too many requests"}""")]
    public Task AStrangersAnswerTakesNoWinBack(int? status, string page) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Server.Faults.Add(new() { Status = status, Page = page });
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            new Kid(home).Pop(2);
            Assert.Equal(TestProgramme.Tickets + 2, home.Child.Tickets);
            Assert.Empty(home.Screens.Messages);

            home.Server.Faults.Clear();
            await home.OpenChild(home.Child);

            Assert.Equal(TestProgramme.Tickets + 2, await PaidTickets(home));
        });

    [Fact]
    public Task ADamagedFileIsSetAsideAndTheNextResultKept() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Server.Faults.Add(new() { Key = 71, Drop = true });
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            var file = home.Files("UserDatas").Single();
            home.Restart();
            await File.WriteAllBytesAsync(file, File.ReadAllBytes(file)[..^40], TestContext.Current.CancellationToken);

            await home.Start();
            await home.OpenChild(home.User.Children[0]);
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 1);
            home.Restart();
            home.Network.IsAvailable = false;
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            var aside = Assert.Single(home.Files("UserDatas"), path => path.StartsWith(file + ".damaged"));
            // the family is told; other tests damage files, too
            Assert.Contains(aside, Told());
            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
        });

    private static IEnumerable<string> Told()
    {
        while (DamagedFiles.TakeUntold() is { } file)
            yield return file.Path;
    }

    private static async Task<int> PaidTickets(Household home) =>
        (await home.Api.GetUser())!.Data!.Children[0].TicketsCount;
}
