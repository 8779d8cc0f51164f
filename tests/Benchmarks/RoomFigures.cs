/*
 * Measures a furnished room of 36 x 36 cells in the shared window and prints the figures to the
 * console. Print opens the scene, fetches its Room and gives it one Movement after the other;
 * OnFrame runs the current one, while TestWindow.Measure makes the frames and counts them. The
 * Room builds itself in its constructor from models that are loaded once for each name. The order
 * of the movements counts, because each leaves its state to the next: the pets stopped by the
 * second stay still for the third and fourth.
 */
using System.Diagnostics;
using Autofac;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.Benchmarks;

/// <summary>The largest room, full of things: how fast its pets move, what moving a thing costs, and that it can rest.</summary>
internal static class RoomFigures
{
    public static void Print()
    {
        var run = TestWindow.Open(services => services.RegisterScene<Installer>("Room"), "Room");
        var room = run.Scenes.All[^1].Get<Room>();
        Console.WriteLine($"A room of 36 x 36 cells with {room.ThingCount} things, drawn in {room.Strokes} strokes:");
        foreach (var (what, movement) in room.Movements)
        {
            room.Movement = movement;
            var processor = Process.GetCurrentProcess();
            var before = processor.TotalProcessorTime;
            const int count = 200;
            var (frames, bytes) = TestWindow.Measure(count);
            // Drops the figures the Process object may have kept, so that the second reading of
            // the processor time is a new one.
            processor.Refresh();
            var work = (processor.TotalProcessorTime - before).TotalMilliseconds / count;
            // drawing in software takes all cores: on a busy machine the first figure says little
            var load = File.ReadAllText("/proc/loadavg").Split(' ')[0];
            // The load is the first field of /proc/loadavg, the average over the last minute,
            // which ties these figures to Linux.
            Console.WriteLine(
                $"  {what}: {frames:0} frames a second, {work:0.0} ms of work on all cores, {bytes} bytes allocated a frame (load {load})"
            );
        }
        Console.WriteLine($"  moving a thing itself takes {room.MoveTime:0.00} ms");
    }

