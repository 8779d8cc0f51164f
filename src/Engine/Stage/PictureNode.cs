using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.Stage;

/// <summary>
/// A picture stretched over the node's size. Without one it shows nothing, yet can still be touched: an invisible area
/// that takes drops.
/// </summary>
public class PictureNode : Node
{
    public PictureNode(Sprite? sprite = null) => Sprite = sprite;

    /// <summary>Shows a picture at its own size: one unit a pixel.</summary>
    public PictureNode(Picture picture)
        : this(new Sprite(picture)) => Size = new Vector2(picture.Width, picture.Height);

    /// <summary>Changing it leaves the size as it is.</summary>
    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Something that the graphics card paints anew again and again, such as a video; shown instead of the
    /// sprite.</summary>
    public Texture2D? Surface
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Its alpha hides the picture, but never keeps the pointer from it.</summary>
    public Color Tint
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Color.White;

    public Material? Material
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>
    /// The least alpha, from 0 to 1, at which the sprite's pixels can be touched. 0 means the whole rectangle, and so
    /// does a missing sprite.
    /// </summary>
    public float AlphaHit { get; set; }

    protected override void Draw(StagePainter painter)
    {
        if (Tint.A == 0)
            return;

        if (Surface is { IsDisposed: false })
            painter.Draw(Surface, Area, Tint, material: Material);
        else if (Sprite?.Picture is { IsDestroyed: false } picture)
            painter.Draw(picture.Texture(painter.Device), Area, Tint, material: Material, smooth: picture.Smooth);
    }

    protected override bool IsHit(Vector2 point)
    {
        if (!Area.Contains(point))
            return false;
        if (AlphaHit <= 0 || Sprite?.Picture is not { IsDestroyed: false } picture)
            return true;

        var share = (point - new Vector2(Area.Left, Area.Bottom)) / Size;
        // close to the far edges the share is rounded up to 1
        var x = Math.Min((int)(share.X * picture.Width), picture.Width - 1);
        var y = Math.Min((int)(share.Y * picture.Height), picture.Height - 1);
        var pixel = picture.Pixels[x, y];
        return pixel.A >= AlphaHit * byte.MaxValue;
    }
}
