/*
 * Shows one model in one of two ways: as a tree of nodes below the root, for what moves or has
 * effects, or as runs baked into shared batches. Make decides which; Update and Free then concern
 * the baked form only, as _staticRenderer is null for a tree. Raycast asks whichever form was
 * made, and the animation calls do nothing when no clip player was found.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>What is seen of one thing in the room.</summary>
public sealed class RoomObjectRenderer
{
    private const float FadeLength = 0.15f;

    private Node? _root;
    private StaticPortableModelRenderer? _staticRenderer;

    /// <summary>The first in the thing's tree; none when it stands still.</summary>
    public ClipPlayer? Animation { get; private set; }

    public RoomObjectVisualType VisualType { get; private set; }

    /// <summary>Shows a model, whose resources are built, below a node.</summary>
    public void Make(RoomObjectVisualType visualType, IPortableModel model, Node root)
    {
        _root = root;
        // The "and" binds tighter than the "or": AnimateIfAnimations needs at least one animation,
        // while a single effect makes a tree whatever type was asked for. AnimateIfAnimations with
        // neither is baked.
        if (
            visualType == RoomObjectVisualType.Animate
            || visualType == RoomObjectVisualType.AnimateIfAnimations && model.GetAnimationsCount() > 0
            || model.GetEffectsCount() > 0
        )
        {
            VisualType = RoomObjectVisualType.Animate;
            model.Spawn(root);
        }
        else
        {
            VisualType = RoomObjectVisualType.Inanimate;
            _staticRenderer = new StaticPortableModelRenderer();
            _staticRenderer.Make(model, root);
        }
        // Has to follow Spawn, as the clip player is sought in the tree below the root.
        Animation = root.Tree(onlyActive: true)
            .Select(node => node.Animation)
            .FirstOrDefault(found => found is not null);
    }

    /// <summary>To be called when the root has moved. A tree follows by itself.</summary>
    public void Update() => _staticRenderer?.Update(_root!.LocalToWorld);

    /// <summary>A tree goes with the root.</summary>
    public void Free() => _staticRenderer?.Free();

    public RoomObjectVisualType GetVisualType() => VisualType;

    /// <summary>Of a tree's plain meshes only; skins and sparks are not felt.</summary>
    public bool Raycast(Ray ray, float distance, out float outDistance, out Vector3 outNormal)
    {
        if (_staticRenderer is not null)
            return _staticRenderer.Raycast(ray, distance, out outDistance, out outNormal);

        // Ends at the first node hit in the order of the tree, which need not be the nearest.
        foreach (var node in _root?.Tree(onlyActive: true) ?? [])
        {
            if (
                node.Renderer is { } renderer and not Skin
                && RaycastMesh(ray, distance, renderer.Mesh, node.LocalToWorld, out outDistance, out outNormal)
            )
                return true;
        }
        (outDistance, outNormal) = (0, Vector3.Zero);
        return false;
    }

    public void PlayAnimation(string name) => Animation?.Play(name);

    public void PlayAnimationWithTag(string tag) => Animation?.PlayAnimationWithTag(tag, FadeLength);

    /// <summary>
    /// A ray that misses the box of the moved mesh skips its triangles. Corners are taken to world
    /// space before the test, so the ray and the distance must be in world units too.
    /// </summary>
    private static bool RaycastMesh(
        Ray ray,
        float distance,
        Mesh mesh,
        Matrix toWorld,
        out float outDistance,
        out Vector3 outNormal
    )
    {
        (outDistance, outNormal) = (0, Vector3.Zero);
        var box = mesh.Bounds.Moved(toWorld);
        if (!RoomUtility.RayAABB(ray, distance, (box.Min + box.Max) / 2, (box.Max - box.Min) / 2))
            return false;

        for (var submesh = 0; submesh < mesh.SubmeshCount; submesh++)
        {
            var corners = mesh.Triangles(submesh);
            for (var i = 0; i < corners.Length; i += 3)
            {
                var a = Vector3.Transform(mesh.Vertex(corners[i]), toWorld);
                var b = Vector3.Transform(mesh.Vertex(corners[i + 1]), toWorld);
                var c = Vector3.Transform(mesh.Vertex(corners[i + 2]), toWorld);
                if (!RoomUtility.RayTriangle(ray, distance, a, b, c, out outDistance))
                    continue;
                // Not of unit length: it is as long as twice the triangle's area, and the order of
                // the corners decides which way it points.
                outNormal = Vector3.Cross(b - a, c - a);
                return true;
            }
        }
        return false;
    }
}