    private sealed class Installer : Autofac.Module
    {
        /// <summary>
        /// One instance of each, so that Print sets Movement on the very Room that the scene holds.
        /// </summary>
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterType<WorldView>().SingleInstance();
            builder.RegisterType<StaticRenderManager>().SingleInstance();
            builder.RegisterType<RoomShadow>().SingleInstance();
            builder.RegisterType<Room>().SingleInstance();
        }
    }

    private sealed class Room : IHasContent, IFrameStep
    {
        private const int Side = 36;
        private const int Part = 12;

        /// <summary>A furnished corner of 12 x 12 cells: name, cell and facing.</summary>
        private static readonly (string Name, int X, int Y, int Z, int Facing)[] s_part =
        [
            ("bed_4", 1, 1, 0, 0),
            ("friend_1", 1, 2, 2, 0),
            ("storage_2", 9, 1, 0, 0),
            ("table_1", 0, 1, 7, 1),
            ("lamp_table_1", 0, 2, 5, 0),
            ("friend_4", 1, 2, 7, 0),
            ("chair_3", 2, 1, 6, 3),
            ("carpet_2", 5, 1, 5, 0),
            ("ball_1", 9, 1, 7, 0),
            ("flower_palm_1", 11, 1, 2, 0),
            ("stool_2", 11, 1, 5, 0),
            ("rocking_1", 4, 1, 10, 0),
            ("sofa_1", 5, 1, 1, 0),
        ];

        private readonly RecordCodec _codec = new(new RecordClasses(typeof(RoomObjectPrototype).Assembly));
        private readonly Dictionary<string, PortableModel> _models = [];
        private readonly WorldView _view;
        private readonly StaticRenderManager _manager;
        private readonly List<ClipPlayer> _pets = [];
        private readonly Stopwatch _moving = new();
        private readonly (Node Root, RoomObjectRenderer Renderer) _chair;
        /// <summary>
        /// Picks the chair's next place and is also the divisor in MoveTime, so it must grow by one
        /// for each timed update.
        /// </summary>
        private int _moves;

        public Room(WorldView view, StaticRenderManager manager, RoomShadow shadow)
        {
            (_view, _manager) = (view, manager);
            (view.Camera.Place, view.Camera.Yaw, view.Camera.Pitch) = (new(16, 1, 16), 225, 35);
            (view.Camera.Near, view.Camera.Far, view.Camera.Size) = (-100, 100, 10); // as far away as it goes
            shadow.SetRegion(0, 0, Side, Side, 1);
            shadow.RenderShadowTexture();
            for (var x = 0; x < Side; x += 2)
            for (var z = 0; z < Side; z += 2)
                Put("floor", x, 0, z);
            // Nine wall pieces on each of two sides, one cell outside the floor. A quarter turn
            // carries the x direction to -z, so a turned piece starts at the far end, i + 3, of
            // its four cells.
            for (var i = 0; i < Side; i += 4)
            {
                Put("wall_09", i, 0, -1);
                Put("wall_09", -1, 0, i + 3, 1);
            }
            // Nine corners tile the room, i % 3 giving the column and i / 3 the row. For i = 5 the
            // offset is 24 in x and 12 in z, so chair_3 at 2, 1, 6 lands at 26, 1, 18.
            for (var i = 0; i < 9; i++)
            {
                foreach (var (name, x, y, z, facing) in s_part)
                    Count(Put(name, x + i % 3 * Part, y, z + i / 3 * Part, facing));
                // The middle column gets no pet, which leaves three dogs and three cats. With 13
                // things in each of nine corners and the chair, ThingCount comes to 117 + 6 + 1 =
                // 124; floors and walls are not counted.
                if (i % 3 != 1)
                    _pets.Add(
                        Count(Put(i % 3 == 0 ? "dog_1" : "cat_2", 7 + i % 3 * Part, 1, 8 + i / 3 * Part)).Animation!
                    );
            }
            _chair = Put("chair_1", 20, 1, 20);
            ThingCount++;
        }

        public Widget Content => _view;
        public int ThingCount { get; private set; }
        public int Strokes => _manager.Batches.Count;
        /// <summary>
        /// The mean over all chair moves in milliseconds. Before the first move it is 0 / 0, which
        /// gives NaN, so read it after "a thing is moved" has run.
        /// </summary>
        public double MoveTime => _moving.Elapsed.TotalMilliseconds / _moves;
        public Action? Movement { get; set; }

        /// <summary>
        /// Each action is run again in every frame, not once. A new entry that leaves pets playing
        /// or the camera elsewhere changes the conditions for those behind it.
        /// </summary>
        public (string What, Action Movement)[] Movements =>
            [
                ($"{_pets.Count} pets move", () => _pets.ForEach(pet => pet.PlayAnimationWithTag("idle", 0))),
                ("it rests", () => _pets.ForEach(pet => pet.Stop())),
                ("a thing is moved", MoveChair),
                ("the camera glides", () => _view.Camera.Place += new Vector3(0.02f, 0, 0)),
            ];

        public void OnFrame() => Movement?.Invoke();

        /// <summary>
        /// The remainder moves the chair on in every frame: x goes 21, 22 up to 27, then 20 at the
        /// eighth move. Only the renderer's Update is timed, not the setting of the position, and
        /// the stopwatch adds up over the calls.
        /// </summary>
        private void MoveChair()
        {
            _chair.Root.LocalPosition = new(20 + ++_moves % 8, 1, 20);
            _moving.Start();
            _chair.Renderer.Update();
            _moving.Stop();
        }

        private RoomObjectRenderer Count((Node, RoomObjectRenderer Renderer) thing)
        {
            ThingCount++;
            return thing.Renderer;
        }

        private (Node Root, RoomObjectRenderer Renderer) Put(string name, int x, int y, int z, int facing = 0)
        {
            // The first use of a name reads the file and builds the resources; later uses share
            // that model. The file must hold a model, as nothing here handles its absence.
            if (!_models.TryGetValue(name, out var model))
            {
                var file = Assets.At("room", "things", name + ".bytes");
                _models[name] = model = RoomObjectPrototypeUtility.LoadFromDisk(_codec, file).Model!;
                model.BuildResources();
            }
            var root = _view.Root.Add(
                new Node(name)
                {
                    LocalPosition = new(x, y, z),
                    LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Up, facing * MathHelper.PiOver2),
                }
            );
            var renderer = new RoomObjectRenderer();
            // The name alone decides: what begins with "dog" or "cat" is made as Animate, and the
            // constructor relies on such a renderer having an Animation.
            var lives = name.StartsWith("dog") || name.StartsWith("cat");
            renderer.Make(lives ? RoomObjectVisualType.Animate : RoomObjectVisualType.Inanimate, model, root);
            return (root, renderer);
        }
    }
}
