using System.Collections.Concurrent;
using Autofac;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Window;
using Zorvishek.School.WebApi;

[assembly: AssemblyFixture(typeof(Zorvishek.Window.Tests.FirstWindow))]

namespace Zorvishek.Window.Tests;

/// <summary>
/// Runs tests in one real window, stepped by hand. The widgets keep graphics objects in statics, so one window on a
/// thread of its own serves the whole test run; each test gets fresh services, scenes and clock.
/// </summary>
public static class ScreenTest
{
    private static readonly BlockingCollection<Action> s_tests = [];
    private static readonly ConcurrentQueue<string> s_log = [];
    private static readonly List<string> s_faults = [];
    private static ProgramWindow? s_window;

    static ScreenTest() =>
        new Thread(() =>
        {
            foreach (var test in s_tests.GetConsumingEnumerable())
                test();
        })
        {
            IsBackground = true,
            Name = "Window",
        }.Start();

    /// <summary>Opens one scene alone. <paramref name="services"/> are those of the run that the scene asks for.</summary>
    public static void Run(Module scene, Action<ScreenDriver> test, Action<ContainerBuilder>? services = null) =>
        Run(
            "scene",
            test,
            builder =>
            {
                builder.RegisterInstance(new SceneEntry("scene", () => scene));
                services?.Invoke(builder);
            }
        );

    /// <summary>Opens a scene by its name, among all services and scenes that <paramref name="services"/> registers.</summary>
    public static void Run(string scene, Action<ScreenDriver> test, Action<ContainerBuilder> services)
    {
        var name = TestContext.Current.TestMethod?.MethodName ?? "test";
        var done = new TaskCompletionSource();
        s_tests.Add(() =>
        {
            ScreenDriver? screen = null;
            Exception? failure = null;
            s_log.Clear();
            s_faults.Clear();
            try
            {
                s_window ??= OpenWindow();
                var run = s_window.Begin(
                    builder =>
                    {
                        builder.RegisterInstance(new Random(1));
                        services(builder);
                    },
                    new Clock()
                );
                s_window.Resize(new WindowOptions().Size); // a test before may have changed it
                screen = new ScreenDriver(s_window, run);
                var loading = run.Scenes.Load(scene);
                screen.Step();
                loading.GetAwaiter().GetResult(); // tells why the scene did not open
                test(screen);
            }
            catch (Exception e)
            {
                failure = e;
                Explain(screen, name);
            }

            try
            {
                s_window?.End();
            }
            catch (Exception e)
            {
                failure ??= e;
            }
            if (failure is null && s_faults.Count > 0)
            {
                failure = new InvalidOperationException($"The program logged an exception: {s_faults[0]}");
                Explain(null, name);
            }

            // only now: the test deletes its folder next, and the run may have written there to its end
            if (failure is null)
                done.SetResult();
            else
                done.SetException(failure);
        });
        done.Task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Says that the program had to log an exception with these words in it. Any other one fails the test.
    /// </summary>
    public static void ExpectFault(string words)
    {
        lock (s_faults)
        {
            if (s_faults.RemoveAll(text => text.Contains(words)) == 0)
                throw new InvalidOperationException($"The program logged no exception about '{words}'.");
        }
    }

    private static ProgramWindow OpenWindow()
    {
        ProgramLog.Output = Keep;
        VirtualScreen.StartIfNeeded();
        return new ProgramWindow(new WindowOptions());
    }

    private static void Keep(LogKind kind, string text)
    {
        // what becomes of a request is the network's and the server's doing
        if (kind == LogKind.Exception && !text.Contains(nameof(RequestException)))
        {
            lock (s_faults)
                s_faults.Add(text);
        }
        s_log.Enqueue($"{kind}: {text}");
        if (s_log.Count > 200)
            s_log.TryDequeue(out _);
    }

    /// <summary>Leaves a picture of the screen and what the program logged beside the test program.</summary>
    private static void Explain(ScreenDriver? screen, string test)
    {
        var place = Path.Combine(AppContext.BaseDirectory, "TestResults", test);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            File.WriteAllLines(place + ".log", s_log);
            screen?.Picture(place + ".png");
            Console.Error.WriteLine($"{test}: the screen and the log of the failure are in {place}.*");
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"{test}: no picture of the screen: {e.Message}");
        }
    }
}

/// <summary>
/// Opens the window before the first test, which may make widgets before it runs a screen. So each finds it open, in
/// whatever order they run.
/// </summary>
public sealed class FirstWindow
{
    public FirstWindow() => ScreenTest.Run(new EmptyScene(), _ => { });

    private sealed class EmptyScene : Module;
}
