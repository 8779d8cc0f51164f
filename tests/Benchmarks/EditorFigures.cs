/*
 * Measures whether the editor's lists keep up with scrolling, filtering and loading. Print first
 * takes a table in a scene of its own, then starts a local server, fills it with 3000 pictures and
 * opens the picture list of the admin panel against it. Both parts drive the widgets directly,
 * step the test window by single frames and time each step through Time and Scroll. The server's
 * data lie in the temporary folder, so the server has to be stopped before that is deleted.
 */
using System.Diagnostics;
using Autofac;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.Benchmarks;

/// <summary>Whether long lists follow the hand.</summary>
internal static class EditorFigures
{
    private const double Longest = 1000 / 30.0; // the editor makes 30 frames a second
    private const int Pictures = 3000;
    private const string Tag = "figures";

    public static void Print()
    {
        ProgramLog.Output = (_, _) => { };
        PrintTable();
        var folder = Directory.CreateTempSubdirectory("library").FullName;
        var school = new BackendOptions { DataFolder = Path.Combine(folder, "school") };
        // both on a worker: what the server awaits must not need this thread, which waits for it
        var server = Task.Run(() => LocalBackend.Start(school)).Result;
        try
        {
            PrintLibrary(folder, server);
        }
        finally
        {
            Task.Run(async () => await server.DisposeAsync()).Wait();
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void PrintTable()
    {
        var run = TestWindow.Open(services => services.RegisterScene<TableInstaller>("Table"), "Table");
        TestWindow.Window.Resize(new(1600, 900));
        var page = run.Scenes.All[0].Get<TryOutTable>();
        page.Open();
        TestWindow.Step(60);

        // Widgets are found by type, and Single throws unless the page holds exactly one.
        var rows = page.Content.GetChildren(recursive: true).OfType<RowList>().Single();
        Console.WriteLine($"{rows.Count} rows scrolled to the end: {Scroll(rows, frames: 600)}");

        var view = page.Content.GetChildren(recursive: true).OfType<TableView>().Single();
        string[] filters = ["ёж", "", "ПТИЦЫ 8", "1", "нет такого", ""];
        // The query is lazy: the filters are applied and timed only when Max runs through it
        // below, and it must be run through only once.
        var filtering = filters.Select(filter =>
            Time(() =>
            {
                view.MyTable!.SetFilter(1, filter);
                // The same table is set again after its filter has changed, and the step then
                // draws the outcome within the measured time.
                view.SetTable(view.MyTable);
                TestWindow.Step(1);
            })
        );
        Console.WriteLine($"a filter over them is answered in {filtering.Max():0.0} ms, drawing included");
    }

    private static void PrintLibrary(string folder, LocalBackend server)
    {
        var run = TestWindow.Open(
            services =>
            {
                services.RegisterModule(
                    new SchoolInstaller(new DataFolder(folder), DeviceProfile.Tablet) { InEditor = true }
                );
                // With Autofac the later registration is the one resolved, so these settings must
                // come after the module.
                var settings = ApiSettings.Load(Assets.At("settings"));
                settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);
                services.RegisterInstance(settings);
            },
            nameof(SceneNames.AdminPanel)
        );
        var device = new SignInDevice("figures", "Linux", "6", "PC", "0");
        Wait(
            run.Get<ApiService>().Login(ApiService.LoginAppType.Admin, "staff@example.test", "zorvishek-staff", device)
        );
        var file = File.ReadAllBytes(Assets.At("pictures", "mascot-head.png"));
        // The 3000 records go up in 15 calls of 200 each, every call finished before the next
        // begins.
        foreach (var some in Enumerable.Range(0, Pictures).Chunk(200))
        {
            var records = some.Select(_ => new TextureData { tags = [Tag], data = file });
            Wait(run.Get<ContentDataRepository>().CreateGameDataMany([.. records]));
        }

        var page = run.Scenes.All[0].Get<ImagesTableView>();
        var rows = page.Content.GetChildren(recursive: true).OfType<RowList>().Single();
        var opening = Time(() =>
        {
            page.Open();
            // The list counts as open when it knows all its rows and the rows it holds show their
            // pictures, not when the page merely appears.
            TestWindow.Until(() => rows.Count >= Pictures && IsFilled(rows));
        });
        Console.WriteLine($"{rows.Count} pictures: the first ones are seen after {opening:0} ms");

        Console.WriteLine($"scrolled to the end: {Scroll(rows, frames: 900)}");
        // Taken after one full scroll, so that what the first pass loads is not counted as growth.
        var before = Settled();
        for (var i = 0; i < 10; i++)
        {
            Scroll(rows, frames: 200);
            // Jumps back to the top in one go; the pictures there must be in place before the next
            // round starts.
            rows.Down = 0;
            TestWindow.Until(() => IsFilled(rows));
        }
        Console.WriteLine($"ten times to the end and back: memory {before / 1e6:0.0} -> {Settled() / 1e6:0.0} MB");

        // Waits for pictures still loading and lets 60 frames pass, so that work under way does
        // not blur the figure. It counts the managed heap only.
        long Settled()
        {
            TestWindow.Until(() => IsFilled(rows));
            TestWindow.Step(60);
            return GC.GetTotalMemory(forceFullCollection: true);
        }
    }

    /// <summary>
    /// Moves the list from top to end in equal steps, one drawn frame for each: with 600 frames the
    /// first is at 1/600 and the last at exactly 1. A frame is missed when it takes longer than
    /// 33.3 ms.
    /// </summary>
    private static string Scroll(RowList rows, int frames)
    {
        var times = new List<double>();
        for (var i = 1; i <= frames; i++)
        {
            times.Add(
                Time(() =>
                {
                    rows.Down = (float)i / frames;
                    TestWindow.Step(1);
                })
            );
        }
        return $"{times.Average():0.0} ms a frame, at most {times.Max():0.0}, {times.Count(time => time > Longest)} of {frames} missed";
    }

    /// <summary>
    /// Without the check for rows an empty list would pass as filled, because All is true when
    /// there is nothing to test. Each row must have a PictureBox under the id "Cell0", or the cast
    /// throws.
    /// </summary>
    private static bool IsFilled(RowList rows) =>
        rows.Rows.Count > 0
        && rows.Rows.Values.All(row => ((PictureBox)row.FindChildById("Cell0")).Picture is not null);

    /// <summary>
    /// Lets the window go on while the work runs. A failed or cancelled task counts as completed
    /// too, and its exception is not thrown here.
    /// </summary>
    private static void Wait(Task work) => TestWindow.Until(() => work.IsCompleted);

    private static double Time(Action action)
    {
        var time = Stopwatch.StartNew();
        action();
        return time.Elapsed.TotalMilliseconds;
    }

    private sealed class TableInstaller : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            Layout.AddWidgets(typeof(TableView));
            builder.RegisterType<TryOutTable>().SingleInstance();
        }
    }
}
