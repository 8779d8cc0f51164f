/*
 * Plays a user at the running program and prints lines that begin with Mark. Play goes through the
 * stages in order, from the film to the sign-in form, the desk and the lessons, and the
 * environment variable says where it stops. All input goes through the window's own ways: a mouse
 * state that the toolkit reads, and typed letters. The waiting helpers check their condition
 * before each wait and give up after 60 s of real time, which ends the visit with a BrokenOff
 * line.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework;
using Myra;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Window;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WorkDesk;
using Zorvishek.Window.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>
/// A parent and a child at the running program, in real time: from the film to the desk, and through lessons. Tells what
/// that takes.
/// </summary>
internal sealed class Visitor
{
    /// <summary>How far to go, in the environment: "rest" where the program opens, "form", "desk", or a number of
    /// lessons.</summary>
    public const string Way = "ZORVISHEK_VISIT";

    /// <summary>What the lines begin with that are figures.</summary>
    public const string Mark = "figure: ";

    /// <summary>What the line begins with that tells why the visit ends too early.</summary>
    public const string BrokenOff = Mark + "broken off: ";

    private const int RestSeconds = 10;
    /// <summary>
    /// Serves twice: Until looks again after this many seconds, and Pass moves the clock on by as
    /// much in each frame.
    /// </summary>
    private const double Blink = 0.1;
    private const double LongestWait = 60;

    private readonly ProgramWindow _window;
    private readonly ProgramRun _run;
    private readonly ScreenDriver _screen;
    /// <summary>
    /// The state that the toolkit gets whenever it asks for the mouse. Click changes it in place,
    /// and the getter reads the field anew each time, so changes show at the next reading.
    /// </summary>
    private MouseInfo _mouse;

    public Visitor(ProgramWindow window, ProgramRun run)
    {
        (_window, _run) = (window, run);
        _screen = new ScreenDriver(window, run);
        // The getter is static, so from here on the real mouse no longer counts for the whole
        // process.
        MyraEnvironment.MouseInfoGetter = () => _mouse;
    }

    /// <summary>
    /// Nobody awaits this, so it must catch everything itself. The bare Mark line in the finally
    /// block comes last on every way out, early returns and failures included, and so marks the end
    /// of the visit.
    /// </summary>
    public async void Play()
    {
        try
        {
            var way = Environment.GetEnvironmentVariable(Way);
            if (way == "rest")
            {
                await TellWhatRestTakes("a still page");
                return;
            }

            await SkipTheFilm();
            // The time is taken once the frame is finished, not as soon as the button can be
            // clicked.
            await _run.Frames.EndOfFrame(CancellationToken.None);
            // Counts from the start of the process, so the start of the runtime is part of it.
            var sinceStart = DateTime.Now - Process.GetCurrentProcess().StartTime;
            Tell($"{sinceStart.TotalSeconds:0.00} s to the sign-in form");
            if (way == "form")
                return;

            await SignIn();
            await OpenTheRoad();
            await TellWhatRestTakes("the desk");
            // Any value that is not a number, or none at all, ends the visit at the desk. With 0
            // the next lesson is opened and left again without being played.
            if (!int.TryParse(way, out var lessons))
                return;

            await OpenTheNextLesson();
            for (var i = 1; i <= lessons; i++)
            {
                var time = Stopwatch.StartNew();
                await PlayLesson();
                Tell($"lesson {i} of {lessons} played in {time.Elapsed.TotalSeconds:0} s");
            }
            await LeaveTheLesson();
            await TellWhatRestTakes($"the desk after {lessons} lessons");
        }
        catch (Exception e)
        {
            Console.WriteLine(BrokenOff + e.Message);
        }
        finally
        {
            Tell("");
        }
    }

    private async Task SkipTheFilm()
    {
        await Until(() => _run.Scenes.ActiveName.Length > 0);
        await ClickUntil(() => _screen.CanClick("AccountExistsButton"), ["_skipButton", "Splash"], everySeconds: 0);
    }

    private async Task SignIn()
    {
        await Click("AccountExistsButton");
        await Type("_emailIF", "parent@example.test");
        await Type("_passwordIF", "zorvishek");
        await Click("LoginButton");
    }

    /// <summary>Past the pages for newcomers, to the first child's road.</summary>
    private async Task OpenTheRoad()
    {
        // Either sign will do: the week can be clicked, or the current course already has its
        // RabbitLesson. The buttons are pressed only while neither holds.
        await ClickUntil(
            () => _screen.CanClick("weekID") || _run.Get<ICurrentCoreGetter<ICourse>>().Value?.RabbitLesson is not null,
            ["NextButton", "myButton"],
            everySeconds: 0.3
        );
        await Wait(2);
    }

    private async Task OpenTheNextLesson()
    {
        var pager = _run.Scenes.All[0].Get<SwipeScreens>();
        // With no stop in the Next state, First throws and the visit ends as broken off.
        var stop = pager.Strip.PageOf(pager.CurrentWeekNum).Stops.First(stop => stop.State == StopState.Next);
        await Click(stop.Stage!.ToScreen(stop.WorldPlace).ToPoint());
        await Until(() => _run.Get<ICurrentCoreGetter<ILesson>>().Value is not null);
    }

    /// <summary>Its games one after the other. Behind the last one waits the next lesson.</summary>
    private async Task PlayLesson()
    {
        // Keeps the lesson that is played, since the property below reads the current one anew
        // each time; the wait at the end compares the two.
        var lesson = Lesson;
        await OpenFirstGame(lesson);
        for (var i = 0; i < lesson.MiniGames.Count; i++)
        {
            // Being the current game is not enough, it must also be playing before it can be
            // ended.
            await Pass(() => lesson.IndexOfGame(lesson.CurrentMiniGameID) == i && lesson.CurrentMiniGame!.IsPlaying());
            await Wait(2); // the curtain opens, the pictures appear
            ((MiniGame)lesson.CurrentMiniGame!).GameOver(win: true);
            // The game is won by a direct call instead of being played, so the time measured is
            // that of everything around it.
            await Pass(() => _screen.CanClick("_nextButton"));
            await Click("_nextButton");
        }
        await Pass(() => Lesson != lesson);
    }

    /// <summary>
    /// The skip button stands first, so it is taken when both can be clicked.
    /// </summary>
    private Task OpenFirstGame(ILesson lesson) =>
        ClickUntil(
            () => lesson.MiniGames[0].IsPlaying(),
            ["Skip_Button", $"game-{lesson.MiniGames[0].ID}"],
            everySeconds: 0.5
        );

    private async Task LeaveTheLesson()
    {
        await Wait(2);
        string[] waysOut = ["Skip_Button", "BackButton"];
        // Ends when neither way out can be clicked any more, which may take several clicks.
        await ClickUntil(() => !waysOut.Any(_screen.CanClick), waysOut, everySeconds: 1);
    }

    private ILesson Lesson => _run.Get<ICurrentCoreGetter<ILesson>>().Value!;

    private async Task TellWhatRestTakes(string place)
    {
        // Lets the work left over from the page before die down, so that it does not count as
        // rest.
        await Wait(5);
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        await Wait(RestSeconds);
        process.Refresh();
        // Processor time over elapsed time: 0.5 s of work in 10 s is 0.05, printed as 5.0 % of a
        // core. Several busy threads can bring it above 100.
        var share = (process.TotalProcessorTime - before).TotalSeconds / RestSeconds;
        // The parts are worked out from left to right, so the forced collection comes last and
        // does not lower the two figures before it. OwnMemory takes the second word of each
        // Private_ line: "Private_Dirty: 12000 kB" adds 12.
        Tell(
            $"{place}: {OwnMemory():0} MB of its own, {process.WorkingSet64 / 1e6:0} with shared libraries, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) / 1e6:0} in living objects; {share * 100:0.0} % of a core"
        );
    }

    /// <summary>What the machine would have back if the program ended.</summary>
    private static double OwnMemory() =>
        File.ReadLines("/proc/self/smaps_rollup")
            .Where(line => line.StartsWith("Private_", StringComparison.Ordinal))
            .Sum(line => double.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]) / 1000);

    private async Task Click(string id)
    {
        await Until(() => _screen.CanClick(id), what: id);
        // The place is asked for only after the wait, when the button is there.
        await Click(_screen.PlaceOf(id));
    }

    private async Task Click(Point place)
    {
        // Moving, pressing and releasing each get a frame of their own. Pressed and released
        // between two readings of the mouse, the button would never be seen as down.
        _mouse.Position = place;
        await NextFrame();
        _mouse.IsLeftButtonDown = true;
        await NextFrame();
        _mouse.IsLeftButtonDown = false;
        await NextFrame();
    }

    private async Task Type(string field, string text)
    {
        // The click comes first so that the field has the focus when the letters arrive.
        await Click(field);
        foreach (var letter in text)
            _window.Type(letter);
        await NextFrame();
    }

    /// <summary>Goes on by the first of these buttons that is there, as often as it takes.</summary>
    private async Task ClickUntil(
        Func<bool> condition,
        string[] buttons,
        double everySeconds,
        [CallerArgumentExpression(nameof(condition))] string what = ""
    )
    {
        var time = Stopwatch.StartNew();
        while (!condition())
        {
            ThrowIfTooLong(time, $"{what}, by {string.Join(" or ", buttons)}");
            // The order of the array is the order of preference. If none can be clicked, the loop
            // just waits and looks again.
            if (buttons.FirstOrDefault(_screen.CanClick) is { } button)
                await Click(_screen.PlaceOf(button));
            await NextFrame();
            await Wait(everySeconds);
        }
    }

    private async Task Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var time = Stopwatch.StartNew();
        while (!condition())
        {
            ThrowIfTooLong(time, what);
            await Wait(Blink);
        }
    }

    /// <summary>Like <see cref="Until"/>, but the clock hurries: a child listens longer than this program wants to.</summary>
    private async Task Pass(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var time = Stopwatch.StartNew();
        while (!condition())
        {
            ThrowIfTooLong(time, what);
            await NextFrame();
            // At 60 frames a second this adds 6 s of the program's clock to each real second. The
            // limit is kept by a Stopwatch, which the hurry does not touch.
            _run.Clock.Advance(TimeSpan.FromSeconds(Blink));
        }
    }

    private static void ThrowIfTooLong(Stopwatch time, string what)
    {
        if (time.Elapsed.TotalSeconds > LongestWait)
            throw new TimeoutException($"Waited {LongestWait} s in vain: {what}");
    }

    /// <summary>
    /// Waits by the run's clock, so moving that clock on shortens such a wait.
    /// </summary>
    private Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), _run.Clock);

    private Task NextFrame() => _run.Frames.NextFrame(CancellationToken.None);

    private static void Tell(string figure) => Console.WriteLine(Mark + figure);
}
