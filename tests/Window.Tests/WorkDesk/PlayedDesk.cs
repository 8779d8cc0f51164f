/*
 * Runs a test against the program's own scenes and a backend started just for it, and gives the
 * test short words for what a child does. Play copies a school database that is prepared once per
 * process, starts the server on the copy, signs in, chooses a child and only then calls the test.
 * The helpers step the screen's time and poll until a condition holds. The server's database and
 * the device's files share one temporary folder, which is why LoseGame and PassNight can change
 * them from outside.
 */
using Autofac;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

/// <summary>
/// A child at its desk, with the whole program and the real server. All its games have one right and one wrong button;
/// each of the two weeks has a test.
/// </summary>
internal sealed class PlayedDesk
{
    /// <summary>
    /// Lazy runs PrepareSchool once however many tests ask, and all of them await the same task.
    /// The file is only copied from there, so what one test changes can't reach another.
    /// </summary>
    private static readonly Lazy<Task<string>> s_school = new(PrepareSchool);

    private readonly ScreenDriver _screen;
    private readonly string _folder;

    private PlayedDesk(ScreenDriver screen, LocalBackend server, string folder) =>
        (_screen, Server, _folder) = (screen, server, folder);

    public LocalBackend Server { get; }
    public Network Network => _screen.Run.Get<Network>();
    /// <summary>
    /// Read anew at each call, so it follows a change of child. The ! needs somebody to be chosen,
    /// which holds once SignIn is through.
    /// </summary>
    public IChild Child => _screen.Run.Get<ICurrentCoreGetter<IChild>>().Value!;
    public ILesson Lesson => _screen.Run.Get<ICurrentCoreGetter<ILesson>>().Value!;

