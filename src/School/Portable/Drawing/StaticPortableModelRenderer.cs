/*
 * Bakes a model's meshes into the batches of StaticRenderManager and keeps one RenderObj for each
 * submesh. Make fills the list from a model whose textures and shaders are already built; Update,
 * Free and Raycast then work through these handles. The manager is looked up anew for each handle,
 * so Update and Free leave the batches alone once no scene is open.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>A model that stands still: each of its meshes directly below the root, whatever its node hangs on.</summary>
public sealed class StaticPortableModelRenderer
{
    private readonly List<RenderObj> _renderPipes = [];

    public IReadOnlyList<RenderObj> RenderPipes => _renderPipes;

    public void Make(IPortableModel model, Node rootTransform)
    {
        var manager = StaticRenderManager.Instance;
        RoomUtility.HardAssert(manager is not null, "There is no scene that draws things which stand still");
        for (var node = 0; node < model.GetNodesCount(); node++)
        {
            if (!model.NodeHasMesh(node))
                continue;
            var mesh = model.GetNodeMeshID(node);
            for (var submesh = 0; submesh < model.GetSubmeshCount(mesh); submesh++)
            {
                model.GetSubmesh(mesh, submesh, out var material, out _, out _);
                var obj = new RenderObj();
                // The mesh's whole vertex list goes in with each submesh, because the submesh's
                // indices count from the start of the mesh: 100 vertices with two submeshes take
                // up 200.
                manager!.AddRenderObj(
                    rootTransform.LocalToWorld,
                    model.GetNodeTransform(node),
                    model.GetVertices(mesh),
                    model.GetUV(mesh),
                    PortableModelUtil.u16toi32(model.GetRawSubmeshIndices(mesh, submesh)),
                    model.GetBuiltTexture(material),
                    model.GetBuiltShader(material)!,
                    obj
                );
                _renderPipes.Add(obj);
            }
        }
    }

    /// <summary>
    /// Takes the root's world matrix; each handle still holds its node's own transform from Make.
    /// </summary>
    public void Update(Matrix transform)
    {
        foreach (var obj in _renderPipes)
            StaticRenderManager.Instance?.UpdateRenderObject(transform, obj);
    }

    public void Free()
    {
        foreach (var obj in _renderPipes)
            StaticRenderManager.Instance?.RemoveRenderObj(obj);
        _renderPipes.Clear();
    }

    /// <summary>The first triangle hit in the model's own order, not the nearest.</summary>
    public bool Raycast(Ray ray, float distance, out float outDistance, out Vector3 outNormal)
    {
        foreach (var obj in _renderPipes)
        {
            // A run that was removed has no batch, and so nothing to hit.
            if (obj.Batch is not { } batch)
                continue;
            // Indices in the batch already include the vertex offset, and its vertices are in
            // world space, so the ray is used as it comes.
            for (var i = obj.IndexOffset; i < obj.IndexOffset + obj.IndexCount; i += 3)
            {
                var (a, b, c) = (Corner(batch, i), Corner(batch, i + 1), Corner(batch, i + 2));
                if (!RoomUtility.RayTriangle(ray, distance, a, b, c, out outDistance))
                    continue;
                outNormal = Vector3.Cross(b - a, c - a);
                return true;
            }
        }
        (outDistance, outNormal) = (0, Vector3.Zero);
        return false;

        static Vector3 Corner(RenderBatch batch, int index) => batch.Vertices[batch.Indices[index]];
    }
}
