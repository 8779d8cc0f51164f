/*
 * Turns a live tree of nodes into a PortableModel and brings textures into the form that a model
 * carries. PortableFromTransform first gathers the renderers, materials, nodes and effects into
 * lists, and only then makes the parts. The parts refer to each other by places in these lists, so
 * the lists must be complete by then and keep their order. The texture methods change the material
 * they are given, and they need its pixels, so they belong before the model is built.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>One thing that is drawn in a tree, and its materials as places in the model's list.</summary>
public readonly record struct ModelMeshLink(MeshRenderer Renderer, Mesh Mesh, int[] Materials)
{
    /// <summary>
    /// Empty for a renderer that is no skin, so its mesh gets no bones.
    /// </summary>
    public IReadOnlyList<Node?> Bones => (Renderer as Skin)?.Bones ?? [];
    public Node? RootBone => (Renderer as Skin)?.RootBone;
}

public static partial class PortableModelUtil
{
    /// <summary>
    /// Makes a model of what hangs below a node. Clips are not taken over. It shows its nodes only once it has been
    /// written and read: a model made in memory is shown as its meshes alone.
    /// </summary>
    public static PortableModel PortableFromTransform(Node root)
    {
        var links = new List<ModelMeshLink>();
        var materials = new List<Material>();
        var tree = root.Tree().ToList();
        // Plain meshes come first and skins last, since false sorts before true; within each group
        // the order of the tree stays. A link's place here becomes the MeshID of its node. Nodes
        // without a renderer, or with one of another kind, drop out.
        foreach (var renderer in tree.Select(node => node.Renderer).OfType<MeshRenderer>().OrderBy(r => r is Skin))
            LinkRenderer(links, materials, renderer.Mesh, renderer);

        var nodes = tree.Skip(1).ToList(); // parents come before their children
        var effects = tree.SelectMany(node => node.Effects).ToList();
        // Meshes and nodes are made in the order of their lists, so the id that Select counts is
        // the node's place, as ModelCheck demands.
        return new PortableModel
        {
            Meshes = [.. links.Select(link => MeshToPortableMesh(link, nodes))],
            Materials = [.. materials.Select(MaterialToPortableMaterial)],
            Effects = [.. effects.Select(ToPortable)],
            Nodes = [.. nodes.Select((node, id) => ToPortable(node, id, nodes, links, effects))],
        };
    }

    /// <summary>
    /// Adds a link for the renderer and those of its materials that the list doesn't have yet.
    /// Starting from an empty list, the materials wood, glass, wood leave two entries and the link
    /// [0, 1, 0]. A mesh that two renderers show gets two links, and so is stored twice.
    /// </summary>
    public static void LinkRenderer(
        List<ModelMeshLink> links,
        List<Material> materials,
        Mesh mesh,
        MeshRenderer renderer
    )
    {
        foreach (var material in renderer.Materials)
        {
            RoomUtility.HardAssert(material is not null, "Material is null!");
            if (!materials.Contains(material!))
                materials.Add(material!);
        }
        // Looked up only after the loop, when each of the renderer's materials is sure to be in
        // the list; an earlier lookup could give -1.
        links.Add(new(renderer, mesh, Array.ConvertAll(renderer.Materials, materials.IndexOf)));
    }

    /// <summary>
    /// Joins the triangles of all submeshes into one list of indices and notes where each run lies.
    /// The link must have a material for each submesh, or the lookup throws.
    /// </summary>
    public static PortableMesh MeshToPortableMesh(ModelMeshLink link, List<Node> nodes)
    {
        var mesh = link.Mesh;
        var indices = new List<int>();
        var submeshes = new Submesh[mesh.SubmeshCount];
        for (var i = 0; i < submeshes.Length; i++)
        {
            var run = mesh.Triangles(i);
            // The offset is taken before the run is added: runs of 6 and 3 indices get the offsets
            // 0 and 6.
            submeshes[i] = new((uint)indices.Count, (uint)run.Length, link.Materials[i]);
            indices.AddRange(run);
        }
        // A bone that is not among the nodes becomes -1, just like a missing one. The root bone is
        // different: none at all gives 0, and one that is not among the nodes gives -1.
        return new PortableMesh
        {
            Vertices = [.. Enumerable.Range(0, mesh.VertexCount).Select(mesh.Vertex)],
            UV = [.. Enumerable.Range(0, mesh.VertexCount).Select(mesh.UV)],
            Indices = i32tou16array([.. indices]),
            Submeshes = submeshes,
            Weights = mesh.Weights,
            BindPoses = mesh.BindPoses,
            Bones = [.. link.Bones.Select(bone => bone is null ? -1 : nodes.IndexOf(bone))],
            RootBone = link.RootBone is null ? 0 : nodes.IndexOf(link.RootBone),
            BaseAsset = mesh.Name,
        };
    }

    public static PortableMaterial MaterialToPortableMaterial(Material material)
    {
        RGBA32FtoRGBAU8(material.Color, out var r, out var g, out var b, out var a);
        var made = new PortableMaterial
        {
            ColorR = r,
            ColorG = g,
            ColorB = b,
            ColorA = a,
            ShaderName = material.Shader.Name,
        };
        TextureToMaterial(made, material.MainTexture);
        return made;
    }

    /// <summary>Nothing takes the material's texture away.</summary>
    public static void TextureToMaterial(PortableMaterial material, Texture2D? texture)
    {
        if (texture is null)
        {
            // The size has to go to 0 together with the data, or writing the material would fail
            // for want of its pixels.
            material.HasTexture = false;
            (material.TextureWidth, material.TextureHeight, material.TextureSize) = (0, 0, 0);
            (material.TextureHash, material.TextureFormat) = (0, 0);
            (material.TextureData, material.BaseTextureAsset) = (null, null);
            return;
        }
        // Made in the size of the texture, because GetData fills an array that is already there.
        var pixels = new Pixels(texture.Width, texture.Height);
        if (texture is RenderTarget2D)
            pixels = Pixels.Read(texture); // painted ones begin at the top, those of models at the bottom
        else
            texture.GetData(pixels.Data);
        // SetTexture leaves the hash alone, so it is set separately. It starts at 17 and takes in
        // letter by letter: "ab" gives 17 * 31 + 97 = 624, then 624 * 31 + 98 = 19442. Without a
        // name it stays 17.
        material.SetTexture(pixels, texture.Name);
        // the runtime's own hash is another one in each run
        material.TextureHash = (texture.Name ?? "").Aggregate(17, (hash, letter) => hash * 31 + letter);
    }

    /// <summary>Brings the pixels into the one order that everybody can show.</summary>
    public static void ConvertTextureFormat(PortableMaterial material)
    {
        if (!material.HasTexture)
            return;
        // Building lets the pixels go but leaves HasTexture true, so a material that is already
        // built ends here.
        RoomUtility.HardAssert(
            material.TextureData is { Length: > 0 },
            "Failed to convert texture because texture data is null or empty!"
        );
        var pixels = TextureFormats.ToRgba(material.TextureData!, material.TextureFormat);
        RoomUtility.HardAssert(
            pixels.Length > 0,
            "Failed to decompress the texture! GetPixels32 returned null or zero length array of data"
        );
        (material.TextureData, material.TextureSize) = (pixels, pixels.Length);
        // Data, size and format change together: writing compares the size with the data, and a
        // second conversion goes by the new format. Width and height stay.
        material.TextureFormat = TextureFormats.Rgba;
    }

    /// <summary>
    /// Materials without a texture are passed over. If one fails, those before it stay converted.
    /// </summary>
    public static void ConvertTextureFormat(PortableModel model)
    {
        foreach (var material in model.Materials)
            ConvertTextureFormat(material);
    }

    /// <summary>
    /// A ushort holds 0 to 65535, and an index takes two bytes in the stream.
    /// </summary>
    public static ushort[] i32tou16array(int[] array) => Array.ConvertAll(array, value => (ushort)value);

    /// <summary>
    /// Expects parts from 0 to 1 and cuts the fraction off instead of rounding: 0.5 gives 127.5 and
    /// so 127, while 1 gives 255.
    /// </summary>
    public static void RGBA32FtoRGBAU8(Vector4 color, out byte r, out byte g, out byte b, out byte a) =>
        (r, g, b, a) = (
            (byte)(int)(color.X * 255),
            (byte)(int)(color.Y * 255),
            (byte)(int)(color.Z * 255),
            (byte)(int)(color.W * 255)
        );

    private static PortableVFX ToPortable(ParticleSystem system)
    {
        var made = new PortableVFX();
        // The mesh and material are made for this effect alone and don't enter the model's lists.
        // The link gets a plain renderer of its own, which has no bones, so the list of nodes can
        // be empty; its material number 0 is no place in the model's list.
        made.FromParticleSystem(
            system,
            system.Look.Mesh is { } mesh ? MeshToPortableMesh(new(new(mesh), mesh, [0]), []) : null,
            system.Look.Material is { } material ? MaterialToPortableMaterial(material) : null
        );
        return made;
    }

    private static PortableNode ToPortable(
        Node node,
        int id,
        List<Node> nodes,
        List<ModelMeshLink> links,
        List<ParticleSystem> effects
    )
    {
        // The root is not in the list, so its children get -1 here and become nodes without a
        // parent.
        var parent = nodes.IndexOf(node.Parent!);
        // Gives -1 for a node that has no renderer or one that draws no mesh, as links hold mesh
        // renderers only. HasMesh is then false and MeshID is raised to 0.
        var link = links.FindIndex(link => link.Renderer == node.Renderer);
        // Clips and sounds are not set here, so a node made from a tree keeps what PortableNode
        // starts with.
        return new PortableNode
        {
            ID = id,
            Name = node.Name,
            LocalPosition = node.LocalPosition,
            LocalRotation = node.LocalRotation,
            LocalScale = node.LocalScale,
            HasParent = parent >= 0,
            ParentID = parent,
            HasMesh = link >= 0,
            MeshID = Math.Max(0, link),
            MaterialIDs = link >= 0 ? links[link].Materials : [],
            Effects = [.. node.Effects.Select(effect => effects.IndexOf(effect))],
            Active = node.Active,
        };
    }
}
