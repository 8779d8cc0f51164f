using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// The movements of windows and controls. A new one takes over from the one before, and each ends with the given token.
/// </summary>
public sealed class WidgetMotions(FrameTimes frames)
{
    private readonly ConditionalWeakTable<Widget, object> _latest = [];

    /// <summary>Calls <paramref name="step"/> every frame with a share that grows from 0 to 1.</summary>
    /// <returns>False when another motion of this widget took over.</returns>
    public async Task<bool> Run(Widget widget, float seconds, Action<float> step, CancellationToken cancel)
    {
        var me = new object();
        _latest.AddOrUpdate(widget, me);
        for (var time = 0f; time < seconds; time += frames.Delta)
        {
            step(time / seconds);
            await frames.NextFrame(cancel);
            if (!_latest.TryGetValue(widget, out var latest) || latest != me)
                return false;
        }
        step(1);
        return true;
    }

    /// <summary>Shows a panel: it grows into its place and a little beyond.</summary>
    public Task<bool> PopIn(Widget panel, CancellationToken cancel)
    {
        panel.Visible = true;
        return Run(
            panel,
            0.28f,
            t =>
            {
                panel.Scale = new Vector2(0.9f + 0.1f * Ease.Over(t));
                panel.Opacity = Math.Min(1, t * 3);
            },
            cancel
        );
    }

    /// <summary>Hides a panel, and leaves it as it was for the next time.</summary>
    public async Task<bool> PopOut(Widget panel, CancellationToken cancel)
    {
        var ended = await Run(
            panel,
            0.16f,
            t =>
            {
                panel.Scale = new Vector2(1 - 0.1f * t);
                panel.Opacity = 1 - t;
            },
            cancel
        );
        if (ended)
            (panel.Visible, panel.Scale, panel.Opacity) = (false, Vector2.One, 1);
        return ended;
    }

    /// <summary>From what it is now. A veil takes 0.2 seconds, a calm page 0.15.</summary>
    public Task<bool> Fade(Widget widget, float opacity, float seconds, CancellationToken cancel)
    {
        var from = widget.Opacity;
        return Run(widget, seconds, t => widget.Opacity = float.Lerp(from, opacity, t), cancel);
    }

    public Task<bool> Slide(Widget widget, Point to, float seconds, CancellationToken cancel)
    {
        var from = new Vector2(widget.Left, widget.Top);
        return Run(
            widget,
            seconds,
            t =>
            {
                var place = Vector2.Lerp(from, to.ToVector2(), Ease.InOut(t));
                (widget.Left, widget.Top) = ((int)MathF.Round(place.X), (int)MathF.Round(place.Y));
            },
            cancel
        );
    }

    /// <summary>"Not this one": two slow sways, without a word of blame.</summary>
    public Task<bool> Sway(Widget widget, CancellationToken cancel)
    {
        var left = widget.Left;
        return Run(widget, 0.4f, t => widget.Left = left + (int)MathF.Round(10 * MathF.Sin(t * 2 * MathF.Tau)), cancel);
    }

    /// <summary>Goes up and down where it stands until the token ends it. Only one thing on a screen should.</summary>
    public async Task Bob(Widget widget, CancellationToken cancel)
    {
        var top = widget.Top;
        while (await Run(widget, 1.6f, t => Rise(4 * MathF.Sin(t * MathF.Tau)), cancel)) { }

        void Rise(float height)
        {
            if (widget is MovingPicture picture)
                picture.Nudge = new Vector2(0, -height);
            else
                widget.Top = top - (int)MathF.Round(height);
        }
    }
}
