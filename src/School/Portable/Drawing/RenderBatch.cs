/*
 * Joins the geometry of many things into one mesh whose vertices are already in world space. Each
 * RenderObj owns one run of vertices and one of indices, and these runs lie in the order of
 * Objects. Add and Remove only change the lists and set Dirty; Draw then calls UpdateBuffer before
 * it paints. Move rewrites a run in place, and sends just that run to the mesh when nothing else
 * is pending.
 */
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Zorvishek.Engine;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>Things with one shader and one page of textures, baked into the world as one mesh.</summary>
public sealed class RenderBatch(Shader shader, AtlasPage? page) : IDisposable
{
    /// <summary>Its corner and size when there is no texture: all is white there.</summary>
    private static readonly Vector4 s_noTexture = new(1, 1, 0, 0);

    // the edge of a cell blends into its neighbour
    private const float Edge = 0.008f;

    public List<Vector3> Vertices { get; } = [];
    public List<Vector2> UV { get; } = [];
    public List<int> Indices { get; } = [];
    public AtlasPage? AtlasPage => page;
    public Shader Shader => shader;
    public Mesh OutgoingMesh { get; } = new();
    public Material OutgoingMaterial { get; } = new(shader) { MainTexture = page?.Texture };

    /// <summary>Things came or went since the mesh was made.</summary>
    public bool Dirty { get; private set; }

    /// <summary>In the order they were added, which is that of their runs.</summary>
    public List<RenderObj> Objects { get; } = [];

    /// <summary>
    /// There must be as many uv as vertices, because one offset and count serve both lists.
    /// </summary>
    public void Add(
        RenderObj obj,
        Matrix transform,
        Matrix localTransform,
        ReadOnlySpan<Vector3> vertices,
        ReadOnlySpan<Vector2> uv,
        ReadOnlySpan<int> indices,
        Vector4? cell
    )
    {
        var baked = localTransform * transform;
        (obj.VertexOffset, obj.VertexCount) = (Vertices.Count, vertices.Length);
        (obj.IndexOffset, obj.IndexCount) = (Indices.Count, indices.Length);
        (obj.LocalTransform, obj.InverseTransform) = (localTransform, Matrix.Invert(baked));
        (obj.Batch, obj.Index) = (this, Objects.Count);
        Objects.Add(obj);

        var (x, y, width, height) = cell ?? s_noTexture;
        foreach (var vertex in vertices)
            Vertices.Add(Vector3.Transform(vertex, baked));
        // Keeps u and v within 0.008 to 0.992 of the cell and turns v over. In a cell at (0.125,
        // 0.5) of size 0.125, uv (0, 0) becomes (0.126, 0.624). Without a texture the size is 0,
        // so each vertex gets (1, 1).
        foreach (var (u, v) in uv)
            UV.Add(new(x + width * Math.Clamp(u, Edge, 1 - Edge), y + height * (1 - Math.Clamp(v, Edge, 1 - Edge))));
        foreach (var index in indices)
            Indices.Add(obj.VertexOffset + index);
        Measure(obj);
        Dirty = true;
    }

    public void Move(RenderObj obj, Matrix transform)
    {
        var baked = obj.LocalTransform * transform;
        // The vertices as given are not kept: the old inverse takes the baked ones back, then the
        // new matrix places them.
        var move = obj.InverseTransform * baked;
        foreach (ref var vertex in VerticesOf(obj))
            vertex = Vector3.Transform(vertex, move);
        obj.InverseTransform = Matrix.Invert(baked);
        Measure(obj);
        // A dirty mesh may still have the old layout, where these offsets would not fit; the next
        // Draw sends everything anyway.
        if (!Dirty)
            OutgoingMesh.MoveVertices(VerticesOf(obj), obj.VertexOffset);
    }

    public void Remove(RenderObj obj)
    {
        Vertices.RemoveRange(obj.VertexOffset, obj.VertexCount);
        UV.RemoveRange(obj.VertexOffset, obj.VertexCount);
        Indices.RemoveRange(obj.IndexOffset, obj.IndexCount);
        // Later runs must follow their vertices down. After 4 vertices are removed at offset 8, an
        // index of 12 becomes 8.
        foreach (ref var index in CollectionsMarshal.AsSpan(Indices)[obj.IndexOffset..])
            index -= obj.VertexCount;
        Objects.RemoveAt(obj.Index);
        foreach (var behind in Objects.Skip(obj.Index))
        {
            behind.Index--;
            behind.VertexOffset -= obj.VertexCount;
            behind.IndexOffset -= obj.IndexCount;
        }
        if (Indices.Exists(index => (uint)index >= Vertices.Count))
            ProgramLog.Write(LogKind.Error, "Invalid index");

        // Cleared last, since the steps above still need the offsets.
        obj.Batch = null;
        (obj.VertexOffset, obj.VertexCount, obj.IndexOffset, obj.IndexCount) = (0, 0, 0, 0);
        Dirty = true;
    }

    public void UpdateBuffer()
    {
        OutgoingMesh.SetVertices(CollectionsMarshal.AsSpan(Vertices), CollectionsMarshal.AsSpan(UV));
        OutgoingMesh.SetTriangles(CollectionsMarshal.AsSpan(Indices));
        Dirty = false;
    }

    /// <summary>Draws what may be seen. Neighbours in the lists go together, so a whole room is one stroke.</summary>
    public void Draw(WorldPainter painter)
    {
        if (Dirty)
            UpdateBuffer();
        var (first, end) = (0, 0);
        // Joins visible neighbours into one run. With index counts 6, 12 and 6 and the middle
        // thing hidden, the third starts at 18 while end is 6, so indices 0 to 5 are drawn and a
        // new run begins at 18. The last run is drawn after the loop.
        foreach (var obj in Objects)
        {
            if (!painter.Sees(obj.Box))
                continue;
            if (obj.IndexOffset != end)
            {
                painter.Add(OutgoingMesh, first, end - first, OutgoingMaterial, Matrix.Identity);
                first = obj.IndexOffset;
            }
            end = obj.IndexOffset + obj.IndexCount;
        }
        painter.Add(OutgoingMesh, first, end - first, OutgoingMaterial, Matrix.Identity);
    }

    public void Dispose() => OutgoingMesh.Dispose();

    private Span<Vector3> VerticesOf(RenderObj obj) =>
        CollectionsMarshal.AsSpan(Vertices).Slice(obj.VertexOffset, obj.VertexCount);

    private void Measure(RenderObj obj)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in VerticesOf(obj))
            (low, high) = (Vector3.Min(low, vertex), Vector3.Max(high, vertex));
        // Without vertices the limits would stay reversed, so the box is the default one.
        obj.Box = obj.VertexCount == 0 ? default : new BoundingBox(low, high);
    }
}
