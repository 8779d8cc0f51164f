/*
 * Adds a soft shade to a room thing's model as one more node, mesh and material. AddTo turns away
 * kinds that get none, Footprint measures the parts near the ground, Sheet lays a grid of sixteen
 * vertices over that box, and Shade paints the picture. Sheet and Shade must agree: the picture
 * holds a single corner of the fade, clear at pixel 0 and full at pixel 31, and Lines mirrors it
 * onto all sides.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.Models;

/// <summary>
/// The soft, violet shade under what stands: a sheet on the ground whose edges fade over the same breadth on all sides,
/// so that one small picture serves all things.
/// </summary>
internal static class GroundShade
{
    /// <summary>
    /// Beyond is less than Soft, so on a wide thing the fade starts 0.22 outside the feet and
    /// reaches full strength 0.12 inside them.
    /// </summary>
    private const float Soft = 0.34f;
    private const float Beyond = 0.22f;
    private const float Height = 0.07f;
    private const float Strength = 0.22f;
    private const int Side = 32;

    private static readonly Color s_violet = new(84, 48, 124);

    public static void AddTo(RoomObjectPrototype kind)
    {
        if (
            kind.Category is (int)RoomObjectMainCategory.Repeairs or (int)RoomObjectMainCategory.Hidden
            && kind.Name != "trash"
        )
            return;
        var model = kind.Model!;
        if (Footprint(model) is not { } foot)
            return;

        // The counts are read before each list grows, so they are the indexes that the new entries
        // get. Materials must grow last, since Sheet still takes MaterialCount as the index of the
        // shade.
        model.Nodes =
        [
            .. model.Nodes,
            new PortableNode
            {
                ID = model.NodesCount,
                Name = "Shadow",
                HasMesh = true,
                MeshID = model.MeshCount,
                MaterialIDs = [model.MaterialCount],
            },
        ];
        model.Meshes = [.. model.Meshes, Sheet(foot, model.MaterialCount)];
        model.Materials = [.. model.Materials, Shade()];
    }

    /// <summary>The feet, and the ground that they stand on; none for what hangs or lies flat.</summary>
    private static BoundingBox? Footprint(PortableModel model)
    {
        var points = Enumerable
            .Range(0, model.NodesCount)
            .Where(id => model.Nodes[id].HasMesh && IsSeen(model, id))
            .SelectMany(id => Placed(model, id))
            .ToArray();
        var (low, high) = (points.Min(p => p.Y), points.Max(p => p.Y));
        var ground = MathF.Round(low);
        // A lowest point at 0.3 rounds to ground 0 and lies above 0.05, so the thing hangs; a rug
        // from 0 to 0.04 stays under 0.1 and is flat.
        if (low > ground + 0.05f || high < ground + 0.1f)
            return null;
        // Higher points are left out, so a table gets the shade of its legs and not of a wider
        // top.
        var feet = BoundingBox.CreateFromPoints(points.Where(p => p.Y < ground + 0.6f));
        return new(
            new(feet.Min.X - Beyond, ground + Height, feet.Min.Z - Beyond),
            new(feet.Max.X + Beyond, ground + Height, feet.Max.Z + Beyond)
        );
    }

    private static bool IsSeen(PortableModel model, int id)
    {
        var node = model.Nodes[id];
        return node.Active && (!node.HasParent || IsSeen(model, node.ParentID));
    }

    private static IEnumerable<Vector3> Placed(PortableModel model, int id)
    {
        // Vector3.Transform applies the leftmost matrix first, so the node's own transform comes
        // before its parent's, and so on up to the root.
        var place = model.GetNodeTransform(id);
        for (var node = model.Nodes[id]; node.HasParent; node = model.Nodes[node.ParentID])
            place *= model.GetNodeTransform(node.ParentID);
        return model.Meshes[model.Nodes[id].MeshID].Vertices.Select(v => Vector3.Transform(v, place));
    }

    private static PortableMesh Sheet(BoundingBox foot, int material)
    {
        var across = Lines(foot.Min.X, foot.Max.X);
        var along = Lines(foot.Min.Z, foot.Max.Z);
        // Vertices run along x first, four to a row, and UV must keep that order. Cell 5 starts at
        // vertex 1 * 4 + 2 = 6 and gives the triangles 6, 10, 11 and 6, 11, 7.
        var mesh = new PortableMesh
        {
            Vertices = [.. along.SelectMany(z => across.Select(x => new Vector3(x.At, foot.Min.Y, z.At)))],
            UV = [.. along.SelectMany(z => across.Select(x => new Vector2(x.Inside, z.Inside)))],
            Indices =
            [
                .. Enumerable
                    .Range(0, 9)
                    .Select(i => i / 3 * 4 + i % 3)
                    .SelectMany(i => (int[])[i, i + 4, i + 5, i, i + 5, i + 1])
                    .Select(i => (ushort)i),
            ],
        };
        mesh.Submeshes = [new(0, (uint)mesh.IndexCount, material)];
        return mesh;
    }

    private static (float At, float Inside)[] Lines(float low, float high)
    {
        // A breadth of 0.44 gives soft = 0.22 and a share of 0.65: the two inner lines meet, and
        // the fade stops short of full strength rather than getting steeper.
        var soft = Math.Min(Soft, (high - low) / 2);
        var (edge, inside) = (Middle(0), Middle(soft / Soft));
        return [(low, edge), (low + soft, inside), (high - soft, inside), (high, edge)];

        // of the outermost pixels, for beyond them begins another picture
        static float Middle(float share) => (0.5f + share * (Side - 1)) / Side;
    }

    private static PortableMaterial Shade()
    {
        var picture = new Pixels(Side, Side);
        for (var y = 0; y < Side; y++)
        {
            for (var x = 0; x < Side; x++)
                picture[x, y] = new Color(s_violet, Smooth(x) * Smooth(y) * Strength);
        }
        var material = new PortableMaterial
        {
            ColorR = 255,
            ColorG = 255,
            ColorB = 255,
            ColorA = 255,
            ShaderName = "Room/Veil",
        };
        material.SetTexture(picture, "shade");
        return material;

        static float Smooth(int i)
        {
            var k = i / (Side - 1f);
            return k * k * (3 - 2 * k);
        }
    }
}
