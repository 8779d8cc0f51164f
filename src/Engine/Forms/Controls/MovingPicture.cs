using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// A picture that moves on a still page, as long as it likes: the layout stays, and only its own place is drawn anew,
/// which takes a fraction of the work. Behind a window it rests.
/// </summary>
public class MovingPicture : PictureBox, IFindsChanges
{
    /// <summary>How much wider a square is when it stands on a corner.</summary>
    private const float OnCorner = 1.42f;

    private (Vector2 Nudge, float Swell, float Turn) _shown = (Vector2.Zero, 1, 0);
    private Rectangle _reach;

    /// <summary>From its place in the layout, in its own units.</summary>
    public Vector2 Nudge { get; set; }

    /// <summary>1 is its size in the layout.</summary>
    public float Swell { get; set; } = 1;

    /// <summary>Around its middle, in degrees.</summary>
    public float Turn { get; set; }

    private protected override Vector2 Aside => _shown.Nudge;
    private protected override float Enlarged => _shown.Swell;
    private protected override float Turned => _shown.Turn;

    void IFindsChanges.FindChanges()
    {
        if (_shown == (Nudge, Swell, Turn) || !_reach.IsEmpty && !this.IsInReach())
            return;

        var pixels = this.Pixels();
        if (pixels.Width < 0) // turned upside down
            pixels = new Rectangle(pixels.Right, pixels.Bottom, -pixels.Width, -pixels.Height);
        var place = ActualBounds.Location.ToVector2();
        pixels.Offset(ToGlobal(place + Nudge) - ToGlobal(place));
        var grown = Math.Max(0, Swell * (Turn == 0 ? 1 : OnCorner) - 1) / 2;
        pixels.Inflate(pixels.Width * grown + 2, pixels.Height * grown + 2); // smooth edges reach a little farther
        WidgetFrames.Redraw(_reach.IsEmpty ? pixels : Rectangle.Union(_reach, pixels));
        (_shown, _reach) = ((Nudge, Swell, Turn), pixels);
    }
}