    /// <param name="hints">The children are new: hints lead them, and all else can't be touched.</param>
    public static async Task Play(Action<ScreenDriver, PlayedDesk> test, bool hints = false)
    {
        var folder = Directory.CreateTempSubdirectory("desk").FullName;
        File.Copy(await s_school.Value, Path.Combine(folder, "school.db"));
        await using (var server = await LocalBackend.Start(new() { DataFolder = folder, SampleFolder = "" }))
        {
            ScreenTest.Run(
                "Start",
                screen =>
                {
                    var desk = new PlayedDesk(screen, server, folder);
                    desk.SignIn(hints);
                    test(screen, desk);
                },
                services =>
                {
                    var data = new DataFolder(Path.Combine(folder, "device"));
                    services.RegisterModule(new SchoolInstaller(data, DeviceProfile.Tablet));
                    services.RegisterScene<EmptyScene>("Start");
                    var settings = ApiSettings.Load(Assets.At("settings"));
                    settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);
                    services.RegisterInstance(settings);
                }
            );
        }
        TestFolder.Delete(folder);
    }

    /// <summary>Taps a stop of the road, counted from 0, and waits for the lesson's window.</summary>
    public void OpenLesson(int place, int week = 1)
    {
        _screen.Click(PlaceOf(Stop(place, week)));
        var desk = _screen.Run.Scenes.All[0];
        Pass(() => desk.Get<LessonInfoView>().IsContentActive || desk.Get<TestInfoView>().IsContentActive);
        _screen.Step(seconds: 0.5);
    }

    public void LeaveTheProgramAndReturn()
    {
        _screen.Run.Pause();
        _screen.Step(seconds: 1);
        _screen.Run.Resume();
        Server.Faults.Clear();
        ChooseChild(); // whoever returns is asked
    }

    public SwipeScreens Pager => _screen.Run.Scenes.All[0].Get<SwipeScreens>();

    public StopNode Stop(int place, int week = 1) => Pager.Strip.PageOf(week).Stops[place];

    public void TapGame(int index) => _screen.Click($"game-{Lesson.MiniGames[index].ID}");

    /// <summary>Waits for the game with this place in the lesson.</summary>
    public void WaitForGame(int index)
    {
        // Both are needed: while one game gives way to the next, the old one may still be playing.
        // With no current game the comparison with true gives false, and the wait goes on.
        Pass(() =>
            Lesson.CurrentMiniGame?.IsPlaying() == true && Lesson.IndexOfGame(Lesson.CurrentMiniGameID) == index
        );
        _screen.Step(seconds: 1.5); // until the curtain is open
    }

    /// <summary>Ends when the last page lets the child go on.</summary>
    public void Answer(bool right)
    {
        // One tap is enough for a right answer, and in a test for a wrong one too. In a lesson a
        // wrong answer is given 3 times, 15 seconds in all, before the next button is awaited.
        for (var attempt = 0; attempt < (right || Lesson.IsTest ? 1 : 3); attempt++)
        {
            _screen.Click(right ? "RightAnswer" : "WrongAnswer");
            _screen.Step(seconds: 5); // the narrator speaks
        }
        Pass(() => _screen.Shows("_nextButton"));
        _screen.Step(seconds: 0.5);
    }

    /// <summary>Pops balloons as they come up.</summary>
    public void PopBalloons(int count)
    {
        for (var popped = 0; popped < count; popped++)
        {
            Point place = default;
            // The condition also stores the balloon's place. Any stops at the first one within
            // reach, so place is that balloon's and not the last one's, and the tap follows before
            // another step is asked for.
            Pass(() => Balloons().Any(balloon => IsInReach(place = balloon)));
            _screen.Click(place);
        }

        IEnumerable<Point> Balloons() =>
            _screen.FindNode<Node>("balloons").Children.Where(node => node.Name == "balloon").Select(PlaceOf);

        static bool IsInReach(Point place) => place is { X: > 0 and < 1280, Y: > 100 and < 620 };
    }

    /// <summary>A game that is neither in memory nor on the device any more.</summary>
    public void LoseGame(int index)
    {
        var id = Lesson.MiniGames[index].ID;
        Lesson.LocalPreloadedMiniGamesIds.Remove(id);
        foreach (var file in Directory.GetFiles(_folder, $"{id}.bin", SearchOption.AllDirectories))
            File.Delete(file);
    }

    /// <summary>The server keeps the real time: what was taken today was taken yesterday.</summary>
    public void PassNight()
    {
        // Moving the stored dates back does for these rows what a day gone by would do. The rows
        // of all children move, for there is no WHERE.
        using (var connection = new SqliteConnection($"Data Source={Path.Combine(_folder, "school.db")}"))
            connection.Execute("UPDATE child_bonuses SET date = date(date, '-1 day')");
        _screen.Clock.Advance(TimeSpan.FromHours(12));
    }

    /// <summary>What the server has for the child.</summary>
    public int TicketsOnServer()
    {
        var answer = Wait(_screen.Run.Get<ApiService>().GetUser());
        return answer!.Data!.Children.First(child => child.Id == Child.ID).TicketsCount;
    }

    /// <summary>Lets time fly until something has come about.</summary>
    public void Pass(Func<bool> condition) =>
        _screen.Until(() =>
        {
            // The step comes before the check, so at least a quarter of a second passes even when
            // the condition holds already.
            _screen.Step(seconds: 0.25);
            return condition();
        });

    public T Wait<T>(Task<T> work) => _screen.Wait(work);

    private static Point PlaceOf(Node node) => node.Stage!.ToScreen(node.WorldPlace).ToPoint();

    private void SignIn(bool hints)
    {
        var run = _screen.Run;
        Wait(run.Get<IApiLoginService>().LogIn("parent@example.test", "zorvishek"));
        // Before the profile is fetched, so that the children come with their hints already ended.
        if (!hints)
            EndHints(run.Get<ApiService>());
        Assert.True(Wait(run.Get<IApiLoginService>().GetProfile()).Success);
        run.Get<ICurrentCoreGetter<IUser>>().Value!.showTutorial = true;
        // The load isn't awaited here: ChooseChild waits for the child's picture, which shows that
        // the scene is there.
        _ = run.Scenes.Load("ZazoDuvaZado");
        ChooseChild();
    }

    private void EndHints(ApiService api)
    {
        foreach (var child in Wait(api.GetUser())!.Data!.Children)
        {
            // The next call names no child, so the one it is meant for has to be made current
            // first.
            Wait(api.SetCurrentChild(child.Id));
            Wait(api.SetHintsAsShowed());
        }
    }

    /// <summary>Taps a child when somebody is asked to.</summary>
    public void ChooseChild(int place = 0)
    {
        var child = _screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!.Children[place];
        var picture = $"child-{child.ID}";
        _screen.Until(() => _screen.CanClick(picture));
        _screen.Step(seconds: 0.5);
        _screen.Click(picture);
        // The picture's going is not enough: the new child must also be the current one and have
        // its main course with RabbitLesson set, or a test would start on a half-filled road.
        _screen.Until(() =>
            !_screen.Shows(picture) && Child == child && child.CurrentCourse is { IsMain: true, RabbitLesson: not null }
        );
        _screen.Step(seconds: 2);
    }

    private static async Task<string> PrepareSchool()
    {
        var folder = Directory.CreateTempSubdirectory("school").FullName;
        var sample = WriteSample();
        // Starting fills the database from the sample, and disposing the server right away closes
        // it before anyone copies the file.
        await using (await LocalBackend.Start(new() { DataFolder = folder, SampleFolder = sample })) { }
        return Path.Combine(folder, "school.db");
    }

    private static string WriteSample()
    {
        var whole = Path.Combine(Path.GetDirectoryName(Assets.Folder)!, "sample");
        var folder = Directory.CreateTempSubdirectory("sample").FullName;
        foreach (
            var entry in Directory.GetFileSystemEntries(whole).Where(entry => Path.GetFileName(entry) != "lessons")
        )
            File.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(entry)), entry);
        var lessons = Directory.CreateDirectory(Path.Combine(folder, "lessons")).FullName;
        foreach (var file in Directory.GetFiles(Path.Combine(whole, "lessons")))
        {
            // A name that begins with a digit is taken for the main course and gets the short two
            // weeks below. Any other is a programme, whose week and lesson headings stay while its
            // games are replaced.
            if (!char.IsDigit(Path.GetFileName(file)[0]))
            {
                File.WriteAllLines(Path.Combine(lessons, Path.GetFileName(file)), ProgrammeOf(file));
                continue;
            }
            // Week 1 has 5 lessons of 5 games and a test of 3, week 2 the same with a test of 2.
            // That is 35 and 34 lines with the headings.
            string[] lines =
            [
                "Неделя 1",
                .. Enumerable.Range(1, 5).SelectMany(number => Lesson($"Проба {number}", 5)),
                .. Lesson("Тест", 3),
                "Неделя 2",
                .. Enumerable.Range(6, 5).SelectMany(number => Lesson($"Проба {number}", 5)),
                .. Lesson("Тест", 2),
            ];
            File.WriteAllLines(Path.Combine(lessons, Path.GetFileName(file)), lines);
        }
        return folder;

        // the additional programmes keep their lessons and tests
        static IEnumerable<string> ProgrammeOf(string file) =>
            File.ReadLines(file)
                .Where(line => line.Length > 0 && line[0] is not (' ' or '#'))
                .SelectMany(line =>
                    line.StartsWith("Неделя", StringComparison.Ordinal) ? [line]
                    : line.StartsWith("Тест", StringComparison.Ordinal) ? Lesson(line.Split(" | ")[0], 3)
                    : Lesson(line.Split(" | ")[0], 5)
                );

        // Lesson("Тест", 2) gives the line "Тест | мяч | 0" and two indented lines "  проба".
        // ProgrammeOf leaves out the indented lines of the old file, so its games don't mix with
        // these.
        static string[] Lesson(string name, int games) => [$"{name} | мяч | 0", .. Enumerable.Repeat("  проба", games)];
    }

    private sealed class EmptyScene : Module;
}
