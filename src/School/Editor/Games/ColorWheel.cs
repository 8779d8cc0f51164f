/*
 * Lets staff pick hue and saturation by dragging a mark over a disc. The choice lives in _hsv as
 * hue, saturation and lightness, each from 0 to 1, and Color converts to and from it. A touch sets
 * _isHeld and runs Follow, which works out hue and saturation, moves the mark and raises Picked;
 * setting Color moves the mark without raising it.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.Editor;

/// <summary>All hues around a disc, grey in its middle. How light they are is set beside it.</summary>
public sealed class ColorWheel : Panel, IKeepsDrags
{
    private const int Diameter = 300;
    private const int MarkSize = 32;

    private static readonly Picture s_disc = Draw();

    private readonly PictureBox _mark = new()
    {
        Source = "swatch-rim-on",
        Width = MarkSize,
        Height = MarkSize,
    };
    private Vector4 _hsv = new(0, 0, 1, 1);
    /// <summary>
    /// Drags are heard through WholeDesktop; this tells those begun on the disc from the others.
    /// </summary>
    private bool _isHeld;

    public ColorWheel()
    {
        (Width, Height) = (Diameter, Diameter);
        Widgets.Add(new PictureBox { Picture = s_disc, Fit = PictureFit.Stretch });
        Widgets.Add(_mark);
        PlaceMark();
        var desktop = new WholeDesktop(this);
        desktop.Dragged += Follow;
        desktop.Released += () => _isHeld = false;
    }

    /// <summary>Somebody has moved the mark.</summary>
    public event Action? Picked;

    public Color Color
    {
        get
        {
            var color = ColorUtils.HsvToRgb(_hsv) * byte.MaxValue;
            return new Color((int)MathF.Round(color.X), (int)MathF.Round(color.Y), (int)MathF.Round(color.Z));
        }
        set
        {
            var next = ColorUtils.Rgba2Hsv(new Vector4(value.R, value.G, value.B, 255) / byte.MaxValue);
            // black and grey have no hue: the mark stays where it was
            _hsv = new(next.Y > 0 ? next.X : _hsv.X, next.Z > 0 ? next.Y : _hsv.Y, next.Z, 1);
            PlaceMark();
        }
    }

    /// <summary>From black at 0 to the colours of the disc at 1.</summary>
    public float Light
    {
        get => _hsv.Z;
        // The mark's place depends on hue and saturation alone, so it need not move here.
        set => _hsv.Z = value;
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        _isHeld = true;
        Follow();
    }

    private static Picture Draw()
    {
        var pixels = new Pixels(Diameter, Diameter);
        for (var y = 0; y < Diameter; y++)
        for (var x = 0; x < Diameter; x++)
        {
            var way = new Vector2(x + 0.5f, y + 0.5f) - new Vector2(Diameter / 2f);
            var color = ColorUtils.HsvToRgb(new(HueAt(way), Math.Min(1, way.Length() * 2 / Diameter), 1, 1));
            // Fades the rim over its last point: 149.5 from the middle gives an alpha of 0.5, 150
            // and beyond gives 0.
            var edge = Math.Clamp(Diameter / 2f - way.Length(), 0, 1);
            pixels[x, y] = new Color(color.X, color.Y, color.Z, edge);
        }
        return new Picture(pixels);
    }

    /// <summary>Red on the right, then against the clock; y up.</summary>
    private static float HueAt(Vector2 way) => (MathF.Atan2(way.Y, way.X) / MathF.Tau + 1) % 1;

    private void Follow()
    {
        if (!_isHeld || Desktop?.TouchPosition is not { } touch)
            return;

        // Screen y grows downwards and HueAt wants it upwards. A touch 100 above the middle
        // becomes (0, 100): hue 0.25, saturation 200 / 300 = 0.67.
        var way = (ToLocal(touch) - new Point(Diameter / 2)).ToVector2() * new Vector2(1, -1);
        _hsv = new(HueAt(way), Math.Min(1, way.Length() * 2 / Diameter), _hsv.Z, 1);
        PlaceMark();
        Picked?.Invoke();
    }

    private void PlaceMark()
    {
        // Undoes the sums in Follow. Left and Top are the mark's corner, hence half its size off:
        // full red gives 134 + 150 = 284 and 134.
        var (sin, cos) = MathF.SinCos(_hsv.X * MathF.Tau);
        var middle = (Diameter - MarkSize) / 2f;
        var away = _hsv.Y * Diameter / 2;
        _mark.Left = (int)MathF.Round(middle + cos * away);
        _mark.Top = (int)MathF.Round(middle - sin * away);
    }
}
