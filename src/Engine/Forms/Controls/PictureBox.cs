using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.Forms;

public enum PictureFit
{
    /// <summary>As large as fits, in the middle.</summary>
    Whole,

    /// <summary>Fills the widget; what hangs over is cut.</summary>
    Cover,
    Stretch,
}

/// <summary>
/// The <c>Image</c> of our layouts: a picture of the program's own by <see cref="Source"/>, or any other by
/// <see cref="Picture"/>.
/// </summary>
public class PictureBox : Widget
{
    private string? _source;
    private ThemePicture? _own;
    private Picture? _picture;
    private Picture? _shown;
    private bool _grey;

    /// <summary>The name of a file in <c>assets/pictures</c>, without ".png".</summary>
    public string? Source
    {
        get => _source;
        set
        {
            _source = value;
            Choose();
            InvalidateMeasure();
        }
    }

    /// <summary>Shown instead of the source. Its owner destroys it; then nothing is shown.</summary>
    public Picture? Picture
    {
        get => _picture;
        set
        {
            _picture = value;
            Choose();
            InvalidateMeasure();
        }
    }

    /// <summary>Something that the graphics card paints anew again and again, such as a video; shown instead of both.</summary>
    public Texture2D? Surface { get; set; }

    /// <summary>A touch reaches what lies below.</summary>
    public bool LetsTouchThrough { get; set; }

    /// <summary>With hardly any colour, for what is locked.</summary>
    public bool Grey
    {
        get => _grey;
        set
        {
            _grey = value;
            Choose();
        }
    }

    public PictureFit Fit { get; set; }

    /// <summary>Multiplied with the picture's colours: ink for icons on light ground.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Mirrored from left to right.</summary>
    public bool Flipped { get; set; }

    /// <summary>The share that is shown, from the left: 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    public override bool InputFallsThrough(Point localPos) => LetsTouchThrough || base.InputFallsThrough(localPos);

    public override void InternalRender(RenderContext context)
    {
        var (texture, source) =
            Surface is not null ? (Surface, Surface.Bounds)
            : _picture is null ? (_own?.Texture, _own?.Area ?? default)
            : _picture.IsDestroyed ? default
            : Whole(_shown!.Texture(MyraEnvironment.GraphicsDevice));
        var bounds = ActualBounds;
        if (texture is not { IsDisposed: false } || bounds.Width <= 0 || bounds.Height <= 0)
            return;

        var target = new Vector2(bounds.Width, bounds.Height);
        if (Fit == PictureFit.Whole)
        {
            target = source.Size.ToVector2() * Math.Min(target.X / source.Width, target.Y / source.Height);
        }
        else if (Fit == PictureFit.Cover)
        {
            var scale = Math.Max(target.X / source.Width, target.Y / source.Height);
            var seen = (target / scale).ToPoint();
            source = new Rectangle(source.Center - new Point(seen.X / 2, seen.Y / 2), seen);
        }
        target *= Enlarged;
        var corner = bounds.Center.ToVector2() + Aside - target / 2;

        var fill = Math.Clamp(Fill, 0, 1);
        source.Width = (int)(source.Width * fill);
        target.X *= fill;
        if (source.Width == 0)
            return;

        var turned = MathHelper.ToRadians(Turned);
        if (turned != 0)
            corner = Vector2.RotateAround(corner, corner + target / 2, turned);
        context
            .SmoothBatch()
            .Draw(
                texture,
                context.Transform.Apply(corner),
                source,
                Color * context.Opacity,
                context.Transform.Rotation + turned,
                Vector2.Zero,
                context.Transform.Scale * target / source.Size.ToVector2(),
                Flipped ? SpriteEffects.FlipHorizontally : SpriteEffects.None,
                0
            );
    }

    /// <summary>How far from its place in the layout it is drawn.</summary>
    private protected virtual Vector2 Aside => Vector2.Zero;

    private protected virtual float Enlarged => 1;

    /// <summary>In degrees, around its middle.</summary>
    private protected virtual float Turned => 0;

    private static (Texture2D, Rectangle) Whole(Texture2D texture) => (texture, texture.Bounds);

    private void Choose()
    {
        _own = string.IsNullOrEmpty(_source) ? null : Theme.Current.Picture(_source, _grey);
        _shown = _grey && _picture is { IsDestroyed: false } ? GreyCopy(_picture) : _picture;
    }

    private static Picture GreyCopy(Picture picture)
    {
        var pixels = picture.Pixels.Clone();
        ThemePicture.Fade(pixels.Data);
        return new Picture(pixels);
    }

    protected override Point InternalMeasure(Point availableSize)
    {
        var size = _picture is { } picture ? new Point(picture.Width, picture.Height) : _own?.Size ?? Point.Zero;
        // one given side sets the other
        if (size.X > 0 && size.Y > 0)
        {
            if (Width is not null && Height is null)
                size = new Point(Width.Value, Width.Value * size.Y / size.X);
            else if (Height is not null && Width is null)
                size = new Point(Height.Value * size.X / size.Y, Height.Value);
        }
        return size;
    }
}
