using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.World;
using Zorvishek.School.Room;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

/// <summary>A child's room in the whole program, with the real server.</summary>
public sealed class RoomTests
{
    /// <summary>Wherever the child looked last.</summary>
    [Fact]
    public Task ARoomThatCanBeSeenWholeOpensSo() =>
        Visit(desk =>
        {
            for (var visit = 0; visit < 2; visit++)
            {
                Enter(desk);
                var camera = desk.Screen.Get<WorldView>().Camera;
                var room = camera.ToScreen(new BoundingBox(new(-0.5f, 1, -0.5f), new(11.5f, 7, 11.5f)));
                Assert.True(camera.Window.Contains(room));
                desk.Screen.Drag(new Point(600, 400), new Point(500, 200));
                Leave(desk);
            }
        });

    [Fact]
    public Task TheRoomIsFoundAgainOnAnotherDevice() =>
        Visit(desk =>
        {
            GiveLargeRoom(desk, Child(desk));
            Enter(desk);
            var camera = desk.Screen.Get<WorldView>().Camera;
            var before = camera.Place;
            desk.Screen.Drag(new Point(600, 400), new Point(500, 350));
            Assert.NotEqual(before, camera.Place);
            var left = camera.Place;
            Leave(desk);

            Directory.Delete(Folder(desk), recursive: true);
            Enter(desk);
            Assert.Equal(left, desk.Screen.Get<WorldView>().Camera.Place);
            Assert.Equal(343, desk.Screen.Get<IRoomStorage>().GetObjectsCount());
        });

    /// <summary>And what then comes to stand behind the pets' panel can be taken all the same.</summary>
    [Theory]
    [InlineData(47, 47)]
    [InlineData(36, 20)] // one thing is seen at the edge
    public Task ALargeRoomThatWasLeftLookingAtTheSkyOpensOnItsThings(float x, float z) =>
        Visit(desk =>
        {
            var save = RoomSave.MakeDefaultSave() with { Width = 36, Length = 36, CameraX = x, CameraY = z };
            save.Objects =
            [
                .. save.Objects!,
                Stand("dog_1", x: 14) with
                {
                    LifeObjectID = 1,
                },
                Stand("storage_1", x: 18),
            ];
            save.ObjectsCount += 2;
            desk.Screen.Run.Get<RoomSaveFile>().Write(Child(desk), save);
            Enter(desk);
            var screen = desk.Screen;
            var camera = screen.Get<WorldView>().Camera;
            var chest = screen.Get<IRoomStorage>().GetObjects()[^1];
            Assert.True(camera.FreeSight().Contains(camera.ToScreen(chest.GetBox())));

            var panel = screen.Find<Widget>("Avatars").Pixels().Center;
            var start = new Point(700, 600);
            screen.Drag(start, start + panel - camera.ToScreen(new Vector3(19, 2, 18)).ToPoint());
            screen.Press(panel);
            screen.Step(seconds: 0.5);
            screen.Release();
            Assert.Equal(chest, screen.Get<IRoomManipulator>().GetTarget());

            static RoomSave.SavedObject Stand(string name, int x) =>
                new()
                {
                    Name = name,
                    X = x,
                    Y = 1,
                    Z = 18,
                };
        });

    /// <summary>Nor under the tickets, where they could not be seen themselves.</summary>
    [Fact]
    public Task ButtonsNeverLieOnTheThingInHand() =>
        Visit(desk =>
        {
            Enter(desk);
            var (screen, tool) = (desk.Screen, desk.Screen.Get<IRoomManipulator>());
            var (camera, buttons) = (screen.Get<WorldView>().Camera, screen.Get<PlacingButtons>());
            var tickets = screen.Get<TicketsView>().Content.Pixels();
            tool.BeginManipulationWithPrototype(screen.Get<IRoomStore>().FindPrototype("chair_3")!);
            foreach (var place in (Vector2[])[new(tickets.Left - 50, tickets.Bottom), new(1242, 419), new(40, 700)])
            {
                var seen = camera.ToScreen(tool.GetTarget()!.GetBox()).Center.ToVector2();
                camera.Place += camera.RayThrough(seen).Position - camera.RayThrough(place).Position;
                screen.Step();
                var thing = camera.ToScreen(tool.GetTarget()!.GetBox());
                foreach (var button in (Widget[])[buttons.MoveButton, buttons.TurnButton, buttons.ApplyButton])
                    Assert.False(button.Pixels().Intersects(tickets) || button.Pixels().Intersects(thing));
            }
        });

