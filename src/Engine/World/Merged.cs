using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.World;

/// <summary>
/// Small meshes that look alike, laid together for one stroke. The parts of a pet are few triangles each, and a stroke
/// costs more than all of them.
/// </summary>
internal sealed class Merged(Material material)
{
    /// <summary>Larger ones are better drawn as they lie on the graphics card.</summary>
    public const int MostIndices = 9000;

    private VertexPositionColorTexture[] _corners = [];
    private int[] _indices = [];
    private int _cornerCount;
    private int _indexCount;

    public Material Material => material;

    public bool IsEmpty => _indexCount == 0;

    public void Clear() => (_cornerCount, _indexCount) = (0, 0);

    public void Add(Mesh mesh, int firstIndex, int indexCount, Matrix toWorld)
    {
        var corners = mesh.Corners;
        Reserve(ref _corners, _cornerCount + corners.Length);
        Reserve(ref _indices, _indexCount + indexCount);
        for (var i = 0; i < corners.Length; i++)
        {
            ref var corner = ref _corners[_cornerCount + i];
            corner = corners[i];
            corner.Position = Vector3.Transform(corner.Position, toWorld);
        }
        foreach (var index in mesh.Indices.Slice(firstIndex, indexCount))
            _indices[_indexCount++] = _cornerCount + index;
        _cornerCount += corners.Length;
    }

    public void Draw(GraphicsDevice device)
    {
        device.DrawUserIndexedPrimitives(
            PrimitiveType.TriangleList,
            _corners,
            0,
            _cornerCount,
            _indices,
            0,
            _indexCount / 3
        );
    }

    private static void Reserve<T>(ref T[] array, int length)
    {
        if (array.Length < length)
            Array.Resize(ref array, Math.Max(length, array.Length * 2));
    }
}
