/*
 * Reads a glTF file and builds a PortableModel from its default scene. Read loads the file, the
 * constructor lists all nodes of that scene, and ToModel converts nodes, meshes, materials and
 * clips. The parts refer to each other by number: a node's ID is its index in _nodes, and a
 * material's is its index in _materials, which fills up while nodes and meshes are converted.
 * GltfClips works on the same node list, so its owners are the same IDs.
 */
using Microsoft.Xna.Framework;
using SharpGLTF.Schema2;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Portable;
using BoneWeight = Zorvishek.Engine.World.BoneWeight;

namespace Zorvishek.Models;

/// <summary>
/// Turns a glTF file into a model. The file is right-handed, the room is not: x changes its sign, in places, turns and
/// clips alike, and the corners of each triangle their order, so that its front stays the front.
/// </summary>
public sealed class GltfFile
{
    private readonly ModelRoot _file;
    /// <summary>
    /// Complete once the constructor is done, and not changed afterwards: parents, bones and clips
    /// are all found by their index here.
    /// </summary>
    private readonly List<Node> _nodes = [];
    private readonly List<Material> _materials = [];

    private GltfFile(ModelRoot file)
    {
        _file = file;
        foreach (var root in file.DefaultScene.VisualChildren)
            Collect(root);
    }

    public static PortableModel Read(string path) => new GltfFile(ModelRoot.Load(path)).ToModel();

    private PortableModel ToModel()
    {
        // Needed before the nodes, as each of them asks for the IDs of its clips.
        var clips = new GltfClips(_file, _nodes);
        // The initialisers run from top to bottom. Materials has to stay below Nodes and Meshes,
        // because IdOf adds to the list while those two are made; higher up, the list would still
        // be short or empty.
        return new PortableModel
        {
            Nodes = [.. _nodes.Select((node, id) => ToNode(node, id, clips))],
            Meshes = [.. _file.LogicalMeshes.Select(ToMesh)],
            Materials = [.. _materials.Select(ToMaterial)],
            Animations = clips.Animations,
        };
    }

    /// <summary>
    /// Depth first, so a parent gets a lower ID than its children.
    /// </summary>
    private void Collect(Node node)
    {
        _nodes.Add(node);
        foreach (var child in node.VisualChildren)
            Collect(child);
    }

    private PortableNode ToNode(Node node, int id, GltfClips clips)
    {
        var place = node.LocalTransform.GetDecomposed();
        // 0 is a real ID too, so ParentID and MeshID count only when HasParent and HasMesh are
        // true. MeshID fits because Meshes is made from the file's meshes in their own order. A
        // node is active unless its extras say "0" or "false"; without extras it is active.
        return new PortableNode
        {
            ID = id,
            Name = node.Name,
            LocalPosition = Mirror.Position(place.Translation),
            LocalRotation = Mirror.Rotation(place.Rotation),
            LocalScale = place.Scale,
            HasParent = node.VisualParent is not null,
            ParentID = node.VisualParent is { } parent ? _nodes.IndexOf(parent) : 0,
            HasMesh = node.Mesh is not null,
            MeshID = node.Mesh?.LogicalIndex ?? 0,
            MaterialIDs = [.. node.Mesh?.Primitives.Select(part => IdOf(part.Material)) ?? []],
            Animations = clips.Of(id),
            Active = node.Extras?["active"]?.ToString() is not ("0" or "false"),
        };
    }

    /// <summary>
    /// Whoever asks first gives a material its number, and later askers get the same one. Materials
    /// that no mesh uses are not listed and so do not reach the model.
    /// </summary>
    private int IdOf(Material material)
    {
        if (!_materials.Contains(material))
            _materials.Add(material);
        return _materials.IndexOf(material);
    }

