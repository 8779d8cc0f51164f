using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.Window.Tests.World;

/// <summary>Where the room ends, and the line around what is chosen.</summary>
public sealed class RoomLookTests
{
    [Fact]
    public void TheFloorEndsWhereTheRoomEnds() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var view = screen.Get<WorldView>();
                using var shadow = new RoomShadow(view);
                var floor = WorldScene.Box(new(36, 1, 36), Color.Red);
                floor.Materials[0].ShaderName = "Room/House";
                floor.Spawn(view.Root.Add(new Node { LocalPosition = new(17.5f, 0, 17.5f) }));
                (view.Camera.Place, view.Camera.Size) = (new(5, 0, 5), 12);
                Assert.False(IsRed(2, 2)); // nothing is in the room yet

                shadow.SetRegion(0, 0, 4, 8, 1);
                shadow.SetRegion(35, 35, 9, 9, 1);
                shadow.RenderShadowTexture();
                Assert.True(IsRed(2, 2) && IsRed(3, 7));
                Assert.False(IsRed(4, 7) || IsRed(3, 8) || IsRed(7, 3)); // width is along x

                bool IsRed(float x, float z)
                {
                    var at = view.Camera.ToScreen(new Vector3(x, 1, z)).ToPoint();
                    return WorldScene.Look(screen)[at.X, 800 - at.Y] is { R: > 200, G: < 50 };
                }
            }
        );

    [Fact]
    public void TheChosenThingHasALineAsLongAsSomebodySaysSo() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var view = screen.Get<WorldView>();
                using var outliner = new MeshOutliner(view);
                WorldScene.Box(new(30, 1, 30), Color.Blue).Spawn(view.Root);
                var thing = view.Root.Add(new Node { LocalPosition = new(0, 1, 0) });
                WorldScene.Box(new(1, 1, 1), Color.Red).Spawn(thing);
                var before = WorldScene.Look(screen);
                var mesh = thing.Children[0].Renderer!.Mesh;

                outliner.DrawMesh(thing.LocalToWorld, mesh, null, 0);
                var chosen = WorldScene.Look(screen);
                Assert.InRange(chosen.Data.Count(pixel => pixel == Color.White), 300, 3000);
                Assert.Equal(Count(before, Color.Red), Count(chosen, Color.Red)); // the line lies outside

                Assert.Equal(0, WorldScene.Differences(before, WorldScene.Look(screen)));
            }
        );

    private static int Count(Engine.Pictures.Pixels seen, Color colour) => seen.Data.Count(pixel => pixel == colour);
}