    [Fact]
    public Task TheBroomSweepsWhatGathered() =>
        Visit(desk =>
        {
            Enter(desk);
            Leave(desk);
            desk.Screen.Clock.SetUtcNow(desk.Screen.Clock.GetUtcNow().AddHours(6.1));
            Enter(desk);
            var storage = desk.Screen.Get<IRoomStorage>();
            var trash = storage.GetObjects().Where(t => t.GetPrototype()!.Name == "trash").ToArray();
            Assert.Equal(3, trash.Length);

            var last = trash[^1].GetBox(); // another piece asks for the broom
            desk.Screen.Click(desk.Screen.Get<WorldView>().Camera.ToScreen(last).Center);
            Assert.True(desk.Screen.Get<IRoomBrooming>().IsBrooming());
            for (var i = 0; i < 60 && desk.Screen.Get<IRoomBrooming>().IsBrooming(); i++)
                desk.Screen.Step(seconds: 1);
            Assert.Equal(343, storage.GetObjectsCount());

            Leave(desk);
            Enter(desk);
            Assert.Equal(343, desk.Screen.Get<IRoomStorage>().GetObjectsCount());
        });

    /// <summary>A finger that stays picks up, a short one does not, and one that goes far looks around.</summary>
    [Fact]
    public Task AFingerThatStaysPicksUp() =>
        Visit(desk =>
        {
            var save = RoomSave.MakeDefaultSave();
            save.Objects =
            [
                .. save.Objects!,
                new()
                {
                    Name = "storage_1",
                    X = 4,
                    Y = 1,
                    Z = 4,
                },
            ];
            save.ObjectsCount++;
            desk.Screen.Run.Get<RoomSaveFile>().Write(Child(desk), save);
            Enter(desk);
            var (screen, tool) = (desk.Screen, desk.Screen.Get<IRoomManipulator>());
            var camera = screen.Get<WorldView>().Camera;
            Assert.True(camera.ToScreen(new Vector3(-1, 3, 6)).X > camera.ToScreen(new Vector3(6, 3, -1)).X);
            var chest = camera.ToScreen(new Vector3(5, 2, 4)).ToPoint();

            Hold(chest, 0.2, chest);
            Assert.False(tool.IsPlacementInProgress());
            tool.BeginFloorReplacement(screen.Get<IRoomStore>().FindPrototype("floor_1")!);
            Hold(chest, 0.6, chest);
            Assert.False(tool.IsPlacementInProgress()); // one thing at a time
            tool.CancelReplacement();
            var before = camera.Place;
            Hold(chest, 0, chest + new Point(49, 0));
            Assert.False(tool.IsPlacementInProgress());
            Assert.NotEqual(before, camera.Place);

            chest = camera.ToScreen(new Vector3(5, 2, 4)).ToPoint();
            var target = camera.ToScreen(new Vector3(7, 2, 6)).ToPoint();
            Hold(chest, 0.3, target);
            Assert.Equal((6, 6), (tool.GetTarget()!.RootX, tool.GetTarget()!.RootZ));
            screen.Click("TurnButton");
            screen.Click("ApplyButton");
            Assert.False(tool.IsPlacementInProgress());
            screen.Step(seconds: 1);
            Leave(desk);
            Enter(desk);
            var thing = screen.Get<IRoomStorage>().GetObjects()[^1];
            thing.GetLocation(out var x, out _, out var z, out var facing);
            Assert.Equal((6, 6, RoomDirection.East), (x, z, facing));

            void Hold(Point place, double seconds, Point to)
            {
                screen.Press(place);
                if (seconds > 0)
                    screen.Step(seconds);
                screen.Move(to);
                screen.Release();
                screen.Step();
            }
        });

