/*
 * Holds the single window in which the figures are taken, and makes its frames by hand. Window
 * creates it at first use, Open starts a run with its services and loads a scene, and Step, Until
 * and Measure then drive it on the calling thread.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Autofac;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Window;
using Zorvishek.Window.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>The one window of all figures: widgets keep graphics objects in statics.</summary>
internal static class TestWindow
{
    private static readonly TimeSpan s_longestWait = TimeSpan.FromMinutes(1);
    private static ProgramWindow? s_window;

    public static ProgramWindow Window
    {
        get
        {
            if (s_window is not null)
                return s_window;
            // The screen must be there before the window is made.
            VirtualScreen.StartIfNeeded();
            return s_window = new ProgramWindow(new WindowOptions());
        }
    }

    public static ProgramRun Open(Action<ContainerBuilder> services, string scene)
    {
        var run = Window.Begin(services, new Clock());
        run.Scenes.Load(scene);
        Step(30);
        return run;
    }

    public static void Step(int frames)
    {
        // The frames are told that 1/60 s has passed, however long they really take.
        for (var i = 0; i < frames; i++)
            Window.Step(TimeSpan.FromSeconds(1 / 60.0));
    }

    /// <summary>Makes frames until the condition holds.</summary>
    public static void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        // The limit is in real time, not in frames.
        var time = Stopwatch.StartNew();
        while (!condition())
        {
            if (time.Elapsed > s_longestWait)
                throw new TimeoutException($"Waited {s_longestWait.TotalSeconds} s in vain: {what}");
            Step(1);
        }
    }

    public static (double FramesASecond, long BytesAFrame) Measure(int frames, Action? eachFrame = null)
    {
        Step(60); // compiled and grown to size
        // Counts this thread alone, so what other threads allocate is left out. The division is in
        // whole bytes: 1000 bytes over 300 frames give 3.
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var time = Stopwatch.StartNew();
        for (var i = 0; i < frames; i++)
        {
            // Not run in the 60 frames before the measuring.
            eachFrame?.Invoke();
            Step(1);
        }
        var seconds = time.Elapsed.TotalSeconds;
        return (frames / seconds, (GC.GetAllocatedBytesForCurrentThread() - bytes) / frames);
    }
}
