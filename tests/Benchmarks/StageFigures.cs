/*
 * Fills a stage with 1000 pictures and prints how many frames a second it makes and what it
 * allocates, first while all of them move and then while they rest. Print switches the Moves flag
 * of the one Crowd between two runs of TestWindow.Measure. The Crowd makes its nodes and speeds
 * once, in two arrays with a common index, and OnFrame only changes them in place. The resting run
 * shows the pictures where the moving run left them.
 */
using Autofac;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;

namespace Zorvishek.Benchmarks;

/// <summary>How fast a full stage moves, and that a resting one costs nothing.</summary>
internal static class StageFigures
{
    public static void Print()
    {
        var run = TestWindow.Open(services => services.RegisterScene<Installer>("Stage"), "Stage");
        var crowd = run.Scenes.All[^1].Get<Crowd>();
        foreach (var moves in (bool[])[true, false])
        {
            crowd.Moves = moves;
            var (frames, bytes) = TestWindow.Measure(300);
            var what = moves ? "moving" : "resting";
            // drawing in software takes all cores: on a busy machine the figure says little
            var load = File.ReadAllText("/proc/loadavg").Split(' ')[0];
            Console.WriteLine(
                $"1000 {what} pictures: {frames:0} frames a second, {bytes} bytes allocated a frame (load {load})"
            );
        }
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
            // The fixed seed gives the same sequence on each start, so runs can be compared.
            var random = new Random(1);
            // The nodes share 20 pictures. The colours stay within a byte: red goes from 0 to 228,
            // green from 200 down to 29.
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
                // The upper bound is exclusive, so speeds run from -5 to 5. A node that draws 0
                // twice only turns.
                _speeds[i] = new(random.Next(-5, 6), random.Next(-5, 6));
            }
        }

        public Widget Content => _stage;

        public bool Moves { get; set; }

        public void OnFrame()
        {
            // At rest no node is touched, not even with an equal value, so the figure is that of
            // an unchanged stage.
            if (!Moves)
                return;
            for (var i = 0; i < _nodes.Length; i++)
            {
                // The step over the edge is kept and only the speed turns round. From 898 at speed
                // 5 the node goes to 903, then back to 898; it is inside again after one step, so
                // the sign can't flip back and forth outside.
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
                // A disc around 64, 64: the pixel 1, 64 is 63 away and gets the colour, 0, 64 is
                // 64 away and stays as it was made.
                if (new Vector2(x - side / 2, y - side / 2).Length() < side / 2)
                    pixels[x, y] = colour;
            }
            return pixels;
        }
    }
}
