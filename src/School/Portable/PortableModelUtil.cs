/*
 * Turns a loaded model into engine nodes below a target node. ToSceneObject first has the model
 * build its resources, because the later steps only read the built meshes, materials and clips. A
 * model of an early version, or one without nodes, becomes a flat row of children, one for each
 * mesh. Otherwise MakeNodesTree sets up the whole tree, and Furnish then hangs renderers, clips
 * and effects on it, finding each node by its ID.
 */
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>Models to what is seen in the world, and back.</summary>
public static partial class PortableModelUtil
{
    private const int FirstVersionWithNodes = 6;

    public static void ToSceneObject(PortableModel model, Node target)
    {
        model.BuildResources();
        if (model.DeserialziedVersion < FirstVersionWithNodes || model.NodesCount == 0)
        {
            foreach (var mesh in model.Meshes)
            {
                Material[] materials = [.. mesh.Submeshes.Select(run => BuiltMaterial(model, run.MaterialId))];
                target.Add(new Node("_mesh") { Renderer = new MeshRenderer(mesh.BuiltMesh!, materials) });
            }
            return;
        }

        // The tree must be complete before any node is furnished, since a skin may name bones that
        // stand anywhere in the list.
        MakeNodesTree(model, target, out var nodes);
        foreach (var node in model.Nodes)
            Furnish(model, node, nodes);
    }

    public static void MakeNodesTree(PortableModel model, Node root, out Node[] transforms)
    {
        transforms = new Node[model.NodesCount];
        // A parent is looked up among the nodes already made, so it must stand earlier in the list
        // than its children; a later one would still be null here.
        for (var i = 0; i < transforms.Length; i++)
        {
            var node = model.Nodes[i];
            transforms[i] = new Node(node.Name ?? "")
            {
                LocalPosition = node.LocalPosition,
                LocalRotation = node.LocalRotation,
                LocalScale = node.LocalScale,
                Active = node.Active,
            };
            (node.HasParent ? transforms[node.ParentID] : root).Add(transforms[i]);
        }
    }

    public static int[] u16toi32(ushort[] array) => Array.ConvertAll(array, value => (int)value);

    private static void Furnish(PortableModel model, PortableNode node, Node[] nodes)
    {
        var made = nodes[node.ID];
        if (node.HasMesh)
        {
            var mesh = model.Meshes[node.MeshID];
            Material[] materials = [.. node.MaterialIDs.Select(id => BuiltMaterial(model, id))];
            made.Renderer =
                mesh.BindPosesCount > 0 && mesh.BonesCount > 0
                    ? PutOn(mesh, nodes, materials)
                    : new MeshRenderer(mesh.BuiltMesh!, materials);
        }

        if (node.AnimationsCount > 0)
        {
            made.Animation = new ClipPlayer(made);
            // Play is called for each clip as it is added, so the last one is started last, while
            // Default becomes the first.
            foreach (var id in node.Animations)
            {
                var clip = model.Animations[id].BuiltAnimation!;
                made.Animation.Add(clip);
                made.Animation.Play(clip.Name);
            }
            made.Animation.Default = made.Animation.Clips[0];
        }

        foreach (var id in node.Effects)
        {
            var effect = new ParticleSystem(made);
            made.Effects.Add(effect);
            model.Effects[id].ToParticleSystem(effect);
        }
    }

    private static Skin PutOn(PortableMesh mesh, Node[] nodes, Material[] materials)
    {
        // The cast also catches negative numbers: -1 becomes 4294967295, which is beyond any
        // length.
        RoomUtility.HardAssert(
            (uint)mesh.RootBone < nodes.Length,
            $"Root bone {mesh.RootBone} is out of the range of bones ({nodes.Length})"
        );
        // A negative bone stays in the list as null, so that the places of the bones after it
        // don't shift.
        Node?[] bones = [.. mesh.Bones.Select(bone => bone < 0 ? null : nodes[bone])];
        return new Skin(mesh.BuiltMesh!, bones, nodes[mesh.RootBone], materials);
    }

    private static Material BuiltMaterial(PortableModel model, int id) => model.Materials[id].BuiltMaterial!;
}
