using System.Runtime.CompilerServices;
using Autofac;
using Autofac.Features.OwnedInstances;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.Window.Tests;

public class SceneTests
{
    private static readonly List<string> s_log = [];

    [Fact]
    public void AFrameKeepsItsOrder() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var run = screen.Run;
                s_log.Clear();
                screen.Find<Button>("DoorButton").Click += (_, _) =>
                {
                    s_log.Add("click");
                    run.MainThread.Post(() => s_log.Add("queued"));
                    Log(run.Frames.NextFrame(default), "next frame");
                    Log(Task.Delay(TimeSpan.FromMilliseconds(1), run.Clock), "delay");
                    Log(run.Frames.EndOfFrame(default), "end of frame");
                };
                screen.Press(screen.PlaceOf("DoorButton"));
                s_log.Clear();
                screen.Release();
                screen.Step();

                Assert.Equal(
                    "click, fixed, frame, delay, queued, end of frame, fixed, frame, next frame",
                    string.Join(", ", s_log)
                );
            },
            RegisterRooms
        );

    [Fact]
    public void ASceneOverAnotherLeavesItActiveAndAwake() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var scenes = screen.Run.Scenes;
                var room = scenes.All[0];
                Scene? announced = null;
                scenes.Loaded += s =>
                {
                    announced = s;
                    s_log.Add("loaded " + s.Name);
                };
                s_log.Clear();

                var loading = scenes.LoadOver("Cupboard");
                screen.Step();
                var cupboard = loading.Result;
                Assert.Equal("created, loaded Cupboard, started", string.Join(", ", s_log.Take(3)));
                Assert.Same(cupboard, announced);
                Assert.Equal("Room", scenes.ActiveName);
                Assert.True(room.Get<SharedLamp>() == cupboard.Get<SharedLamp>());

                room.Layer.Visible = false;
                s_log.Clear();
                cupboard.Layer.Visible = false;
                screen.Step(1);
                screen.Run.Pause();
                Assert.Empty(s_log); // hidden scenes rest

                scenes.Unload(cupboard);
                screen.Step();
                Assert.Equal(["disposed"], s_log);
                Assert.True(cupboard.Life.Ended.IsCancellationRequested);
                Assert.Null(screen.TryFind<Widget>("Cupboard"));
            },
            RegisterRooms
        );

    [Fact]
    public void AClickMayReplaceItsOwnScene() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var old = screen.Run.Scenes.All[0];
                old.Life.Run(async ended =>
                {
                    await Task.Delay(TimeSpan.FromSeconds(1), screen.Clock, ended);
                    s_log.Add("too late");
                });
                s_log.Clear();
                screen.Find<Button>("DoorButton").Click += (_, _) => screen.Run.Scenes.Load("Cupboard");
                screen.Click("DoorButton");
                screen.Step(2);

                Assert.Equal("Cupboard", Assert.Single(screen.Run.Scenes.All).Name);
                Assert.DoesNotContain("too late", s_log);
            },
            RegisterRooms
        );

    [Fact]
    public void ASceneThatFailsInTheEndIsLeftAllTheSame() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var old = screen.Run.Scenes.All[0];
                old.Life.Ended.Register(() => throw new InvalidOperationException("It clings to its place."));
                screen.Run.Scenes.Load("Cupboard");
                screen.Step();
                Assert.Equal("Cupboard", Assert.Single(screen.Run.Scenes.All).Name);
                Assert.Null(old.Layer.Desktop);
                ScreenTest.ExpectFault("clings");
            },
            RegisterRooms
        );

    [Fact]
    public void RowsThatAListDropsAreGone() =>
        ScreenTest.Run(
            new RowsInstaller(),
            screen =>
            {
                var plain = MakeAndDrop(screen);
                GC.Collect();
                Assert.False(plain.IsAlive);

                var owned = screen.Get<Func<Owned<MovingRow>>>()();
                var row = owned.Value;
                screen.Step();
                Assert.Equal(1, row.Frames);

                owned.Dispose();
                screen.Step();
                Assert.Equal(1, row.Frames);
                Assert.True(row.IsDisposed);
            }
        );

    [Fact]
    public void AnUnknownSceneLeavesTheOldOne() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var loading = screen.Run.Scenes.Load("Attic");
                screen.Step();
                Assert.Contains("Attic", loading.Exception!.Message);
                Assert.Equal("Room", screen.Run.Scenes.ActiveName);
                ScreenTest.ExpectFault("Attic");
            },
            RegisterRooms
        );

    [Fact]
    public void ASmallLayerIsPlayedWhereItIsSeen() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                var clicks = 0;
                screen.Find<Button>("DoorButton").Click += (_, _) => clicks++;
                screen.Run.Scenes.All[0].Layer.Area = new Rectangle(960, 300, 960, 540); // half of the canvas, to the right
                screen.Step();

                var door = screen.PlaceOf("DoorButton"); // 200 units large, in the corner
                Assert.Equal(new Point(673, 233), door);
                screen.Click(door);
                Assert.Equal(1, clicks);
            },
            RegisterRooms
        );

    [Fact]
    public void ASceneThatCannotOpenSaysWhy() =>
        ScreenTest.Run(
            "Room",
            screen =>
            {
                screen.Run.Scenes.Load("Ruin");
                screen.Step();
                var notice = screen.TryFind<Widget>("Fault");
                Assert.Contains("Layout 'no-such-layout'", notice!.FindChild<Label>().Text);
                ScreenTest.ExpectFault("no-such-layout");

                screen.Run.Scenes.Load("Attic"); // there is no old scene that could stay
                screen.Step();
                Assert.Contains("Attic", screen.Find<Widget>("Fault").FindChild<Label>().Text);
                ScreenTest.ExpectFault("Attic");

                screen.Run.Scenes.Load("Room");
                screen.Step();
                Assert.Null(screen.TryFind<Widget>("Fault"));
                Assert.True(screen.Shows("DoorButton"));
            },
            builder =>
            {
                RegisterRooms(builder);
                builder.RegisterScene<RuinInstaller>("Ruin");
            }
        );

    private static void RegisterRooms(ContainerBuilder builder)
    {
        builder.RegisterScene<RoomInstaller>("Room");
        builder.RegisterScene<RoomInstaller>("Cupboard");
        builder.RegisterType<SharedLamp>().SingleInstance();
    }

    private static async void Log(Task moment, string name)
    {
        await moment;
        s_log.Add(name);
    }

    [MethodImpl(MethodImplOptions.NoInlining)] // or the row would stay in a local of the test
    private static WeakReference MakeAndDrop(ScreenDriver screen) => new(screen.Get<Func<PlainRow>>()());

    private sealed class PlainRow;

    private sealed class MovingRow : IFrameStep, IDisposable
    {
        public int Frames { get; private set; }
        public bool IsDisposed { get; private set; }

        public void OnFrame() => Frames++;

        public void Dispose() => IsDisposed = true;
    }

    private sealed class RowsInstaller : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterType<PlainRow>();
            builder.RegisterType<MovingRow>();
        }
    }

    private sealed class SharedLamp;

    private sealed class Ruin
    {
        public Ruin() => Layout.Load("no-such-layout");
    }

    private sealed class RuinInstaller : Module
    {
        protected override void Load(ContainerBuilder builder) => builder.RegisterType<Ruin>().SingleInstance();
    }

    private sealed class RoomInstaller : Module
    {
        protected override void Load(ContainerBuilder builder) => builder.RegisterType<Room>().SingleInstance();
    }

    private sealed class Room(SharedLamp lamp)
        : IHasContent,
            ICreated,
            IStarted,
            IFrameStep,
            IFixedStep,
            IPausable,
            IDisposable
    {
        public Widget Content { get; } =
            new Button
            {
                Id = "DoorButton",
                Width = 200,
                Height = 200,
                Content = new Label { Text = lamp.ToString() },
            };

        public void OnCreated() => s_log.Add("created");

        public void OnStarted() => s_log.Add("started");

        public void OnFrame() => s_log.Add("frame");

        public void OnFixedStep() => s_log.Add("fixed");

        public void OnPaused() => s_log.Add("paused");

        public void OnResumed() => s_log.Add("resumed");

        public void Dispose() => s_log.Add("disposed");
    }
}
