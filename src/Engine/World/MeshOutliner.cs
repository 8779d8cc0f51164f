using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.World;

/// <summary>
/// Draws a line around what is chosen. Somebody names the meshes in every frame, and once nobody does, the line is
/// gone.
/// </summary>
public sealed class MeshOutliner : IDisposable
{
    private readonly WorldView _view;
    private readonly WorldPainter _painter;
    private readonly ShaderValues _nothing = new();
    private readonly Dictionary<Texture2D, Material> _materials = [];
    private readonly Material _plain = new(Shader.Find("Game/OutlineMask")!);
    private List<DrawCall> _drawCalls = [];
    private List<DrawCall> _drawn = [];
    private BoundingBox _box;
    private Color _drawnColour;

    private readonly record struct DrawCall(Matrix Transform, Mesh Mesh, Texture2D? Texture, int SubmeshIndex);

    public MeshOutliner(WorldView view)
    {
        (_view, _painter) = (view, new WorldPainter(view.Camera));
        view.Outliner = this;
    }

    /// <summary>Of the line. Its edge is white.</summary>
    public Color Colour { get; set; } = new(0x7D, 0xDF, 0x66);

    /// <summary>For the current frame. Where the texture is clear there is no edge.</summary>
    public void DrawMesh(Matrix transform, Mesh mesh, Texture2D? texture, int submeshIndex) =>
        _drawCalls.Add(new(transform, mesh, texture, submeshIndex));

    public void Dispose()
    {
        if (_view.Outliner == this)
            _view.Outliner = null;
    }

    /// <summary>The frame's calls are all there.</summary>
    internal void FindChanges()
    {
        if (Colour != _drawnColour || !_drawCalls.SequenceEqual(_drawn))
        {
            _view.Redraw(_box);
            _box = _drawCalls
                .Select(call => call.Mesh.Bounds.Moved(call.Transform))
                .Aggregate(default(BoundingBox?), (all, box) => all is { } a ? BoundingBox.CreateMerged(a, box) : box)
                .GetValueOrDefault();
            _box = new BoundingBox(_box.Min - new Vector3(0.2f), _box.Max + new Vector3(0.2f)); // the line lies outside
            _view.Redraw(_box);
        }
        (_drawCalls, _drawn, _drawnColour) = (_drawn, _drawCalls, Colour);
        _drawCalls.Clear();
    }

    internal void Draw(WorldPicture picture, Rectangle part, GraphicsDevice device)
    {
        if (_drawn.Count == 0 || !_view.Camera.ToScreen(_box).Intersects(part))
            return;
        picture.Outline(
            part,
            _drawnColour,
            around =>
            {
                _painter.Begin(around);
                foreach (var (transform, mesh, texture, submesh) in _drawn)
                    _painter.Add(mesh, submesh, MaterialFor(texture), transform);
                _painter.Draw(device, _nothing);
            }
        );
    }

    private Material MaterialFor(Texture2D? texture)
    {
        if (texture is null)
            return _plain;
        if (_materials.TryGetValue(texture, out var known))
            return known;
        return _materials[texture] = new Material(_plain.Shader) { MainTexture = texture };
    }
}
