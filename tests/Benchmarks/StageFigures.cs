using System.Diagnostics;
using Autofac;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Window.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>How fast a full stage moves, and that a resting one costs nothing.</summary>
internal static class StageFigures
{
    private const int Frames = 300;

    public static void Print()
    {
        VirtualScreen.StartIfNeeded();
        using var window = new ProgramWindow(new WindowOptions());
        var run = window.Begin(services => services.RegisterScene<Installer>("Stage"), new Clock());
        run.Scenes.Load("Stage");
        Step(window, 30);
        var crowd = run.Scenes.All[^1].Get<Crowd>();

        crowd.Moves = true;
        var (seconds, bytes) = Measure(window);
        Console.WriteLine(
            $"1000 moving pictures: {Frames / seconds:0} frames a second, {bytes} bytes allocated a frame"
        );

        crowd.Moves = false;
        (seconds, bytes) = Measure(window);
        Console.WriteLine(
            $"1000 resting pictures: {Frames / seconds:0} frames a second, {bytes} bytes allocated a frame"
        );
    }

    private static (double Seconds, long BytesAFrame) Measure(ProgramWindow window)
    {
        Step(window, 60); // compiled and grown to size
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var time = Stopwatch.StartNew();
        Step(window, Frames);
        return (time.Elapsed.TotalSeconds, (GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames);
    }

    private static void Step(ProgramWindow window, int frames)
    {
        for (var i = 0; i < frames; i++)
            window.Step(TimeSpan.FromSeconds(1 / 60.0));
    }

    private sealed class Installer : Autofac.Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterType<Crowd>().SingleInstance();
        }
    }

    private sealed class Crowd : IHasContent, IFrameStep
    {
        private readonly Node[] _nodes;
        private readonly Vector2[] _speeds;
        private readonly Stage _stage;

        public Crowd(Stage stage)
        {
            _stage = stage;
            var random = new Random(1);
            Picture[] pictures =
            [
                .. Enumerable.Range(0, 20).Select(i => new Picture(Ball(new Color(i * 12, 200 - i * 9, 150)))),
            ];
            _nodes = new Node[1000];
            _speeds = new Vector2[1000];
            for (var i = 0; i < _nodes.Length; i++)
            {
                _nodes[i] = stage.Root.Add(
                    new PictureNode(pictures[random.Next(pictures.Length)])
                    {
                        Place = new(random.Next(-900, 900), random.Next(-500, 500)),
                        Scale = new(0.5f),
                        Rotation = random.Next(360),
                    }
                );
                _speeds[i] = new(random.Next(-5, 6), random.Next(-5, 6));
            }
        }

        public Widget Content => _stage;

        public bool Moves { get; set; }

        public void OnFrame()
        {
            if (!Moves)
                return;
            for (var i = 0; i < _nodes.Length; i++)
            {
                var place = _nodes[i].Place + _speeds[i];
                if (MathF.Abs(place.X) > 900)
                    _speeds[i].X *= -1;
                if (MathF.Abs(place.Y) > 500)
                    _speeds[i].Y *= -1;
                _nodes[i].Place = place;
                _nodes[i].Rotation += 2;
            }
        }

        private static Pixels Ball(Color colour)
        {
            const int side = 128;
            var pixels = new Pixels(side, side);
            for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
            {
                if (new Vector2(x - side / 2, y - side / 2).Length() < side / 2)
                    pixels[x, y] = colour;
            }
            return pixels;
        }
    }
}
