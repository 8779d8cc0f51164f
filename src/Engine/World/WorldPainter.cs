/*
 * Sorts pieces of meshes into three groups and draws them for one part of the window. Begin
 * empties the groups and sets the part, Add chooses the group by material and size, and Draw
 * paints single solid pieces, merged small ones and at last the blended ones. Sees and Crop both
 * depend on the part given to Begin.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.World;

/// <summary>
/// Collects what is to be seen in a part of the picture and draws it: solid things first, then blended ones from far to
/// near.
/// </summary>
public sealed class WorldPainter
{
    private readonly List<Piece> _solid = [];
    private readonly List<Piece> _blended = [];
    /// <summary>
    /// One batch for each look. Begin empties the batches but keeps them for the next drawing.
    /// </summary>
    private readonly Dictionary<(Shader, Texture2D?, Vector4), Merged> _merged = [];
    private readonly WorldCamera _camera;
    private Rectangle _part;

    internal WorldPainter(WorldCamera camera) => _camera = camera;

    private readonly record struct Piece(
        Mesh Mesh,
        int FirstIndex,
        int IndexCount,
        Material Material,
        Matrix ToWorld,
        float Depth
    );

    /// <summary>Whether something in this box of the world may show. It saves the work for what can't.</summary>
    public bool Sees(BoundingBox box) => _camera.ToScreen(box).Intersects(_part);

    public void Add(Mesh mesh, int submesh, Material material, Matrix toWorld)
    {
        var (first, count) = mesh.RunOf(submesh);
        Add(mesh, first, count, material, toWorld);
    }

    /// <summary>A run of the mesh's indices.</summary>
    public void Add(Mesh mesh, int firstIndex, int indexCount, Material material, Matrix toWorld)
    {
        if (indexCount == 0)
            return;
        if (!material.Shader.IsBlended)
        {
            // Small solid pieces share one draw call. Six indices of a mesh with 500 vertices are
            // drawn alone, as the mesh has more vertices than the run has indices.
            if (indexCount <= Merged.MostIndices && mesh.VertexCount <= indexCount)
            {
                MergedFor(material).Add(mesh, firstIndex, indexCount, toWorld);
                return;
            }
            _solid.Add(new(mesh, firstIndex, indexCount, material, toWorld, 0));
            return;
        }
        // The middle of the whole mesh stands for the run, so runs of one mesh with the same
        // matrix get equal depths.
        var middle = Vector3.Transform((mesh.Bounds.Min + mesh.Bounds.Max) / 2, toWorld);
        _blended.Add(new(mesh, firstIndex, indexCount, material, toWorld, Vector3.Dot(middle, _camera.Forward)));
    }

    /// <param name="part">In the window's pixels.</param>
    internal void Begin(Rectangle part)
    {
        _solid.Clear();
        _blended.Clear();
        foreach (var merged in _merged.Values)
            merged.Clear();
        _part = part;
    }

    /// <summary>Fills the current viewport with the part.</summary>
    internal void Draw(GraphicsDevice device, ShaderValues globals)
    {
        var toClip = _camera.DrawnView * _camera.Projection * Crop();
        // Has to be set before the first Apply, which passes it on to the shader's towardsEye().
        globals.Set("_Forward", new Vector4(_camera.Forward, 0));
        device.RasterizerState = RasterizerState.CullCounterClockwise;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        device.SamplerStates[1] = SamplerState.PointClamp; // a shader's own texture holds facts, not a picture
        device.BlendState = BlendState.Opaque;
        device.DepthStencilState = DepthStencilState.Default;
        foreach (var piece in _solid)
            Draw(device, piece, toClip, globals);
        foreach (var merged in _merged.Values)
        {
            if (merged.IsEmpty)
                continue;
            // The pieces gave their matrices when they were added, so the batch is drawn with
            // none.
            merged.Material.Shader.Apply(device, merged.Material, globals, Matrix.Identity, toClip);
            merged.Draw(device);
        }

        if (_blended.Count == 0)
            return;
        // Greatest depth first. The sort isn't stable: pieces of equal depth may come in any
        // order.
        _blended.Sort((a, b) => b.Depth.CompareTo(a.Depth));
        device.BlendState = BlendState.AlphaBlend;
        // Blended pieces are hidden by solid ones but write no depth, so they don't cut one
        // another out.
        device.DepthStencilState = DepthStencilState.DepthRead;
        foreach (var piece in _blended)
            Draw(device, piece, toClip, globals);
    }

    private Merged MergedFor(Material material)
    {
        var look = (material.Shader, material.MainTexture, material.Color);
        return _merged.TryGetValue(look, out var known) ? known : _merged[look] = new Merged(material);
    }

    private static void Draw(GraphicsDevice device, in Piece piece, Matrix toClip, ShaderValues globals)
    {
        piece.Material.Shader.Apply(device, piece.Material, globals, piece.ToWorld, toClip);
        piece.Mesh.Draw(device, piece.FirstIndex, piece.IndexCount);
    }

    /// <summary>
    /// Stretches the part over the whole clip space. In a window of 1280 by 800 at (0, 0), the part
    /// (640, 0, 640, 400) has its middle at (0.5, 0.5) and is scaled by 2, so its edges at 0 and 1
    /// land on -1 and 1. The y is turned round because pixels count downwards.
    /// </summary>
    private Matrix Crop()
    {
        var (whole, part) = (_camera.Window, _part);
        var (across, up) = ((float)whole.Width / part.Width, (float)whole.Height / part.Height);
        var middle = new Vector2(
            (part.X + part.Width / 2f - whole.X) / whole.Width * 2 - 1,
            1 - (part.Y + part.Height / 2f - whole.Y) / whole.Height * 2
        );
        return Matrix.CreateTranslation(-middle.X, -middle.Y, 0) * Matrix.CreateScale(across, up, 1);
    }
}
