using System.Diagnostics;
using Dapper;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

/// <summary>
/// Two children play at random, in programmes that change, on a device and with a school where everything fails sooner or
/// later. At the end the school knows every win, and has paid each of them once.
/// </summary>
public sealed class RandomDaysTests
{
    private const int Days = 5;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public Task EveryWinArrivesOnce(int seed) =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn("Маша");
            await home.AddChild("Миша");
            var chance = new Random(seed);
            var wins = new Wins(home.Folder);
            for (var day = 0; day < Days; day++)
            {
                using var program = Start(home, chance.Next());
                var before = wins.Count;
                await Household.Until(() => wins.Count > before);
                using var secondWindow = Start(home, chance.Next());
                for (var trouble = 0; trouble < 4; trouble++)
                {
                    await MakeTrouble(home, chance);
                    await Task.Delay(chance.Next(300), TestContext.Current.CancellationToken);
                }
                await secondWindow.WaitForExitAsync(TestContext.Current.CancellationToken);
                Assert.False(program.HasExited, program.HasExited ? await program.StandardOutput.ReadToEndAsync() : "");
                program.Kill();
                await program.WaitForExitAsync(TestContext.Current.CancellationToken);
                home.Server.Faults.Clear(); // or the next day might never begin
            }

            home.Restart();
            await home.SignIn();
            await home.OpenChild(home.User.Children[0]);

            Assert.Empty(wins.Lost);
            using var school = home.OpenSchool();
            var known = school
                .Query<(int, int)>("SELECT child_id, game_id FROM child_games WHERE status & (1 << 24)")
                .ToHashSet();
            Assert.Superset(wins.All.ToHashSet(), known);
            var paid = school.Query<(int Tickets, int Earned)>(
                """
                SELECT tickets_count, (
                    SELECT coalesce(sum(reward_tickets), 0) FROM child_games JOIN games ON games.id = game_id
                    WHERE child_id = children.id AND status & (1 << 24)
                ) FROM children WHERE id IN @Ids ORDER BY id
                """,
                new { Ids = home.User.Children.Select(child => child.ID) }
            );
            Assert.All(paid, child => Assert.Equal(child.Earned, child.Tickets));
            Assert.Equal(paid.Select(child => child.Tickets), home.User.Children.Select(child => child.Tickets));
        });

    /// <summary>The program that is killed. Beside another one on the same device it has nothing to do.</summary>
    [Fact(Explicit = true)]
    public async Task PlayAtRandom()
    {
        var device = Environment.GetEnvironmentVariable("DEVICE")!;
        using var folder = new DataFolder(device);
        if (!folder.TryClaim())
            return;
        var chance = new Random(int.Parse(Environment.GetEnvironmentVariable("SEED")!));
        await Household.Continue(
            device,
            new(Environment.GetEnvironmentVariable("SERVER")!),
            async home =>
            {
                var wins = new Wins(device);
                home.Network.IsAvailable = chance.Next(2) == 0;
                await home.Start();
                while (true)
                {
                    if (home.Session.AuthToken.Length == 0 || home.User is null || chance.Next(8) == 0)
                    {
                        home.Network.IsAvailable = true;
                        await home.SignIn();
                    }
                    home.Network.IsAvailable = chance.Next(3) > 0;
                    await Choose(home, chance);
                    if (home.User?.CurrentChild?.CurrentCourse is { Weeks.Count: > 0 } course)
                        await Play(new(home), course, wins, chance);
                }
            }
        );
    }

    private static async Task Choose(Household home, Random chance)
    {
        if (home.User is not { Children.Count: > 0 } user)
            return;
        var child = user.Children[chance.Next(user.Children.Count)];
        if (chance.Next(3) == 0 && home.Network.IsAvailable && await ChangeProgramme(home, child, chance))
            return;
        await user.SetCurrentChild(child.ID);
        if (chance.Next(3) == 0 && home.Network.IsAvailable && child.GetAdditionalCourses() is [var course, ..])
            await child.SetCurrentCourse(isMain: false, course.ID);
    }

    private static async Task<bool> ChangeProgramme(Household home, IChild child, Random chance)
    {
        var next = (AgeGroup)chance.Next(1, 5);
        try
        {
            if ((await home.Api.ChildChangeProgram(child.ID, (int)next))?.Success != true)
                return false;
        }
        catch (RequestException)
        {
            return false;
        }
        child.SetAgeGroup(next);
        return await home.User.SetCurrentChild(child.ID, isProgramChanging: true);
    }

    private static async Task Play(Kid kid, ICourse course, Wins wins, Random chance)
    {
        var child = kid.Child.ID;
        ILesson[] lessons =
        [
            .. course.Weeks.Values.First().OfType<ILesson>().Where(lesson => lesson.MiniGames.Count > 0),
        ];
        foreach (var lesson in lessons)
        {
            foreach (var (index, game) in lesson.MiniGames.Index())
            {
                if (wins.All.Contains((child, game.ID)) && !((MiniGameStatus)lesson.CompletedGames[index]).IsCompleted)
                    wins.AddLost((child, game.ID));
            }
        }
        if (lessons.Length == 0)
            return; // the saved account holds no games: they are files of their own
        var played = lessons[chance.Next(lessons.Length)];
        var place = chance.Next(played.MiniGames.Count);
        await kid.Play(played, place);
        wins.Add((child, played.MiniGames[place].ID));
    }

    private static async Task MakeTrouble(Household home, Random chance)
    {
        Fault[] faults =
        [
            new() { Drop = true },
            new() { CutAfter = 0 },
            new() { CutAfter = 0, Delay = TimeSpan.FromSeconds(0.2) },
            new() { Status = 500 },
        ];
        home.Server.Faults.Clear();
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

    private static Process Start(Household home, int seed) =>
        home.StartProcess(nameof(PlayAtRandom), ("SEED", $"{seed}"));

    /// <summary>What the children have won, noted where no program touches it.</summary>
    private sealed class Wins(string device)
    {
        private readonly string _won = Path.Combine(device, "won");
        private readonly string _lost = Path.Combine(device, "lost");

        public int Count => All.Count;
        public IReadOnlyList<(int Child, int Game)> All => Read(_won);
        public IReadOnlyList<(int Child, int Game)> Lost => Read(_lost);

        public void Add((int Child, int Game) win) => File.AppendAllText(_won, $"{win.Child} {win.Game}\n");

        public void AddLost((int Child, int Game) win) => File.AppendAllText(_lost, $"{win.Child} {win.Game}\n");

        private static IReadOnlyList<(int, int)> Read(string path) =>
            File.Exists(path)
                ?
                [
                    .. File.ReadAllLines(path)
                        .Select(line => line.Split(' '))
                        .Select(w => (int.Parse(w[0]), int.Parse(w[1]))),
                ]
                : [];
    }
}
