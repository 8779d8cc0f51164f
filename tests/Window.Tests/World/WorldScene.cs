/*
 * Sets up a small world for the tests and gives them tools to fill and judge it. As an Autofac
 * module it registers one view, one static render manager and one content that shows the view, so
 * a test that asks for the view gets the one on the screen. Box builds a coloured model and passes
 * it through Stored, which writes and reads it as a file would be. Look takes a picture of the
 * window, and Differences counts the pixels in which two such pictures disagree.
 */
using Autofac;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.Window.Tests.World;

/// <summary>An empty world, seen as the room is.</summary>
public sealed class WorldScene : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<WorldView>().SingleInstance();
        builder.RegisterType<StaticRenderManager>().SingleInstance();
        builder.RegisterType<Content>().SingleInstance();
    }

    /// <summary>What the window shows now.</summary>
    public static Pixels Look(ScreenDriver screen)
    {
        // GetTempFileName creates the file; the driver writes its picture there, and it is deleted
        // once its bytes are decoded.
        var path = Path.GetTempFileName();
        screen.Picture(path);
        var seen = Pixels.Decode(File.ReadAllBytes(path));
        File.Delete(path);
        return seen;
    }

    /// <summary>How many pixels differ by more than the eye could see.</summary>
    public static int Differences(Pixels one, Pixels other) =>
        one.Data.Zip(other.Data).Count(pair => Distance(pair.First, pair.Second) > 24);

    /// <summary>A box around the middle of its ground, each side in a row of the picture of its own.</summary>
    public static PortableModel Box(Vector3 size, params Color[] colours)
    {
        // Halves, because the box reaches equally far to both sides in x and z, while its height
        // starts at 0.
        var (x, z) = (size.X / 2, size.Z / 2);
        // The bits of a corner's number choose its place: 1 for x, 2 for y, 4 for z. Corner 5 is 4
        // + 1, so it lies at (x, 0, z).
        Vector3[] corners =
        [
            .. Enumerable
                .Range(0, 8)
                .Select(i => new Vector3((i & 1) == 0 ? -x : x, (i & 2) == 0 ? 0 : size.Y, (i & 4) == 0 ? -z : z)),
        ];
        // The order is +x, -x, top, ground, +z, -z, and the colours given follow it. The corners
        // of each side go round so that the cross product of its first two edges points outwards;
        // another order would turn the side's front inwards.
        int[][] sides =
        [
            [1, 3, 7, 5],
            [0, 4, 6, 2],
            [2, 6, 7, 3],
            [0, 1, 5, 4],
            [4, 5, 7, 6],
            [0, 2, 3, 1],
        ];
        var material = new PortableMaterial
        {
            ShaderName = "Room/Toy",
            ColorR = 255,
            ColorG = 255,
            ColorB = 255,
            ColorA = 255,
        };
        material.SetTexture(new Pixels(1, colours.Length, colours), "colours");
        var model = new PortableModel
        {
            Meshes =
            [
                new()
                {
                    // Sides do not share corners, because each needs its own picture coordinates:
                    // 6 × 4 = 24 vertices and 6 × 6 = 36 indices. Side 1 uses vertices 4 to 7, as
                    // 4, 5, 6 and 4, 6, 7. Its v is 1.5 / 6, the middle of the second of six rows;
                    // a single colour fills them all.
                    Vertices = [.. sides.SelectMany(side => side.Select(corner => corners[corner]))],
                    UV = [.. sides.SelectMany((_, i) => Enumerable.Repeat(new Vector2(0.5f, (i + 0.5f) / 6), 4))],
                    Indices =
                    [
                        .. sides.SelectMany((_, i) => new[] { 0, 1, 2, 0, 2, 3 }.Select(c => (ushort)(i * 4 + c))),
                    ],
                    Submeshes = [new(0, 36, 0)],
                },
            ],
            Materials = [material],
            Nodes =
            [
                new()
                {
                    Name = "box",
                    HasMesh = true,
                    MaterialIDs = [0],
                },
            ],
        };
        return Stored(model);
    }

    /// <summary>As the program gets it: from a file.</summary>
    public static PortableModel Stored(PortableModel model)
    {
        // ToArray gives the written bytes wherever the stream stands, and the new stream starts
        // reading at 0.
        using var file = new MemoryStream();
        PortableModelSerialization.Serialize(model, file);
        var stored = new PortableModel();
        PortableModelSerialization.Deserialize(stored, new MemoryStream(file.ToArray()));
        return stored;
    }

    /// <summary>
    /// The sum over red, green and blue, from 0 to 765; alpha does not count. Eight off in each
    /// channel makes 24 and still passes as the same, 25 does not.
    /// </summary>
    private static int Distance(Color a, Color b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B);

    private sealed class Content : IHasContent
    {
        private readonly WorldView _view;

        /// <summary>
        /// The manager is not used here, but asking for it makes the container build it together
        /// with the content, before a test asks for it.
        /// </summary>
        public Content(WorldView view, StaticRenderManager _)
        {
            // The camera stands at the origin, among the things. Near is negative so that the
            // drawn depth reaches 50 to either side of that place.
            _view = view;
            (view.Camera.Place, view.Camera.Yaw, view.Camera.Pitch) = (new(0, 0, 0), 225, 35);
            (view.Camera.Near, view.Camera.Far) = (-50, 50);
        }

        Widget IHasContent.Content => _view;
    }
}
