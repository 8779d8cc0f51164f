/*
 * Measures how long a child's road takes to appear after the child is chosen, and how smoothly it
 * then moves. Print starts a local server, opens the program against it, signs in with a sample
 * account and loads the road's scene. Each child is chosen in turn and timed, then the panels over
 * the road are left, and Rest and Slide measure what remains. All of it shares one window and one
 * signed-in user, so the steps depend on their order.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Autofac;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Window;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Benchmarks;

/// <summary>How soon a chosen child can use its road, and how evenly the road slides.</summary>
internal static class RoadFigures
{
    private const int Swipes = 20;

    public static void Print()
    {
        ProgramLog.Output = (_, _) => { };
        var folder = Directory.CreateTempSubdirectory("road").FullName;
        var school = new BackendOptions { DataFolder = Path.Combine(folder, "school") };
        // both on a worker: what the server awaits must not need this thread, which waits for it
        var server = Task.Run(() => LocalBackend.Start(school)).Result;
        try
        {
            var run = TestWindow.Open(
                services =>
                {
                    services.RegisterModule(new SchoolInstaller(new DataFolder(folder), DeviceProfile.Tablet));
                    var settings = ApiSettings.Load(Assets.At("settings"));
                    settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);
                    // Registered after the module, because Autofac resolves the latest
                    // registration; the program thus talks to the local server.
                    services.RegisterInstance(settings);
                },
                "TryOut"
            );
            SignIn(run);
            run.Scenes.Load(SceneNames.ZazoDuvaZado.GetDescription());
            // Lets the scene settle, so that its loading is not counted in the first child's time.
            TestWindow.Step(120);

            var user = run.Get<ICurrentCoreGetter<IUser>>().Value!;
            foreach (var child in user.Children)
                Console.WriteLine($"{child.Name}: from the choice to the road {Choose(run, user, child):0} ms");
            user.CurrentChild!.ShowHints = false; // the road alone is measured
            run.Scenes.All[0].Get<ChangeUserPopup>().LeavePanel();
            run.Scenes.All[0].Get<TutorialsScreen>().LeavePanel();
            Rest();
            Slide(run.Scenes.All[0].Get<SwipeScreens>());
        }
        finally
        {
            // The server goes first, since its data lie in the folder that is deleted next.
            Task.Run(async () => await server.DisposeAsync()).Wait();
            Directory.Delete(folder, recursive: true);
        }
    }

    private static double Choose(ProgramRun run, IUser user, IChild child)
    {
        var roadIsSet = false;
        // Subscribed before the choice is made, so that a road set at once is not missed.
        run.Scenes.All[0].Get<LessonsRoadView>().OnRoadSet += () => roadIsSet = true;
        var time = Stopwatch.StartNew();
        // The task is not awaited: the time ends when the road is set, not when the choice as a
        // whole is done.
        _ = user.SetCurrentChild(child.ID);
        TestWindow.Until(() => roadIsSet);
        return time.Elapsed.TotalMilliseconds;
    }

    /// <summary>The next step bobs and glows, so every frame is drawn.</summary>
    private static void Rest()
    {
        TestWindow.Step(60);
        // Read after 60 frames of settling, so that the panels just left do not count.
        var processor = ProcessorTime();
        TestWindow.Step(300);
        Console.WriteLine($"At rest: {(ProcessorTime() - processor) / 300:0.0} ms of processor time a frame");
    }

    private static double ProcessorTime()
    {
        // A new Process object gives fresh values. The time covers all threads, not just the one
        // that draws.
        using var process = Process.GetCurrentProcess();
        return process.TotalProcessorTime.TotalMilliseconds;
    }

    private static void Slide(SwipeScreens pager)
    {
        List<double> frames = [];
        var processor = ProcessorTime();
        for (var i = 0; i < Swipes; i++)
        {
            // Goes four swipes one way and four back: swipes 0 to 3 give 1, 4 to 7 give -1, 8 to
            // 11 give 1 again.
            pager.Swipe(i / 4 % 2 == 0 ? 1 : -1);
            for (var frame = 0; frame < 32; frame++)
            {
                var time = Stopwatch.StartNew();
                TestWindow.Step(1);
                if (i >= 4) // each land has been seen once
                    frames.Add(time.Elapsed.TotalMilliseconds);
            }
        }
        // The processor time covers all 640 frames, the first four swipes included, while the list
        // holds only the 512 frames after them.
        processor = (ProcessorTime() - processor) / (Swipes * 32);
        // The median and the percentile are read by index, 256 and 506 of the 512 sorted times.
        frames.Sort();
        var load = File.ReadAllText("/proc/loadavg").Split(' ')[0];
        Console.WriteLine(
            $"Sliding: {1000 / frames.Average():0} frames a second; a frame takes {frames[frames.Count / 2]:0.0} ms, "
                + $"99 of 100 at most {frames[frames.Count * 99 / 100]:0.0} ms; {processor:0.0} ms of processor time (load {load})"
        );
    }

    private static void SignIn(ProgramRun run)
    {
        // The sample folder lies beside the assets folder, and the first account in its file is
        // used.
        var sample = Path.Combine(Path.GetDirectoryName(Assets.Folder)!, "sample", "accounts.json");
        var parent = JsonNode.Parse(File.ReadAllText(sample))![0]!;
        var session = run.Get<IApiLoginService>();
        Wait(session.LogIn(parent["email"]!.GetValue<string>(), parent["password"]!.GetValue<string>()));
        // The profile is asked for only after the login has finished.
        Wait(session.GetProfile());
    }

    /// <summary>
    /// Frames go on while the work runs. The wait also ends when the task fails, without throwing
    /// its exception.
    /// </summary>
    private static void Wait(Task work) => TestWindow.Until(() => work.IsCompleted);
}
