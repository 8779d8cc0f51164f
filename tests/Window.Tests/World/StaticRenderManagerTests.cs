/*
 * Checks that the batches of a StaticRenderManager stay right while things are added, moved and
 * removed, that textures are shared out over atlas pages, and that a thing drawn in a batch looks
 * like the same thing drawn on its own nodes. Each test runs its body through ScreenTest.Run with
 * a WorldScene, and takes the view from that scene. Both Add helpers hand the manager the same
 * small triangle, so that expected offsets and picture coordinates can be worked out by hand.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Xunit;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.Window.Tests.World;

/// <summary>Things that stand still, drawn together.</summary>
public sealed class StaticRenderManagerTests
{
    /// <summary>
    /// Three corners, matched one to one by the three picture coordinates below; the tests' index
    /// lists therefore run from 0 to 2.
    /// </summary>
    private static readonly Vector3[] s_corners = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0)];
    private static readonly Vector2[] s_uv = [new(0, 0), new(1, 1), new(0.5f, 0.5f)];

    [Fact]
    public void AfterAnyChangesABatchEqualsOneMadeAfresh() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                // The seed is fixed, so a failing run can be repeated step by step.
                var random = new Random(7);
                using var manager = new StaticRenderManager(screen.Get<WorldView>());
                var (shader, other) = (Shader.Find("Room/Toy")!, Shader.Find("Room/Veil")!);
                // A second record of what the manager should hold. Each entry keeps its latest
                // place, so the same content can be built again from nothing.
                var things = new List<(RenderObj Obj, Matrix Place, Shader Shader, int Turn)>();
                for (var step = 0; step < 400; step++)
                {
                    var place = Matrix.CreateRotationY(random.Next(4)) * Matrix.CreateTranslation(random.Next(9), 0, 2);
                    // With an empty list this gives 0, which points at nothing; the switch then
                    // takes the adding case, which does not use it.
                    var at = random.Next(things.Count);
                    // Below ten things the draw can give only 0, so a thing is added. From ten on,
                    // two of four draws add, one moves and one removes, and the list grows slowly
                    // through the 400 steps.
                    switch (random.Next(things.Count < 10 ? 1 : 4))
                    {
                        case 0 or 1:
                            things.Add((new(), place, random.Next(2) == 0 ? shader : other, random.Next(3)));
                            Add(manager, things[^1]);
                            break;
                        case 2:
                            manager.UpdateRenderObject(place, things[at].Obj);
                            things[at] = things[at] with { Place = place };
                            break;
                        default:
                            manager.RemoveRenderObj(things[at].Obj);
                            Assert.Null(things[at].Obj.Batch);
                            things.RemoveAt(at);
                            break;
                    }
                }

                // The fresh manager is filled batch by batch in the order the old one holds its
                // objects, since offsets depend on that order. Each thing gets a new RenderObj
                // because the old one belongs to the old manager, and Single throws if an object
                // is unknown to the list or in it twice.
                using var fresh = new StaticRenderManager(screen.Get<WorldView>());
                foreach (var batch in manager.Batches)
                {
                    foreach (var obj in batch.Objects)
                        Add(fresh, things.Single(thing => thing.Obj == obj) with { Obj = new() });
                }
                // One batch for each of the two shaders. Zip stops at the shorter list, so without
                // this count missing batches could go unnoticed.
                Assert.Equal(2, manager.Batches.Count);
                foreach (var (batch, same) in manager.Batches.Zip(fresh.Batches))
                {
                    Assert.Equal(same.Indices, batch.Indices);
                    Assert.Equal(same.UV, batch.UV);
                    // Places come from matrix arithmetic on floats, so they may differ by less
                    // than 0.001; indices and picture coordinates must be equal.
                    Assert.All(
                        same.Vertices.Zip(batch.Vertices),
                        v => Assert.True((v.First - v.Second).Length() < 0.001)
                    );
                    // The objects themselves are different ones, so their numbers are compared as
                    // tuples, by value.
                    Assert.Equal(same.Objects.Select(Runs), batch.Objects.Select(Runs));
                }
            }
        );

    [Fact]
    public void The65thTextureOpensASecondPage() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var manager = screen.Get<StaticRenderManager>();
                var textures = Enumerable
                    .Range(0, 65)
                    .Select(_ => new Texture2D(MyraEnvironment.GraphicsDevice, 2, 2))
                    .ToList();
                // The first texture comes twice, making 66 things of 65 textures. Its second use
                // needs no new cell: the first batch gets 64 + 1 = 65 objects and the second gets
                // 1.
                foreach (var texture in textures.Append(textures[0]))
                    Add(manager, texture);

                Assert.Equal(2, manager.Atlas.Pages.Count);
                Assert.Equal([65, 1], manager.Batches.Select(batch => batch.Objects.Count));
                // the first cell is the upper left one, and holds the picture upside down
                Assert.Equal(new Vector2(0.001f, 0.999f), Rounded(manager.Batches[0].UV[0]));
                // 64 cells are 8 by 8, each 0.125 wide, and the coordinates keep 0.001 off the
                // cell's edge: 0 becomes 0.001 and 1 becomes 0.124 across, while upwards they
                // become 0.999 and 0.876.
                Assert.Equal(new Vector2(0.124f, 0.876f), Rounded(manager.Batches[0].UV[1]));

                // Without a texture a thing joins a batch that has no page, and its own picture
                // coordinates are replaced by (1, 1). Its place plays no part here, so both
                // matrices stay at their default.
                var plain = new RenderObj();
                manager.AddRenderObj(
                    default,
                    default,
                    s_corners,
                    s_uv,
                    [0, 1, 2],
                    null,
                    Shader.Find("Room/Toy")!,
                    plain
                );
                Assert.Null(plain.Batch!.AtlasPage);
                Assert.All(plain.Batch.UV, uv => Assert.Equal(Vector2.One, uv));
                textures.ForEach(texture => texture.Dispose());
            }
        );

    [Fact]
    public void AThingLooksTheSameStandingStillAndAsATree() =>
        ScreenTest.Run(
            new WorldScene(),
            screen =>
            {
                var view = screen.Get<WorldView>();
                var model = WorldScene.Box(
                    new(1, 2, 3),
                    Color.Red,
                    Color.Blue,
                    Color.White,
                    Color.Lime,
                    Color.Orange,
                    Color.Pink
                );
                model.BuildResources();

                // Select is lazy: no look is made until First and Last ask for it below. Each pass
                // frees its renderer and destroys its root before it returns, so the second
                // picture does not contain the first thing.
                var looks = new[] { RoomObjectVisualType.Inanimate, RoomObjectVisualType.Animate }.Select(type =>
                {
                    var root = view.Root.Add(new Node());
                    var renderer = new RoomObjectRenderer();
                    renderer.Make(type, model, root);
                    // The root is placed after Make and before Update, so the pictures also show
                    // whether a later move arrives.
                    root.LocalPosition = new(1, 0, 2);
                    root.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Up, MathHelper.PiOver2);
                    renderer.Update();
                    var look = WorldScene.Look(screen);

                    // The box is 2 high and stands on the ground at (1, 0, 2), so (1, 1, 2) is its
                    // middle, whichever way it is turned about the upright axis. A ray through
                    // that point has to hit it.
                    var ray = view.Camera.RayThrough(view.Camera.ToScreen(new Vector3(1, 1, 2)));
                    Assert.True(renderer.Raycast(ray, 100, out _, out var normal));
                    // A normal of zero length, or one at right angles to the ray, cannot belong to
                    // the side that was hit.
                    Assert.True(Vector3.Dot(normal, ray.Direction) != 0);
                    renderer.Free();
                    root.Destroy();
                    return look;
                });

                Assert.InRange(WorldScene.Differences(looks.First(), looks.Last()), 0, 20);
                // This has to follow the comparison, which is what makes the looks. By then both
                // renderers are freed, and no empty batch may stay behind.
                Assert.Empty(screen.Get<StaticRenderManager>().Batches);
            }
        );

    /// <summary>
    /// Turn lifts the triangle by that many units and also picks the number of indices: 3 for 0,
    /// otherwise 6, with both windings. Runs of unequal length show whether the offsets after a
    /// removed thing are moved by the right amount.
    /// </summary>
    private static void Add(
        StaticRenderManager manager,
        (RenderObj Obj, Matrix Place, Shader Shader, int Turn) thing
    ) =>
        manager.AddRenderObj(
            thing.Place,
            Matrix.CreateTranslation(0, thing.Turn, 0),
            s_corners,
            s_uv,
            thing.Turn == 0 ? [0, 1, 2] : [2, 1, 0, 0, 1, 2],
            null,
            thing.Shader,
            thing.Obj
        );

    private static void Add(StaticRenderManager manager, Texture2D texture) =>
        manager.AddRenderObj(
            Matrix.Identity,
            Matrix.Identity,
            s_corners,
            s_uv,
            [0, 1, 2],
            texture,
            Shader.Find("Room/Toy")!,
            new()
        );

    private static (int, int, int, int, int) Runs(RenderObj obj) =>
        (obj.Index, obj.VertexOffset, obj.VertexCount, obj.IndexOffset, obj.IndexCount);

    /// <summary>
    /// Three decimals are enough to see the 0.001 margin and leave out float noise, so that Equal
    /// can be used.
    /// </summary>
    private static Vector2 Rounded(Vector2 uv) => new(MathF.Round(uv.X, 3), MathF.Round(uv.Y, 3));
}