    [Fact]
    public Task ACurtainStaysOnItsWindow() =>
        Visit(desk =>
        {
            Enter(desk);
            var (screen, tool) = (desk.Screen, desk.Screen.Get<IRoomManipulator>());
            var (store, camera) = (screen.Get<IRoomStore>(), screen.Get<WorldView>().Camera);
            tool.BeginManipulationWithPrototype(store.FindPrototype("window_1")!);
            tool.FinishManipulation();
            tool.NewCurtain(store.FindPrototype("curtain_1")!);
            screen.Step(seconds: 1);
            screen.Until(() => !screen.Shows("basePanel")); // the room is being saved
            var curtain = (RoomObject)screen.Get<IRoomStorage>().GetObjects()[^1];
            var place = (curtain.RootX, curtain.RootZ, curtain.Direction);

            var seen = camera.ToScreen(curtain.GetBox());
            var finger = new Point(seen.Left + seen.Width / 8, seen.Center.Y);
            screen.Press(finger);
            screen.Step(seconds: 0.4);
            Assert.Equal(curtain, tool.GetTarget());
            screen.Move(finger + new Point(-150, 90));
            screen.Release();
            screen.Step();
            Assert.Equal(place, (curtain.RootX, curtain.RootZ, curtain.Direction));
        });

    /// <summary>Whoever lives there falls silent when the room is left, also who has never made a sound.</summary>
    [Fact]
    public Task ARoomWithASilentChestCanBeLeft() =>
        Visit(desk =>
        {
            var save = RoomSave.MakeDefaultSave();
            save.Objects =
            [
                .. save.Objects!,
                new()
                {
                    Name = "toybox_1",
                    X = 4,
                    Y = 1,
                    Z = 4,
                    LifeObjectID = 1,
                },
            ];
            save.ObjectsCount++;
            desk.Screen.Run.Get<RoomSaveFile>().Write(Child(desk), save);
            Enter(desk);
            Leave(desk);
        });

    /// <summary>Half a room must not take the place of the whole one.</summary>
    [Fact]
    public Task ARoomThatCantBeBuiltIsLeftAsItIs() =>
        Visit(desk =>
        {
            var save = RoomSave.MakeDefaultSave();
            save.Objects![300].Name = "a thing of tomorrow";
            desk.Screen.Run.Get<RoomSaveFile>().Write(Child(desk), save);
            desk.Wait(Sent(desk));
            var before = ServersRoom(desk);

            desk.Screen.Click("RoomButton");
            LeaveByMessage(desk);
            Assert.Equal(before, ServersRoom(desk));
        });

    [Fact]
    public Task DamagedBundlesCostNothing() =>
        Visit(desk =>
        {
            Enter(desk);
            Leave(desk);
            var api = desk.Screen.Run.Get<ApiService>();
            foreach (var bundle in (string[])["не комната", "BHJvb20="]) // no Base64; cut after the first name
            {
                desk.Wait(Done(api.RoomSave(Child(desk), bundle)));
                var before = Files(desk);
                desk.Screen.Click("RoomButton");
                LeaveByMessage(desk);
                Assert.Equal(before, Files(desk));
            }
        });

    [Fact]
    public Task WhatTheServerRefusedIsOfferedAgain() =>
        Visit(desk =>
        {
            GiveLargeRoom(desk, Child(desk));
            Enter(desk);
            desk.Server.Faults.Add(new Fault { Key = 305, Status = 500 });
            desk.Screen.Drag(new Point(600, 400), new Point(500, 350));
            var left = desk.Screen.Get<WorldView>().Camera.Place;
            Leave(desk);
            desk.Screen.Until(() => desk.Screen.Shows("_greenButton")); // it could not be saved
            desk.Screen.Step(seconds: 1);
            desk.Screen.Click("_greenButton");
            desk.Screen.Step(seconds: 1);

            desk.Server.Faults.Clear();
            Enter(desk);
            Assert.Equal(left, desk.Screen.Get<WorldView>().Camera.Place);
            desk.Screen.Until(() => ServersRoom(desk).Length > 0);
        });

