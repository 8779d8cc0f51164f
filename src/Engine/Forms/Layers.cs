using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// All that is shown, in ordered layers on one canvas. The canvas is at least <see cref="Reference"/> units large; a
/// window of another shape shows more of it, so what stands at an edge is aligned to that edge.
/// </summary>
public sealed class Layers
{
    private const int LongSide = 1920;
    private const int ShortSide = 1080;

    private readonly Sheets _root = new() { Id = "Layers" };

    public Layers(Desktop desktop)
    {
        Desktop = desktop;
        desktop.Root = _root;
        desktop.BoundsFetcher = () => new Rectangle(Point.Zero, Size);
    }

    public Desktop Desktop { get; }

    /// <summary>The canvas that screens are designed for: 1920 x 1080, in an upright window 1080 x 1920.</summary>
    public Point Reference { get; private set; } = new(LongSide, ShortSide);

    /// <summary>The canvas as it is now, in units.</summary>
    public Point Size { get; private set; } = new(LongSide, ShortSide);

    /// <summary>Window pixels in a unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>The order of the first scene; scenes over it follow one by one.</summary>
    public int SceneOrder => 0;

    public event Action? Resized;

    public Layer Add(string name, int order)
    {
        var layer = new Layer(this, name, order);
        _root.Widgets.Insert(PlaceOf(order), layer);
        return layer;
    }

    /// <summary>To be called when everything has its place: what nobody can see is neither watched nor drawn.</summary>
    internal void FindGround() => _root.FindGround();

    /// <summary>Draws all that touches a part of the window, and changes nothing outside of it.</summary>
    internal void Draw(Rectangle part)
    {
        _root.Part = part;
        Desktop.RenderVisual();
        _root.Part = null;
    }

    internal void Sort(Layer layer)
    {
        var from = _root.Widgets.IndexOf(layer);
        if (from < 0)
            return;

        var to = 0;
        foreach (var other in _root.Widgets.Cast<Layer>())
        {
            if (other != layer && other.Order <= layer.Order)
                to++;
        }
        if (from != to)
            _root.Widgets.Move(from, to);
    }

    internal void Remove(Layer layer) => _root.Widgets.Remove(layer);

    internal void Clear() => _root.Widgets.Clear();

    internal void Fit(Point window)
    {
        if (window.X <= 0 || window.Y <= 0)
            return; // minimised

        Reference = window.X >= window.Y ? new Point(LongSide, ShortSide) : new Point(ShortSide, LongSide);
        // both rounded up: a canvas a hair too small leaves a white line at the window's edge
        var scale = MathF.BitIncrement(Math.Min(window.X / (float)Reference.X, window.Y / (float)Reference.Y));
        var size = new Point((int)MathF.Ceiling(window.X / scale), (int)MathF.Ceiling(window.Y / scale));
        if (scale == Scale && size == Size)
            return;

        Scale = scale;
        Size = size;
        Desktop.Scale = new Vector2(scale);
        Desktop.InvalidateLayout();
        WidgetFrames.Redraw();
        Resized?.Invoke();
    }

    /// <summary>The window, or whatever else lies on a layer, that a touch reaches.</summary>
    internal Widget? WindowAt(Point pixel) => _root.HitTest(pixel)?.Window();

    /// <summary>Letters of another resolution are a little wider or narrower: a text measured before would break.</summary>
    internal void MeasureAnew()
    {
        foreach (var widget in _root.GetChildren(recursive: true))
            widget.InvalidateMeasure();
    }

    private int PlaceOf(int order)
    {
        var place = _root.Widgets.Count;
        while (place > 0 && ((Layer)_root.Widgets[place - 1]).Order > order)
            place--;
        return place;
    }

    private sealed class Sheets : Pile
    {
        /// <summary>In window pixels.</summary>
        public Rectangle? Part { get; set; }

        public void FindGround()
        {
            var canvas = this.Pixels();
            Lowest = 0;
            for (var i = Widgets.Count - 1; i >= 0 && Lowest == 0; i--)
            {
                if (((Layer)Widgets[i]).FindGround(canvas))
                    Lowest = i;
            }
        }

        public override void InternalRender(RenderContext context)
        {
            var all = context.Scissor;
            if (Part is { } part)
            {
                context.Scissor = Rectangle.Intersect(all, part);
                context.FillRectangle(ActualBounds, Color.White); // the ground of every frame
            }
            base.InternalRender(context);
            context.Scissor = all;
        }

        /// <summary>A layer that is shown smaller may show more of the canvas than fits here.</summary>
        protected override void InternalArrange()
        {
            var bounds = ActualBounds;
            foreach (var layer in Widgets.Where(layer => layer.Visible))
            {
                var room = new Point(
                    Math.Max(bounds.Width, layer.Width ?? 0),
                    Math.Max(bounds.Height, layer.Height ?? 0)
                );
                layer.Arrange(new Rectangle(bounds.Location, room));
            }
        }
    }
}