    private PortableMesh ToMesh(Mesh mesh)
    {
        var (vertices, uv, weights) = (new List<Vector3>(), new List<Vector2>(), new List<BoneWeight>());
        var (indices, submeshes) = (new List<ushort>(), new List<Submesh>());
        foreach (var part in mesh.Primitives)
        {
            // The parts of a mesh share one list of vertices, but each counts its own from 0.
            // After a part of 100 vertices, index 2 of the next becomes 102.
            var first = vertices.Count;
            var start = indices.Count;
            var places = part.GetVertexAccessor("POSITION").AsVector3Array();
            vertices.AddRange(places.Select(Mirror.Position));
            // v is counted from the other end, so 0.25 becomes 0.75. A part without picture
            // coordinates gets zeros, which keeps this list as long as that of the vertices.
            uv.AddRange(
                part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array().Select(at => new Vector2(at.X, 1 - at.Y))
                    ?? places.Select(_ => Vector2.Zero)
            );
            if (part.GetVertexAccessor("JOINTS_0")?.AsVector4Array() is { } bones)
                weights.AddRange(bones.Zip(part.GetVertexAccessor("WEIGHTS_0").AsVector4Array(), ToWeight));
            // Checked before the indices are made, because the casts to ushort below would
            // otherwise wrap round silently and join the wrong corners.
            if (vertices.Count > ushort.MaxValue)
                throw new InvalidDataException($"The mesh {mesh.Name} has more than {ushort.MaxValue} vertices.");

            // The second and third corner change places, to make up for the mirrored x.
            foreach (var (a, b, c) in part.GetTriangleIndices())
                indices.AddRange([(ushort)(first + a), (ushort)(first + c), (ushort)(first + b)]);
            submeshes.Add(new((uint)start, (uint)(indices.Count - start), IdOf(part.Material)));
        }

        // In glTF the skin hangs on the node, not on the mesh, so the first node that shows this
        // mesh with a skin provides it. Without one, bones and bind poses stay empty.
        var skin = _nodes.FirstOrDefault(node => node.Mesh == mesh && node.Skin is not null)?.Skin;
        return new PortableMesh
        {
            Vertices = [.. vertices],
            UV = [.. uv],
            Indices = [.. indices],
            Submeshes = [.. submeshes],
            Weights = [.. weights],
            Bones = [.. skin?.Joints.Select(bone => _nodes.IndexOf(bone)) ?? []],
            BindPoses = [.. skin?.InverseBindMatrices.Select(pose => Mirror.Matrix(pose)) ?? []],
            RootBone = skin is null ? 0 : _nodes.IndexOf(skin.Skeleton ?? skin.Joints[0]),
            BaseAsset = mesh.Name,
        };
    }

    /// <summary>
    /// The file's joint numbers arrive as floats. They count within the skin's joints, and Bones
    /// and BindPoses keep that same order.
    /// </summary>
    private static BoneWeight ToWeight(System.Numerics.Vector4 bones, System.Numerics.Vector4 weights) =>
        new(weights, (int)bones.X, (int)bones.Y, (int)bones.Z, (int)bones.W);

    /// <summary>Our things shine by themselves: their light is in the picture.</summary>
    private static PortableMaterial ToMaterial(Material material)
    {
        // An emissive channel counts only if it has a texture; otherwise the base colour is used.
        var shining = material.FindChannel("Emissive") is { Texture: not null } channel
            ? channel
            : (MaterialChannel?)null;
        var shown = shining ?? material.FindChannel("BaseColor");
        // A glowing picture is shown untinted, hence white. Otherwise the base colour tints it, or
        // white if there is no such channel.
        var colour = shining is null ? new Color(shown?.Color ?? System.Numerics.Vector4.One) : Color.White;
        var made = new PortableMaterial
        {
            ColorR = colour.R,
            ColorG = colour.G,
            ColorB = colour.B,
            ColorA = colour.A,
            ShaderName = material.Alpha == AlphaMode.OPAQUE ? "Room/Toy" : "Room/Veil",
            BaseAsset = material.Name,
        };
        // Without a picture no texture is set, and the colour alone remains.
        if (shown?.Texture?.PrimaryImage is { } image)
            made.SetTexture(Pixels.Decode(image.Content.Content.ToArray()), image.Name);
        return made;
    }
}
