using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>
/// Draws all things of a world that stand still, in one stroke for each shader and page of textures. Moving one bakes its
/// own vertices anew, nothing else.
/// </summary>
public sealed class StaticRenderManager : IDisposable
{
    /// <summary>A batch stays below this, unless a single thing is larger.</summary>
    private const int MostVertices = 65536;

    private readonly WorldView _view;
    private readonly List<RenderBatch> _batches = [];

    public StaticRenderManager(WorldView view)
    {
        _view = view;
        view.Drawing += Draw;
        Instance = this;
    }

    /// <summary>Of the scene that is open. Things are made by their kinds, which know no scene.</summary>
    public static StaticRenderManager? Instance { get; private set; }

    public DynamicAtlas Atlas { get; } = new(MyraEnvironment.GraphicsDevice);

    /// <summary>In the order they are drawn.</summary>
    public IReadOnlyList<RenderBatch> Batches => _batches;

    /// <param name="transform">Of the parent in the world.</param>
    /// <param name="localTransform">Of the thing in its parent.</param>
    /// <param name="obj">A new one, for the caller to keep.</param>
    public void AddRenderObj(
        Matrix transform,
        Matrix localTransform,
        ReadOnlySpan<Vector3> vertices,
        ReadOnlySpan<Vector2> uv,
        ReadOnlySpan<int> indices,
        Texture2D? texture,
        Shader shader,
        RenderObj obj
    )
    {
        Vector4? cell = null;
        AtlasPage? page = null;
        if (texture is not null)
        {
            page = Atlas.AddTexture(texture, out var found);
            cell = found;
        }
        GetBatch(vertices.Length, page, shader).Add(obj, transform, localTransform, vertices, uv, indices, cell);
        _view.Redraw(obj.Box);
    }

    public void UpdateRenderObject(Matrix transform, RenderObj obj)
    {
        if (obj.Batch is null)
            return;
        _view.Redraw(obj.Box);
        obj.Batch.Move(obj, transform);
        _view.Redraw(obj.Box);
    }

    public void RemoveRenderObj(RenderObj obj)
    {
        if (obj.Batch is not { } batch)
            return;
        _view.Redraw(obj.Box);
        batch.Remove(obj);
        if (batch.Objects.Count > 0)
            return;
        _batches.Remove(batch);
        batch.Dispose();
    }

    public void Dispose()
    {
        if (Instance == this)
            Instance = null;
        _view.Drawing -= Draw;
        foreach (var batch in _batches)
            batch.Dispose();
        _batches.Clear();
        Atlas.Dispose();
    }

    private RenderBatch GetBatch(int vertexCount, AtlasPage? page, Shader shader)
    {
        foreach (var known in _batches)
        {
            if (known.AtlasPage == page && known.Shader == shader && known.Vertices.Count + vertexCount < MostVertices)
                return known;
        }
        var batch = new RenderBatch(shader, page);
        _batches.Add(batch);
        return batch;
    }

    private void Draw(WorldPainter painter)
    {
        foreach (var batch in _batches)
            batch.Draw(painter);
    }
}
