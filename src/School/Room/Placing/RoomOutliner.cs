using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Has a line drawn around the thing that is being placed, but not around its shade. It is red where the thing can't stay.
/// </summary>
public sealed class RoomOutliner(MeshOutliner outliner, IRoomManipulator manipulator) : IFrameStep
{
    private const string Shade = "Shadow";

    private static readonly Color s_fits = new(0x7D, 0xDF, 0x66);
    private static readonly Color s_doesNotFit = new(0xF1, 0x50, 0x5E);

    void IFrameStep.OnFrame()
    {
        if (manipulator.GetTarget() is not RoomObject { } target || target.GetTransform() is not { } root)
            return;
        outliner.Colour = manipulator.IsFitting ? s_fits : s_doesNotFit;
        if (target.GetRenderer()?.VisualType == RoomObjectVisualType.Inanimate)
            OutlineModel(target.GetPrototype()!.GetModel()!, root);
        else
            OutlineTree(root);
    }

    private void OutlineModel(IPortableModel model, Node root)
    {
        for (var node = 0; node < model.GetNodesCount(); node++)
        {
            if (!model.NodeHasMesh(node) || model.GetNodeName(node) == Shade)
                continue;
            var mesh = model.GetBuiltMesh(model.GetNodeMeshID(node))!;
            for (var i = 0; i < mesh.SubmeshCount; i++)
            {
                Texture2D? texture =
                    i < model.GetNodeMaterialsCount(node) && model.GetNodeMaterialID(node, i) is >= 0 and var material
                        ? model.GetBuiltTexture(material)
                        : null;
                outliner.DrawMesh(model.GetNodeTransform(node) * root.LocalToWorld, mesh, texture, i);
            }
        }
    }

    private void OutlineTree(Node root)
    {
        foreach (var node in root.Tree(onlyActive: true))
        {
            if (node.Renderer is not { Materials: [var first, ..] } shown || shown is Skin || node.Name == Shade)
                continue;
            for (var i = 0; i < shown.Mesh.SubmeshCount; i++)
                outliner.DrawMesh(node.LocalToWorld, shown.Mesh, first.MainTexture, i);
        }
    }
}
