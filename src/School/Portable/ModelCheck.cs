/*
 * Walks through a model's meshes, the effects' own meshes and the nodes, and stops at the first
 * reference that leads nowhere. PortableModel runs it before it builds the first part, so that
 * what follows can use the numbers as places in lists without looking again. It changes nothing in
 * the model.
 */
namespace Zorvishek.School.Portable;

/// <summary>
/// Looks before a model is built whether all that it refers to is there, so that nobody behind needs to doubt it. A bone
/// may be none of the nodes; the root bone is looked at where it is needed.
/// </summary>
internal static class ModelCheck
{
    public static void Run(PortableModel model)
    {
        for (var i = 0; i < model.MeshCount; i++)
            Check(model.Meshes[i], $"Mesh {i}", model.MaterialCount, model.NodesCount);
        for (var i = 0; i < model.EffectsCount; i++)
        {
            // Such a mesh belongs to no list of the model: its material number only must not be
            // negative, and with 0 nodes its bones can only be -1.
            if (model.Effects[i] is { HasMesh: true, Mesh: { } mesh })
                Check(mesh, $"The mesh of effect {i}", int.MaxValue, 0);
        }
        for (var i = 0; i < model.NodesCount; i++)
        {
            var node = model.Nodes[i];
            var name = $"Node {i}";
            // Others refer to a node by its place in the list, so its own number has to be the
            // same.
            Require(node.ID == i, $"{name} says that it is number {node.ID}");
            // With parents first, one pass through the list meets each parent before its children,
            // and no circle can arise. Node 0 can therefore have no parent.
            Require(!node.HasParent || (uint)node.ParentID < i, $"{name} comes before its parent {node.ParentID}");
            Require(!node.HasMesh || (uint)node.MeshID < model.MeshCount, $"{name} shows no mesh: {node.MeshID}");
            RequireAll(node.MaterialIDs, model.MaterialCount, $"{name} has no material");
            RequireAll(node.Animations, model.AnimationsCount, $"{name} has no clip");
            RequireAll(node.Effects, model.EffectsCount, $"{name} has no effect");
            RequireAll(node.Audio, model.AudioCount, $"{name} has no sound");
        }
    }

    private static void Check(PortableMesh mesh, string name, int materials, int nodes)
    {
        foreach (var (offset, count, material) in mesh.Submeshes)
        {
            // Added as long, because two uints could wrap round: 4294967295 + 1 would be 0 and
            // pass.
            Require((long)offset + count <= mesh.IndexCount, $"{name} has no indices {offset} to {offset + count}");
            Require(count % 3 == 0, $"{name} has a triangle with {count % 3} corners");
            Require((uint)material < materials, $"{name} has no material {material}");
        }
        Require(mesh.Indices.All(index => index < mesh.VertexCount), $"{name} has triangles without vertices");
        Require(mesh.Bones.All(bone => bone >= -1 && bone < nodes), $"{name} has bones that are no nodes");
    }

    private static void RequireAll(int[] ids, int count, string fault)
    {
        // As a uint, a negative id becomes huge, -1 turning into 4294967295, so one comparison
        // covers both ends.
        foreach (var id in ids)
            Require((uint)id < count, $"{fault} {id}");
    }

    private static void Require(bool isSound, string fault) =>
        RoomUtility.HardAssert(isSound, $"The model is damaged: {fault}");
}
