using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>Shows a mesh with a material for each submesh; the last one serves those left over.</summary>
public class MeshRenderer(Mesh mesh, params Material[] materials) : Visual
{
    private Matrix? _toWorld;

    public Mesh Mesh { get; } = mesh;
    public Material[] Materials { get; } = materials;

    internal override bool Follow(Node node, WorldCamera camera)
    {
        var now = node.LocalToWorld;
        if (_toWorld == now)
            return false;
        _toWorld = now;
        Box = Mesh.Bounds.Moved(now);
        return true;
    }

    internal override void Draw(WorldPainter painter) => Draw(painter, Mesh, _toWorld ?? Matrix.Identity);

    private protected void Draw(WorldPainter painter, Mesh shown, Matrix toWorld)
    {
        for (var i = 0; i < shown.SubmeshCount && Materials.Length > 0; i++)
            painter.Add(shown, i, Materials[Math.Min(i, Materials.Length - 1)], toWorld);
    }
}
