/*
 * Finds out which pixels of a node tree look otherwise than before and has only those drawn into a
 * kept WorldPicture. OnFrame steps animations and effects, FindChanges compares camera and visuals
 * with the last round and gathers rectangles in _changed, and InternalRender draws these and shows
 * the picture. Changes and the way glided pile up until InternalRender uses them, so rounds
 * without drawing lose nothing. DrawPart relies on _shown and on the places that FindChanges left
 * in each visual.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.World;

/// <summary>
/// A widget that looks into a world of its own: a tree of <see cref="Node"/>s below <see cref="Root"/>. What it saw last
/// is kept, and only those parts are drawn anew where something has changed.
/// </summary>
public sealed class WorldView : Widget, IFrameStep, IFindsChanges, IDisposable
{
    private readonly FrameTimes _frames;
    private readonly Random _chance;
    /// <summary>
    /// Scratch list, filled anew by both OnFrame and FollowNodes; nothing may rely on it between
    /// them.
    /// </summary>
    private readonly List<Node> _active = [];
    private readonly List<Visual> _shown = [];
    /// <summary>
    /// Kept in world space until FindChanges, so that they are turned into pixels with the camera
    /// of that moment.
    /// </summary>
    private readonly List<BoundingBox> _changedBoxes = [];
    private readonly ChangedParts _changed = new();
    private readonly WorldPainter _painter;
    private WorldPicture? _picture;
    private (Vector3 Forward, Matrix Projection, Rectangle Window, Point Way) _seenFrom;
    private Point _glided;
    private bool _anyNodeChanged = true;
    /// <summary>
    /// Number of the current round of FollowNodes. A visual carries the number of the round that
    /// last met it, which tells newcomers and leavers apart from the rest.
    /// </summary>
    private long _drawing;

    public WorldView(FrameTimes frames, Random chance)
    {
        (_frames, _chance) = (frames, chance);
        _painter = new WorldPainter(Camera);
        Root = new WorldRoot(this);
        HorizontalAlignment = HorizontalAlignment.Stretch;
        VerticalAlignment = VerticalAlignment.Stretch;
    }

    public Node Root { get; }

    public WorldCamera Camera { get; } = new();

    /// <summary>What all shaders may ask for.</summary>
    public ShaderValues Globals { get; } = new();

    /// <summary>
    /// For who shows things without a node. Called for each part that is drawn; tell by <see cref="Redraw(BoundingBox)"/>
    /// when they change.
    /// </summary>
    public event Action<WorldPainter>? Drawing;

    internal MeshOutliner? Outliner { get; set; }
    /// <summary>
    /// Disposed together with the view.
    /// </summary>
    internal Texture2D? LookUp { get; set; }

    /// <summary>For what changes everywhere: a global value, a material.</summary>
    public void Redraw() => _changed.AddAll();

    public void Redraw(BoundingBox box) => _changedBoxes.Add(box);

    /// <summary>
    /// A view that can't be seen isn't stepped, so its animations and effects stand still
    /// meanwhile.
    /// </summary>
    public void OnFrame()
    {
        if (!this.IsShown() || this.IsBehindWindow())
            return;
        _active.Clear();
        Root.Collect(_active, onlyActive: true);
        foreach (var node in _active)
        {
            node.Animation?.Step(_frames.Delta);
            foreach (var effect in node.Effects)
                effect.Step(_frames.Delta, _chance);
        }
    }

    void IFindsChanges.FindChanges()
    {
        Camera.Window = this.Pixels();
        // Must run before the flag is tested: a moved camera sets it.
        var glided = FollowCamera();
        if (_anyNodeChanged)
            FollowNodes(glided);
        _anyNodeChanged = false;
        Outliner?.FindChanges();
        foreach (var box in _changedBoxes)
            _changed.Add(Camera.ToScreen(box));
        _changedBoxes.Clear();
        _changed.Settle(Camera.Window);
        // A glide shifts every pixel of the picture, so the whole window has to be shown again
        // even where little is drawn.
        if (_glided != Point.Zero)
            WidgetFrames.Redraw(Camera.Window);
        else if (!_changed.Bounds.IsEmpty)
            WidgetFrames.Redraw(_changed.Bounds);
    }

    public override void InternalRender(RenderContext context)
    {
        // Leaves before End, so that End and Begin stay paired; the changes wait for a window with
        // a size.
        if (Camera.Window is not { Width: > 0, Height: > 0 })
            return;
        context.End();
        var device = MyraEnvironment.GraphicsDevice;
        var scissor = device.ScissorRectangle;
        _picture ??= new WorldPicture(device);
        _picture.Fit(Camera.Window);
        // The gathered parts are already in places after the glide, so the old pixels have to move
        // before any part is drawn.
        if (_glided != Point.Zero)
            _picture.Glide(_glided);
        _glided = Point.Zero;
        if (_changed.Parts.Count > 0)
            _picture.Draw(_changed.Parts, DrawPart, LookUp);
        // Lines come after Draw, which overwrites its parts fully and would wipe them out.
        foreach (var part in _changed.Parts)
            Outliner?.Draw(_picture, part, device);
        _changed.Clear();
        _picture.Show(context.Scissor, context.Opacity);
        device.ScissorRectangle = scissor;
        context.Begin();
    }

    public void Dispose()
    {
        Root.Destroy();
        _picture?.Dispose();
        LookUp?.Dispose();
    }

    private void DrawPart(Rectangle part)
    {
        _painter.Begin(part);
        foreach (var visual in _shown)
        {
            if (visual.Seen.Pixels.Intersects(part))
                visual.Draw(_painter);
        }
        Drawing?.Invoke(_painter);
        _painter.Draw(MyraEnvironment.GraphicsDevice, Globals);
    }

    /// <summary>An eye that only glides sees what it saw before, elsewhere in the picture.</summary>
    /// <returns>How far all went that was seen before, in pixels.</returns>
    private Point FollowCamera()
    {
        var before = _seenFrom;
        _seenFrom = (Camera.Forward, Camera.Projection, Camera.Window, Camera.Way);
        if (_seenFrom == before)
            return Point.Zero;
        _anyNodeChanged = true; // they lie behind other pixels now
        // When Way goes from (10,0) to (14,0), the old pixels move by (-4,0). Any other
        // difference, or a way as long as the window, leaves nothing to reuse.
        var way = before.Way - _seenFrom.Way;
        if (
            (before with { Way = _seenFrom.Way }) != _seenFrom
            || Math.Abs(way.X) >= Camera.Window.Width
            || Math.Abs(way.Y) >= Camera.Window.Height
        )
        {
            Redraw();
            return Point.Zero;
        }
        // Added up, as several rounds may pass before the picture is drawn; parts noted earlier
        // move along.
        _glided += way;
        _changed.Glide(way, Camera.Window);
        return way;
    }

    /// <summary>Notes all places where something was, or is now, that looks otherwise.</summary>
    private void FollowNodes(Point glided)
    {
        _drawing++;
        var before = _shown.Count;
        _active.Clear();
        Root.Collect(_active, onlyActive: true);
        foreach (var node in _active)
        {
            if (node.Renderer is not null)
                Follow(node, node.Renderer, glided);
            foreach (var effect in node.Effects)
                Follow(node, effect, glided);
        }
        // Follow has appended this round's visuals behind the old ones. An old one without the
        // current number is gone, and the place it left must be drawn. With three old and two new
        // entries, the first three are checked, then removed.
        for (var i = 0; i < before; i++)
        {
            if (_shown[i].Seen is var (drawing, pixels) && drawing != _drawing)
                _changed.Add(ChangedParts.Moved(pixels, glided));
        }
        _shown.RemoveRange(0, before);
    }

    private void Follow(Node node, Visual visual, Point glided)
    {
        var (drawing, before) = visual.Seen;
        var looksOtherwise = visual.Follow(node, Camera);
        var pixels = Camera.ToScreen(visual.Box);
        // In round 7 a visual marked 6 was there last time and counts only if it looks otherwise;
        // one marked 4 was away and has to be drawn anyway.
        if (looksOtherwise || drawing != _drawing - 1)
        {
            _changed.Add(ChangedParts.Moved(before, glided));
            _changed.Add(pixels);
        }
        visual.Seen = (_drawing, pixels);
        _shown.Add(visual);
    }

    private sealed class WorldRoot(WorldView view) : Node("Root")
    {
        /// <summary>
        /// Sets only a flag, so many changes in one frame cost a single walk through the tree.
        /// </summary>
        internal override void Redraw() => view._anyNodeChanged = true;
    }
}