    /// <summary>The room takes no taps meanwhile.</summary>
    [Fact]
    public Task AChildSeesThatItWaitsForASlowServer() =>
        Visit(desk =>
        {
            Enter(desk);
            desk.Server.Faults.Add(new Fault { Key = 305, Delay = TimeSpan.FromMinutes(1) });
            desk.Screen.Get<IRoomMiniGame>().Save();
            desk.Screen.Until(() => desk.Screen.Shows("_wheel"));
        });

    [Fact]
    public Task AnotherChildMayComeBackToTheProgram() =>
        DeskVisit.Play(
            ["Маша", "Миша"],
            desk =>
            {
                desk.Open();
                foreach (var child in desk.User.Children)
                    GiveLargeRoom(desk, child.ID);
                desk.Choose("Маша");
                Enter(desk);
                desk.Screen.Drag(new Point(600, 400), new Point(500, 350));
                var masha = desk.Screen.Get<WorldView>().Camera.Place;
                ComeBack(desk, "Миша");
                Enter(desk);
                Assert.NotEqual(masha, desk.Screen.Get<WorldView>().Camera.Place);
                ComeBack(desk, "Маша");
                Enter(desk);
                Assert.Equal(masha, desk.Screen.Get<WorldView>().Camera.Place);
            }
        );

    private static Task Visit(Action<DeskVisit> test) =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                desk.Open();
                desk.UntilRoad();
                test(desk);
            }
        );

    /// <summary>It is seen in parts, and opens where the child looked last.</summary>
    private static void GiveLargeRoom(DeskVisit desk, int child) =>
        desk
            .Screen.Run.Get<RoomSaveFile>()
            .Write(child, RoomSave.MakeDefaultSave() with { Width = 36, Length = 36, CameraX = 24 });

    private static void Enter(DeskVisit desk)
    {
        desk.Screen.Click("RoomButton");
        desk.Screen.Step(seconds: 1.2); // until the curtain is closed, undrawn
        desk.Screen.Until(() =>
            desk.Screen.Run.Scenes.ActiveName == "MyRoom" && desk.Screen.Get<IRoomStorage>().GetObjectsCount() > 0
        );
        desk.Screen.Step(seconds: 2); // the curtain
    }

    private static void ComeBack(DeskVisit desk, string child)
    {
        desk.Screen.Run.Pause();
        desk.Screen.Run.Resume();
        desk.Screen.Until(() => desk.Screen.Shows("_childsParent"));
        desk.Screen.Step(seconds: 2); // the curtain
        desk.Choose(child);
    }

    private static void Leave(DeskVisit desk)
    {
        desk.Screen.Until(() => !desk.Screen.Shows("basePanel")); // the room is being saved
        desk.Screen.Click("ExitButton");
        desk.Screen.Step(seconds: 1.2);
        desk.Screen.Until(() => desk.Screen.Run.Scenes.ActiveName == "ZazoDuvaZado");
        desk.UntilRoad();
    }

    private static void LeaveByMessage(DeskVisit desk)
    {
        desk.Screen.Until(() => desk.Screen.Shows("_greenButton"));
        desk.Screen.Step(seconds: 2);
        desk.Screen.Click("_greenButton"); // "Выйти"
        desk.Screen.Until(() => desk.Screen.Run.Scenes.ActiveName == "ZazoDuvaZado");
        desk.UntilRoad();
    }

    private static int Child(DeskVisit desk) => desk.User.CurrentChild!.ID;

    private static string Folder(DeskVisit desk) => desk.Screen.Run.Get<DataFolder>().At("Room");

    private static string[] Files(DeskVisit desk) =>
        [
            .. Directory
                .GetFiles(Folder(desk), "*", SearchOption.AllDirectories)
                .Order()
                .Select(file => $"{file} {Convert.ToHexString(File.ReadAllBytes(file))}"),
        ];

    private static string ServersRoom(DeskVisit desk) =>
        desk.Wait(desk.Screen.Run.Get<ApiService>().RoomLoad(Child(desk)))!.Data ?? "";

    private static Task<bool> Sent(DeskVisit desk) => Done(desk.Screen.Run.Get<RoomCopies>().Send(Child(desk)));

    private static async Task<bool> Done(Task work)
    {
        await work;
        return true;
    }
}
