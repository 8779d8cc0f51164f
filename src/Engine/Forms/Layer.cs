using Microsoft.Xna.Framework;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// A sheet over the whole canvas. Higher orders lie above lower ones and get the pointer first; where a layer shows
/// nothing, the pointer goes through it. A window with a <c>MinWidth</c> that the canvas lacks is shown smaller as a whole,
/// one that fills only its <c>MaxWidth</c> larger.
/// </summary>
public sealed class Layer : Pile, IDisposable
{
    private readonly Layers _layers;
    private Rectangle? _area;
    private int _order;

    internal Layer(Layers layers, string name, int order)
    {
        _layers = layers;
        _order = order;
        Id = name;
        TransformOrigin = Vector2.Zero;
    }

    /// <summary>May change while the layer is shown. Equal orders stand as they were added.</summary>
    public int Order
    {
        get => _order;
        set
        {
            _order = value;
            _layers.Sort(this);
        }
    }

    /// <summary>Where on the canvas the layer is shown, made smaller as a whole. Nothing stands for the full canvas.</summary>
    public Rectangle? Area
    {
        get => _area;
        set
        {
            _area = value;
            Fit();
        }
    }

    public void Dispose() => _layers.Remove(this);

    protected override void InternalArrange()
    {
        var bounds = ActualBounds;
        foreach (var window in Widgets.Where(window => window.Visible))
        {
            var scale = Math.Min(1, bounds.Width / (float)Math.Max(1, window.MinWidth ?? 1));
            if (window.MaxWidth is { } most)
                scale = Math.Max(scale, bounds.Width / (float)most);
            if (window.MinWidth is not null)
                (window.TransformOrigin, window.Scale) = (Vector2.Zero, new Vector2(scale));
            window.Arrange(
                new Rectangle(bounds.X, bounds.Y, (int)(bounds.Width / scale), (int)(bounds.Height / scale))
            );
        }
    }

    /// <returns>Whether one of its windows hides everything below.</returns>
    internal bool FindGround(Rectangle canvas)
    {
        Lowest = 0;
        for (var i = Widgets.Count - 1; i >= 0 && Visible && Opacity >= 1; i--)
        {
            if (!IsGround(Widgets[i], canvas))
                continue;
            Lowest = i;
            return true;
        }
        return false;
    }

    private static bool IsGround(Widget window, Rectangle canvas) =>
        window is { Visible: true, Opacity: >= 1, Rotation: 0 }
        && window.GetCurrentBackground() is SolidBrush { Color.A: byte.MaxValue }
        && window.Pixels().Contains(canvas);

    internal void Fit()
    {
        ClipToBounds = _area is not null;
        if (_area is not { } area)
        {
            (Width, Height, Left, Top, Scale) = (null, null, 0, 0, Vector2.One);
            return;
        }

        var scale = Math.Min(area.Width / (float)_layers.Reference.X, area.Height / (float)_layers.Reference.Y);
        Scale = new Vector2(scale);
        (Left, Top) = (area.X, area.Y);
        // another shape shows more of the canvas, as a window of that shape does
        (Width, Height) = ((int)(area.Width / scale), (int)(area.Height / scale));
    }
}
