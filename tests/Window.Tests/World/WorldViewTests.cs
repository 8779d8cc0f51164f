/*
 * Looks at the picture a WorldView makes, and at how it keeps up when things change. Boxes are
 * spawned below the view's root, the screen is stepped or photographed, and single pixels or whole
 * pictures are compared. The tests cover the handedness and depth of the world, a mesh that
 * changes size between two frames, and partial drawing measured against a full redraw.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;

namespace Zorvishek.Window.Tests.World;

public sealed class WorldViewTests
{
    /// <summary>
    /// In the order of the sides of WorldScene.Box: +x red, top white, +z blue. The other three are
    /// black, so a world seen from the wrong side shows at once.
    /// </summary>
    private static readonly Color[] s_sides =
    [
        Color.Red,
        Color.Black,
        Color.White,
        Color.Black,
        Color.Blue,
        Color.Black,
    ];

    /// <summary>Who looks at the front of a thing has +x on the left; what is nearer covers what is behind.</summary>
    [Fact]
    public void TheWorldIsNotMirrored() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var view = screen.Get<WorldView>();
                // The large box has its middle at (0, 1, 0) and the lime one at (-3, -2, -3),
                // three units further along each axis. Seen from above, between +x and +z, it lies
                // behind the large one and is spawned later, so only depth can hide it.
                WorldScene.Box(new(2, 2, 2), s_sides).Spawn(view.Root);
                WorldScene
                    .Box(new(1, 1, 1), Color.Lime)
                    .Spawn(view.Root.Add(new Node { LocalPosition = new(-3, -2.5f, -3) }));

                var seen = WorldScene.Look(screen);

                // The second number counts upwards: the white top is found at 600, the upright
                // sides at 440. Blue, the +z side, has to be on the right and red, the +x side, on
                // the left.
                Assert.Equal(Color.White, seen[640, 400 + 200]);
                Assert.Equal(Color.Blue, seen[640 + 60, 400 + 40]);
                Assert.InRange(seen[640 - 60, 400 + 40].R, 200, 250); // towards +x it is a little darker
                Assert.DoesNotContain(Color.Lime, seen.Data);
            }
        );

    [Fact]
    public void AMeshMayGrowAndShrinkUnseen() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var (view, mesh) = (screen.Get<WorldView>(), new Mesh());
                mesh.SetTriangles([0, 1, 2]);
                // Four corners are drawn once, so that whatever the renderer keeps for them is
                // made at this size before the count changes.
                Corners(4);
                view.Root.Add(new Node { Renderer = new MeshRenderer(mesh, new Material(Shader.Find("Room/Toy")!)) });
                screen.Step();
                // No step lies between forty and four, so the larger size is never drawn. There is
                // nothing to assert: the test passes if the next step does not throw.
                Corners(40);
                Corners(4);
                screen.Step(); // wrote forty into the room of four

                void Corners(int count)
                {
                    // The corners are all zero, since only their number matters.
                    mesh.SetVertices(new Vector3[count], new Vector2[count]);
                    view.Redraw();
                }
            }
        );

    /// <summary>Only parts are drawn anew. Nothing may be left of where a thing was, and none be missing.</summary>
    [Fact]
    public void AfterAnyMovesTheWorldLooksAsIfDrawnWhole() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var view = screen.Get<WorldView>();
                var random = new Random(3);
                var things = new List<Node>();
                for (var step = 0; step < 60; step++)
                {
                    // At most one thing is added in a step, and before one is picked, so the list
                    // is not empty when the random index is drawn.
                    if (things.Count < 8)
                    {
                        things.Add(view.Root.Add(new Node("thing")));
                        WorldScene.Box(new(1, 2, 1), s_sides).Spawn(things[^1]);
                    }
                    var thing = things[random.Next(things.Count)];
                    // In about half of the steps the camera also moves, by up to half a unit in x
                    // and z, so a moving view and a changed thing meet in one frame.
                    if (random.Next(2) == 0)
                        view.Camera.Place += new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f);
                    // One draw in five destroys the thing, one hides or shows it, and three move
                    // and turn it. Places are whole numbers from -4 to 4, as the upper bound is
                    // left out, and turns are 0 to 5 radians.
                    switch (random.Next(5))
                    {
                        case 0:
                            thing.Destroy();
                            things.Remove(thing);
                            break;
                        case 1:
                            thing.Active = !thing.Active;
                            break;
                        default:
                            thing.LocalPosition = new(random.Next(-4, 5), 0, random.Next(-4, 5));
                            thing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Up, random.Next(6));
                            break;
                    }
                    // Each change gets its own frame; without this the changes would run together
                    // and little would be drawn in parts.
                    screen.Step();
                }
                // This has to be taken before Redraw, which replaces the picture built up in parts
                // by the whole one it is compared with.
                var inParts = WorldScene.Look(screen);

                view.Redraw();
                Assert.InRange(WorldScene.Differences(inParts, WorldScene.Look(screen)), 0, 20);
            }
        );
}
