/*
 * Plays games of the first week while the network, the server or the program itself fails, and
 * then checks what the server knows. Kid plays and Household.OpenChild sends what has waited, so
 * the tests open the child again before they look. Games lists what there is to play, and
 * AssertAllIsKnown asks the server directly and compares the device with it. PlayUntilKilled runs
 * in a process of its own and reports to AKilledProgramLosesNoResult through two files in the
 * device's folder, "played" and "lost".
 */
using Dapper;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

/// <summary>A week has 30 games. Whatever happens on the way, the server must end up knowing what the child did.</summary>
public sealed class ResultsTests
{
    private const int SaveProgress = 74;

    /// <summary>Each game is played under other conditions, then the upload itself is dropped, refused and cut.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public Task ResultsReachTheServerOverABadConnection(int seed) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var chance = new Random(seed);
            var kid = new Kid(home);
            // The null stands for a game without a fault, one in four on average.
            Fault?[] conditions = [null, new() { Drop = true }, new() { CutAfter = 0 }, new() { Status = 500 }];
            foreach (var (lesson, game) in Games(home))
            {
                home.Network.IsAvailable = chance.Next(3) > 0;
                if (conditions[chance.Next(conditions.Length)] is { } fault)
                    home.Server.Faults.Add(fault);
                // Some games are lost first, so the win that follows has to replace a result that
                // may already be sent or waiting.
                if (chance.Next(4) == 0)
                    await kid.Play(lesson, game, isWin: false);
                await kid.Play(lesson, game);
                // A fault that met no request, as when the network was off, must not reach the
                // next game.
                home.Server.Faults.Clear();
            }

            home.Network.IsAvailable = true;
            foreach (
                var fault in (Fault[])
                    [
                        new() { Drop = true },
                        new() { Status = 422 },
                        new() { Delay = TimeSpan.FromSeconds(0.3), CutAfter = 0 },
                    ]
            )
            {
                // The key binds the fault to the upload. After the cut the server may have taken
                // the results although the device got no answer, so they can come a second time;
                // the exact ticket sum in AssertAllIsKnown would show a double reward.
                home.Server.Faults.Add(fault with { Key = SaveProgress });
                await home.OpenChild(home.Child);
                home.Server.Faults.Clear();
            }
            await home.OpenChild(home.Child);

