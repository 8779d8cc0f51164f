/*
 * Times a coloring game in a test window and prints the figures. Print opens the program over a
 * temporary folder, enters one board built in memory, paints strokes of three widths on its
 * canvas, has the result judged, and then enters and leaves the same game again and again. The
 * order matters: Judge gets the colours that Paint left on the canvas, and the game must be left
 * before it can be entered anew. The figures for painting and judging also show the machine's
 * load, since other work on it distorts them.
 */
using System.Diagnostics;
using Autofac;
using Microsoft.Xna.Framework;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Window;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;

namespace Zorvishek.Benchmarks;

/// <summary>How quickly one can paint on a canvas of 1024 x 1024, how soon that is judged, and what a left game leaves.</summary>
internal static class DrawingFigures
{
    private const int Side = 1024;
    private const int Visits = 50;

    public static void Print()
    {
        // Output is static, so the log stays silent for groups that run later in this process too.
        ProgramLog.Output = (_, _) => { };
        var folder = Directory.CreateTempSubdirectory("drawing").FullName;
        try
        {
            var run = TestWindow.Open(
                services => services.RegisterModule(new SchoolInstaller(new DataFolder(folder), DeviceProfile.Tablet)),
                "TryOut"
            );
            var game = Game();
            Enter(run, game);
            // The canvas is looked up in the last scene of the list, so the game has to be entered
            // first.
            var scene = run.Scenes.All[^1];
            foreach (var width in (int[])[160, 44, 8])
                Paint(scene.Get<CanvasTexture>(), width);
            Judge(game, scene.Get<CanvasTexture>().GetColors());
            Leave(run, game);
            EnterAndLeave(run, game);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Each frame the finger crosses the whole canvas.</summary>
    private static void Paint(CanvasTexture canvas, int brushWidth)
    {
        var brush = new Picture(
            new Pixels(brushWidth, brushWidth, [.. Enumerable.Repeat(Color.Black, brushWidth * brushWidth)])
        );
        var place = new Vector2(0.02f, 0.1f);
        List<double> frames = [];
        // These frames let earlier work settle before the processor time is read.
        TestWindow.Step(20);
        var processor = ProcessorTime();
        for (var frame = 0; frame < 200; frame++)
        {
            var time = Stopwatch.StartNew();
            // Places are fractions of the canvas. X flips between 0.02 and 0.98, and y goes down
            // by 1/80 a frame, starting again at 0 after 80 frames: frame 0 ends at (0.98, 0),
            // frame 1 at (0.02, 0.0125).
            var next = new Vector2(1 - place.X, frame % 80 / 80f);
            canvas.DrawSmooth(place, next, brush, brushSize: 1, Color.CornflowerBlue, stepSize: 0.2f);
            place = next;
            TestWindow.Step(1);
            // A frame's time holds both the stroke and the step that shows it.
            frames.Add(time.Elapsed.TotalMilliseconds);
        }
        processor = (ProcessorTime() - processor) / frames.Count;
        // The percentile is read by index, so the list must be sorted: of 200 frames it is index
        // 198, the second slowest.
        frames.Sort();
        Console.WriteLine(
            $"Strokes across the canvas, {brushWidth / 2} pixels wide: {1000 / frames.Average():0} frames a second, "
                + $"99 of 100 take at most {frames[frames.Count * 99 / 100]:0.0} ms; {processor:0.0} ms of processor time each (load {Load})"
        );
    }

    private static void Judge(Coloring game, Pixels drawing)
    {
        // The first measuring is timed together with the judge's construction; the later ones
        // reuse that judge and so show the cost of judging alone.
        var time = Stopwatch.StartNew();
        var judge = new DrawingJudge(
            [new(game.CorrectImage!.Texture!.Pixels, new Rectangle(0, 0, Side, Side), Reach: 0)],
            ColoringConfig.OutlineColor,
            ColoringConfig.BackgroundColor,
            anyColor: false,
            rim: 0.05f
        );
        var fields = Measure().Zones[0].Fields.Count;
        var found = time.Elapsed.TotalMilliseconds;
        // The shortest of 20 runs is the one least disturbed by other work.
        var best = double.MaxValue;
        for (var i = 0; i < 20; i++)
        {
            time.Restart();
            Measure();
            best = Math.Min(best, time.Elapsed.TotalMilliseconds);
        }
        Console.WriteLine(
            $"A worker finds {fields} fields in {found:0} ms, once, and judges a drawing in {best:0.0} ms (load {Load})"
        );

        // begun on a worker: it would end on this thread, which waits for it
        DrawingResults Measure() => Task.Run(() => judge.Measure(drawing)).GetAwaiter().GetResult();
    }

    private static void EnterAndLeave(ProgramRun run, Coloring game)
    {
        // The bound is inclusive, which makes 51 rounds, so that lines appear after visits 1, 11,
        // 21 and so on up to 51.
        for (var i = 0; i <= Visits; i++)
        {
            Enter(run, game);
            game.CheckGameOver();
            Leave(run, game);
            if (i % 10 == 0)
                Console.WriteLine($"After {i + 1} visits: {Threads()} threads, {Memory():0} MB");
        }
    }

    private static void Enter(ProgramRun run, Coloring game)
    {
        // The opening is not awaited. Its end is seen by the game's own state, while the test
        // window goes on.
        _ = run.Get<GameOpening>().OpenAlone(() => Task.FromResult<MiniGame?>(game));
        TestWindow.Until(game.IsPlaying);
        TestWindow.Step(60);
    }

    private static void Leave(ProgramRun run, Coloring game)
    {
        game.Exit();
        TestWindow.Until(() => !game.IsLeaving);
        // Only once the leaving is over is the standalone game cleared, ready for the next Enter.
        run.Get<IStandaloneGame>().SetStandAloneGame(null);
    }

    private static double ProcessorTime()
    {
        // Taken from a new Process object at each call, because such an object keeps the values it
        // has once read. The time is summed over all threads, so a frame may cost more of it than
        // it lasts.
        using var process = Process.GetCurrentProcess();
        return process.TotalProcessorTime.TotalMilliseconds;
    }

    private static int Threads()
    {
        using var process = Process.GetCurrentProcess();
        return process.Threads.Count;
    }

    /// <summary>Without a graphics card its textures lie here too.</summary>
    private static double Memory()
    {
        // The first collection finds objects with finalizers, and the second frees them once those
        // have run.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        // A line such as "Private_Dirty: 2048 kB" splits into three parts, of which the middle one
        // gives 2.048 MB. The file exists on Linux only.
        return File.ReadLines("/proc/self/smaps_rollup")
            .Where(line => line.StartsWith("Private_", StringComparison.Ordinal))
            .Sum(line => double.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]) / 1000);
    }

    /// <summary>
    /// The first number in the file is the load averaged over the last minute.
    /// </summary>
    private static string Load => File.ReadAllText("/proc/loadavg").Split(' ')[0];

    /// <summary>A board of 64 fields.</summary>
    private static Coloring Game()
    {
        var (correct, outlines) = (new Pixels(Side, Side), new Pixels(Side, Side));
        for (var y = 0; y < Side; y++)
        for (var x = 0; x < Side; x++)
        {
            var isLine = x % 128 < 4 || y % 128 < 4;
            correct[x, y] = isLine ? ColoringConfig.OutlineColor : Color.CornflowerBlue;
            outlines[x, y] = isLine ? ColoringConfig.OutlineColor : default;
        }
        var game = new ColoringConfig().GetMiniGame(new Coloring(-8));
        game.CorrectImage = new() { Texture = new Picture(correct) };
        game.MaskImage = new() { Texture = new Picture(outlines) };
        return game;
    }
}
