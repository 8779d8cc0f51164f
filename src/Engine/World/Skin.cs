/*
 * Poses a mesh on the CPU: Follow works out one matrix per bind pose, moves each vertex by its
 * weighted bones and writes the result into a mesh of its own, which Draw shows. When no matrix
 * has changed, the last pose stays.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>How much each of four bones pulls at a vertex.</summary>
public record struct BoneWeight(Vector4 Weights, int Bone0, int Bone1, int Bone2, int Bone3);

/// <summary>A mesh that follows bones. A bone that is missing, or has gone, holds its part where the root bone is.</summary>
public sealed class Skin(Mesh mesh, Node?[] bones, Node rootBone, params Material[] materials)
    : MeshRenderer(mesh, materials),
        IDisposable
{
    private readonly Mesh _posed = new();
    private readonly Matrix[] _moves = new Matrix[mesh.BindPoses.Length];
    private readonly Vector3[] _vertices = new Vector3[mesh.VertexCount];
    private bool _isPosed;

    public IReadOnlyList<Node?> Bones => bones;
    public Node RootBone => rootBone;

    public void Dispose() => _posed.Dispose();

    internal override bool Follow(Node node, WorldCamera camera)
    {
        var hasMoved = !_isPosed;
        for (var i = 0; i < _moves.Length; i++)
        {
            var bone = i < bones.Length && bones[i] is { IsDestroyed: false } found ? found : rootBone;
            var move = Mesh.BindPoses[i] * bone.LocalToWorld;
            // No early exit from the loop: each matrix has to be stored for the next comparison.
            hasMoved |= move != _moves[i];
            _moves[i] = move;
        }
        if (!hasMoved)
            return false;

        for (var i = 0; i < _vertices.Length; i++)
            _vertices[i] = Moved(Mesh.Vertex(i), i < Mesh.Weights.Length ? Mesh.Weights[i] : default);
        // The first pose copies the whole mesh; later ones replace only the vertices.
        if (_isPosed)
            _posed.MoveVertices(_vertices);
        else
            Mesh.CopyTo(_posed, _vertices);
        _isPosed = true;
        Box = _posed.Bounds;
        return true;
    }

    /// <summary>
    /// The bones have already carried the vertices into the world, so no further matrix applies.
    /// </summary>
    internal override void Draw(WorldPainter painter) => Draw(painter, _posed, Matrix.Identity);

    private Vector3 Moved(Vector3 vertex, BoneWeight pulled)
    {
        var (weights, a, b, c, d) = pulled;
        return Pull(a, weights.X) + Pull(b, weights.Y) + Pull(c, weights.Z) + Pull(d, weights.W);

        // Cast to uint, a negative index becomes huge, so one comparison turns away both ends: -1
        // becomes 4294967295.
        Vector3 Pull(int bone, float weight) =>
            weight == 0 || (uint)bone >= _moves.Length
                ? Vector3.Zero
                : Vector3.Transform(vertex, _moves[bone]) * weight;
    }
}