            await AssertAllIsKnown(home);
        });

    /// <summary>The server tells which tasks were solved, not the score.</summary>
    [Fact]
    public Task ThreeTasksOfThreeAreTheWholeScoreAfterARestartToo() =>
        Household.Play(async home =>
        {
            // Done before MoveIn, so that the course is loaded with the shortened lessons.
            // Positions 0, 1 and 2 stay, which are the three tasks played below.
            using (var school = home.OpenSchool())
                school.Execute("DELETE FROM lesson_games WHERE position > 2");
            await home.MoveIn();
            for (var task = 0; task < 3; task++)
                await new Kid(home).Play(home.Course.Weeks[1][5]!, task);

            home.Restart();
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            var test = Assert.Single(home.Get<ProgressManagerService>().GetCompletedTests());
            Assert.Equal((100, 3, 3), (test.Percent, test.NumOfTasks, test.NumOfCorrect));
        });

    [Fact]
    public Task ALessonThatIsGoneHoldsBackNoOtherResult() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Network.IsAvailable = false;
            // A lesson made up here, which the course does not have. It is played before the real
            // one and without a network, so both results wait and the one the server cannot place
            // is the older.
            var gone = new Lesson(999)
            {
                WeekNum = 1,
                MiniGames = [new MiniGame(9990)],
                CompletedGames = [0],
            };
            await new Kid(home).Play(gone, 0);
            await new Kid(home).Play(home.Course.Weeks[1][1]!, 0);
            home.Network.IsAvailable = true;

            await home.OpenChild(home.Child);

            Assert.Equal(0u, home.Course.Weeks[1][0]!.CompletedGames[0]); // it stands where the other one stood
            // Asks the server itself: the tickets of exactly one game, so the real result has
            // arrived and the made-up one has earned nothing.
            var known = await home.Api.GetUser();
            Assert.Equal(TestProgramme.Tickets, known!.Data!.Children[0].TicketsCount);
        });

    /// <summary>The server knows the win, the saved account does not.</summary>
    [Fact]
    public Task AWonGameThatIsLostLaterWithoutANetworkStaysWon() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            // Saved before the win, so the account on the disk does not have it, while the server
            // learns of it over the open network.
            home.User.Save();
            var games = ((Lesson)home.Course.Weeks[1][0]!).MiniGames; // as files they would still be here
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            home.Restart();
            home.Network.IsAvailable = false;
            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            ((Lesson)home.Course.Weeks[1][0]!).MiniGames = games;
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0, isWin: false);
            home.Network.IsAvailable = true;
            // The first opening sends the loss that has waited. The second loads the course after
            // that, and there the win must still stand.
            await home.OpenChild(home.Child);
            await home.OpenChild(home.Child);

            Assert.True(((MiniGameStatus)home.Course.Weeks[1][0]!.CompletedGames[0]).IsCompleted);
        });

    /// <summary>Another process plays until it is killed, and starts again on the same device.</summary>
    [Fact]
    public Task AKilledProgramLosesNoResult() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var chance = new Random(5);
            var played = Path.Combine(home.Folder, "played");
            for (var kills = 0; kills < 3; kills++)
            {
                using var program = home.StartProcess(nameof(PlayUntilKilled));
                // Each run has to add a line before it is killed, so the runs get further one by
                // one. The random delay after that lets the kill fall at different points of a
                // game.
                var before = Length(played);
                await Household.Until(() => Length(played) > before);
                await Task.Delay(chance.Next(300), TestContext.Current.CancellationToken);
                Assert.False(program.HasExited);
                program.Kill();
            }

            // Nobody kills this run. It plays the games that are left and ends by itself, and an
            // exit code of 0 tells that it got through.
            using var last = home.StartProcess(nameof(PlayUntilKilled));
            await last.WaitForExitAsync(TestContext.Current.CancellationToken);
            Assert.Equal(0, last.ExitCode);
            Assert.False(File.Exists(Path.Combine(home.Folder, "lost")));
            home.Restart();
            await home.Start();
            await home.OpenChild(home.User.Children[0]);
            // a test counts only when it was answered in one go: killed in the middle, it is taken again
            await AssertAllIsKnown(home, exceptTests: true);

            static long Length(string path) => File.Exists(path) ? new FileInfo(path).Length : 0;
        });

    /// <summary>The program that is killed. It plays what it finds open, every other game without a network.</summary>
    [Fact(Explicit = true)]
    public Task PlayUntilKilled() =>
        Household.Continue(
            Environment.GetEnvironmentVariable("DEVICE")!,
            new(Environment.GetEnvironmentVariable("SERVER")!),
            async home =>
            {
                // Without a network the account can only come from the device, so a missing user
                // here means that a kill has destroyed it. The real start with a network follows.
                home.Network.IsAvailable = false;
                await home.Start();
                if (home.User is null)
                    File.AppendAllText(Path.Combine(home.Folder, "lost"), "account");
                home.Network.IsAvailable = true;
                home.Restart();
                await home.Start();
                await home.OpenChild(home.User!.Children[0]);
                var kid = new Kid(home);
                var played = Path.Combine(home.Folder, "played");
                // Read once, before this run adds its own lines, so it names games finished by
                // earlier runs.
                string[] seen = File.Exists(played) ? File.ReadAllLines(played) : [];
                foreach (var (lesson, game) in Games(home))
                {
                    var id = lesson.MiniGames[game].ID.ToString();
                    if (((MiniGameStatus)lesson.CompletedGames[game]).IsCompleted)
                        continue;
                    // Reached only by games that are not completed. An id that an earlier run
                    // wrote down as played is then a lost result.
                    if (seen.Contains(id))
                        File.AppendAllText(Path.Combine(home.Folder, "lost"), id);
                    // Games 0, 2 and 4 of a lesson go out at once, 1 and 3 have to wait on the
                    // device, so a kill can meet both kinds.
                    home.Network.IsAvailable = game % 2 == 0;
                    await kid.Play(lesson, game);
                    // Written when Play has returned, so a listed id is a promise that the result
                    // is kept. Save comes later on purpose of the check: a kill between the two
                    // must not cost the result either.
                    File.AppendAllText(played, id + "\n");
                    home.User.Save();
                }
            }
        );

    private static IEnumerable<(ILesson Lesson, int Game)> Games(Household home) =>
        from lesson in home.Course.Weeks[1]
        from game in Enumerable.Range(0, lesson.MiniGames.Count)
        select (lesson, game);

    private static async Task AssertAllIsKnown(Household home, bool exceptTests = false)
    {
        var answer = await home.Api.SetCurrentChild(home.Child.ID);
        var known = answer!.Data!;
        var week = known.Courses.Single(course => course.Main).Weeks.Single(week => week.Number == 1);
        var lessons = week.Lessons.OfType<LessonAnswer>().ToList();
        // The exception loosens only the lesson's own flag. The games inside the tests must still
        // be completed, and their tickets are part of the sum below.
        Assert.All(
            lessons.Where(lesson => !(exceptTests && lesson.IsTest)),
            lesson => Assert.True(lesson.IsCompleted, lesson.Name)
        );
        Assert.All(
            lessons.SelectMany(lesson => lesson.GamesCompleted),
            status => Assert.True(((MiniGameStatus)status).IsCompleted)
        );
        // An exact sum finds both errors: a lost result gives too little, one rewarded twice too
        // much.
        Assert.Equal(30 * TestProgramme.Tickets, known.TicketsCount);
        Assert.Equal(known.TicketsCount, home.Child.Tickets);
        Assert.Equal(0, home.Get<IProgressManagerService>().GetUnsentTickets(home.Child));
    }
}
