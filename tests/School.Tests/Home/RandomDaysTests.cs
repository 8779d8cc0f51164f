/*
 * Lets two programs play against one school while things go wrong, then compares what the devices
 * show, what the school's database holds and what the diaries say. EverybodyHasWhatIsTheirs leads:
 * for each day PlayADay runs PlayAtRandom in a process per device, makes trouble and kills the
 * processes. Both devices then send what is left, and this must be finished before the two Check
 * methods compare anything. A seed fixes the random draws of the test, but not how the processes
 * interleave.
 */
using System.Diagnostics;
using Dapper;
using Microsoft.Data.Sqlite;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

/// <summary>
/// Two children play at random on two devices, with programmes that change and a school where everything fails sooner or
/// later. At the end every win, star, ticket and room is its child's own, and both devices show it.
/// </summary>
public sealed class RandomDaysTests
{
    private const int Days = 4;
    private const int Gift = 5; // the first of the row

    /// <summary>Two, or by hand any others: SEEDS=3,4,5</summary>
    public static TheoryData<int> Seeds { get; } =
    [.. (Environment.GetEnvironmentVariable("SEEDS") ?? "1,2").Split(',').Select(int.Parse)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public Task EverybodyHasWhatIsTheirs(int seed) =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn("Маша");
            await home.AddChild("Миша");
            await using var laptop = home.NewDevice();
            Household[] devices = [home, laptop];
            var chance = new Random(seed);
            for (var day = 0; day < Days; day++)
                await PlayADay(devices, chance);

            home.Restart();
            laptop.Restart();
            foreach (var device in devices)
            {
                Assert.Empty(new Diary(device.Folder).Lost);
                await device.SignIn();
                foreach (var child in device.User.Children)
                {
                    await device.OpenChild(child); // sends what has waited
                    // Opening the child sends its results, but the room may still be unsent and
                    // then needs its own Send. CheckThatAllIsShown insists on that.
                    var room = new ChildRoom(device, child);
                    await room.Open();
                    if (room.IsUnsent)
                        await room.Send();
                }
            }
            // A second round, because what the laptop has just sent can change what the first
            // device loaded before it.
            using var school = home.OpenSchool();
            foreach (var device in devices)
            {
                foreach (var child in device.User.Children)
                {
                    await device.OpenChild(child);
                    await CheckThatAllIsShown(device, school);
                }
            }
            CheckThatAllHasArrived(school, [.. devices.Select(device => new Diary(device.Folder))]);
        });

    /// <summary>The program that is killed. Beside another one on the same device it has nothing to do.</summary>
    [Fact(Explicit = true)]
    public async Task PlayAtRandom()
    {
        var device = Environment.GetEnvironmentVariable("DEVICE")!;
        using var folder = new DataFolder(device);
        // The claim is held until folder is disposed at the end of the method. A second window on
        // the same device therefore leaves here, and PlayADay waits for just that.
        if (!folder.TryClaim())
            return;
        var chance = new Random(int.Parse(Environment.GetEnvironmentVariable("SEED")!));
        await Household.Continue(
            device,
            new(Environment.GetEnvironmentVariable("SERVER")!),
            async home =>
            {
                // The fault that delays by 1 second outlasts this, the one that delays by 0.2 does
                // not.
                home.Api.Patience = TimeSpan.FromSeconds(0.5);
                home.Api.FailsInMaintenance = true; // else the player would wait for its end
                home.Network.IsAvailable = chance.Next(2) == 0;
                await home.Start();
                await new RandomChild(home, new(device), chance).PlayForEver();
            }
        );
    }

    private static async Task PlayADay(Household[] devices, Random chance)
    {
        var faults = devices[0].Server.Faults;
        Process[] programs = [.. devices.Select(device => Start(device, chance.Next()))];
        foreach (var device in devices)
        {
            // Counted after the program has started, so a deed written in between only means
            // waiting for one more. Trouble begins when both devices have finished something new.
            var (diary, before) = (new Diary(device.Folder), new Diary(device.Folder).Done.Count);
            await Household.Until(() => diary.Done.Count > before);
        }
        // The first program has written a deed by now and so holds the claim. Started earlier,
        // this one could win the claim and play on, and the wait for its exit would not end.
        using var secondWindow = Start(devices[0], chance.Next());
        for (var trouble = 0; trouble < 4; trouble++)
        {
            faults.Clear();
            await MakeTrouble(devices[0], chance);
            await Task.Delay(chance.Next(300), TestContext.Current.CancellationToken);
        }
        // Has to come before the kills: a window still starting up would find the folder free and
        // begin to play.
        await secondWindow.WaitForExitAsync(TestContext.Current.CancellationToken);
        foreach (var program in programs)
        {
            // The programs play without end, so one that has exited has failed, and its output
            // becomes the message. Reading the output of a running one to its end would block.
            Assert.False(program.HasExited, program.HasExited ? await program.StandardOutput.ReadToEndAsync() : "");
            program.Kill();
            await program.WaitForExitAsync(TestContext.Current.CancellationToken);
            program.Dispose();
        }
        faults.Clear(); // or the next day might never begin
    }

    private static async Task MakeTrouble(Household home, Random chance)
    {
        Fault[] faults =
        [
            new() { Drop = true },
            new() { CutAfter = 0 },
            new() { CutAfter = 0, Delay = TimeSpan.FromSeconds(0.2) },
            new() { CutAfter = 20 },
            new() { Delay = TimeSpan.FromSeconds(1) }, // longer than anybody waits
            new() { Status = 500 },
            new() { Status = 503 },
            new() { Page = "<html>Wi-Fi</html>" },
            new() { Page = """{"status":"login"}""" },
            new() { Page = """{"message":"Too many requests"}""", Status = 429 },
            new() { Key = (int)ApiMethodType.SET_CURRENT_COURSE, CutAfter = 0 },
        ];
        // One time in three the sessions vanish from the database, while tokens of other kinds
        // stay. Otherwise one of the faults is laid on, and PlayADay clears it before the next.
        if (chance.Next(3) == 0)
        {
            using var school = home.OpenSchool();
            await school.ExecuteAsync("DELETE FROM tokens WHERE kind = 'session'");
        }
        else
        {
            home.Server.Faults.Add(faults[chance.Next(faults.Length)]);
        }
    }

    private static Process Start(Household device, int seed) =>
        device.StartProcess(nameof(PlayAtRandom), ("SEED", $"{seed}"));

    /// <summary>The child that is open on the device, against the school's own file.</summary>
    private static async Task CheckThatAllIsShown(Household device, SqliteConnection school)
    {
        var child = device.Child;
        // A star is a row with bit 24 set in its status. SQLite takes a non-zero result of the &
        // as true, so 16777216 counts and 3 does not.
        var known = school.QuerySingle<(int Tickets, int Earned, int Stars, int Group)>(
            """
            SELECT tickets_count, earned_tickets, (
                SELECT count(*) FROM child_games WHERE child_id = children.id AND status & (1 << 24)
            ), age_group_id FROM children WHERE id = @ID
            """,
            new { child.ID }
        );
        Assert.Equal(known, (child.Tickets, child.TicketsEarned, child.Stars, (int)child.AgeGroup));

        var results = school
            .Query<(int Game, uint Status)>(
                "SELECT game_id, status FROM child_games WHERE child_id = @ID",
                new { child.ID }
            )
            .ToDictionary(row => row.Game, row => row.Status);
        var lessons = device.Course.Weeks.Values.SelectMany(week => week).OfType<ILesson>().ToDictionary(l => l.ID);
        // Zip pairs games and statuses by position. A game without a row at the school counts as
        // 0, so a device that shows a result for it fails.
        var shown = lessons.Values.SelectMany(l => l.MiniGames.Select(game => game.ID).Zip(l.CompletedGames));
        Assert.All(shown, game => Assert.Equal(results.GetValueOrDefault(game.First), game.Second));
        Assert.All(
            device.Get<ProgressManagerService>().GetCompletedTests(),
            test =>
                Assert.Equal(
                    lessons[test.ID].CompletedGames.Count(status => ((MiniGameStatus)status).IsCompleted),
                    test.NumOfCorrect
                )
        );

        var room = new ChildRoom(device, child);
        await room.Open();
        Assert.True(room.IsOwn);
        Assert.False(room.IsUnsent);
    }

    /// <summary>Once, and with its own child. Whether something that was interrupted has happened, only the school knows.</summary>
    private static void CheckThatAllHasArrived(SqliteConnection school, Diary[] diaries)
    {
        var done = Count(diaries.SelectMany(diary => diary.Done));
        var begun = Count(diaries.SelectMany(diary => diary.Begun));
        // Popped tickets are what remains of the earned ones: with 40 earned, 2 gifts and 25 from
        // rewarded games, 40 - 10 - 25 = 5. A remainder below zero fails the comparison as well.
        // ToDictionary throws if the same deed comes in two rows.
        var arrived = school
            .Query<(int Child, string What, int Of, int Times)>(
                """
                SELECT child_id, iif(is_test, 'passed', 'won'), game_id, 1
                FROM child_games JOIN lessons ON lessons.id = lesson_id
                WHERE rewarded AND (is_test OR status & (1 << 24))
                UNION ALL SELECT child_id, 'gift', 0, count(*) FROM child_bonuses GROUP BY child_id
                UNION ALL SELECT child_id, 'bought', item_id, count FROM child_purchases
                UNION ALL SELECT id, 'popped', 0, earned_tickets
                    - (SELECT count(*) * @Gift FROM child_bonuses WHERE child_id = children.id)
                    - (
                        SELECT coalesce(sum(reward_tickets), 0) FROM child_games JOIN games ON games.id = game_id
                        WHERE child_id = children.id AND rewarded
                    )
                FROM children
                """,
                new { Gift }
            )
            .ToDictionary(row => new Deed(row.Child, row.What, row.Of), row => row.Times);
        // The school's deeds are included, so one that no diary has begun fails with a most of 0.
        // With 2 done and 3 begun, 2 or 3 arrivals pass, while 1 or 4 fail.
        foreach (var deed in begun.Keys.Union(arrived.Keys))
        {
            var (least, times, most) = (
                done.GetValueOrDefault(deed),
                arrived.GetValueOrDefault(deed),
                begun.GetValueOrDefault(deed)
            );
            Assert.True(least <= times && times <= most, $"{deed} has arrived {times} times, not {least} to {most}.");
        }

        // Wins and passes are cut to 1, because the query gives 1 for a rewarded game however
        // often it was won.
        static Dictionary<Deed, int> Count(IEnumerable<Deed> deeds) =>
            deeds
                .CountBy(deed => deed)
                .ToDictionary(d => d.Key, d => d.Key.What is RandomChild.Won or RandomChild.Passed ? 1 : d.Value);
    }
}
