using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Frames;

/// <summary>
/// The frame loop as widgets see it. Layouts make widgets without a constructor to ask in, hence the statics; there is
/// only ever one window.
/// </summary>
public static class WidgetFrames
{
    private const int Settling = 30;

    /// <summary>Pixels that cost less than to go through all widgets once more.</summary>
    private const int WorthJoining = 128 * 128;

    private static readonly List<Func<float, bool>> s_moving = [];
    private static readonly List<Rectangle> s_parts = [];
    private static int s_toDraw = Settling;

    /// <summary>Seconds that all frames have taken.</summary>
    internal static double Time { get; private set; }

    /// <summary>
    /// Calls <paramref name="step"/> with the seconds of each frame, among the frame steps, until it gives false. For
    /// the small movements of controls; scenes use <c>WidgetMotions</c>.
    /// </summary>
    public static void Animate(Func<float, bool> step) => s_moving.Add(step);

    /// <summary>
    /// Has the next frame drawn. Needed only for what the program cannot see by itself, such as a change inside a
    /// picture.
    /// </summary>
    public static void Redraw() => s_toDraw = Math.Max(s_toDraw, 1);

    /// <summary>Has a part of the window drawn, in its pixels, if nothing else has changed.</summary>
    internal static void Redraw(Rectangle part)
    {
        for (var i = 0; i < s_parts.Count; i++)
        {
            var joined = Rectangle.Union(s_parts[i], part);
            if (Size(joined) > Size(s_parts[i]) + Size(part) + WorthJoining)
                continue;
            s_parts[i] = joined;
            return;
        }
        s_parts.Add(part);

        static int Size(Rectangle part) => part.Width * part.Height;
    }

    /// <summary>Gives what is to be drawn of the window, each part once.</summary>
    internal static void TakeParts(List<Rectangle> parts, Rectangle window)
    {
        parts.Clear();
        foreach (var part in s_parts)
        {
            if (part.Intersects(window))
                parts.Add(Rectangle.Intersect(part, window));
        }
        s_parts.Clear();
    }

    /// <summary>The window was opened, moved or uncovered: its system takes a while until it shows what is drawn.</summary>
    internal static void RedrawForAWhile() => s_toDraw = Settling;

    internal static bool TakeWish()
    {
        if (s_toDraw == 0)
            return false;
        s_toDraw--;
        return true;
    }

    internal static void Step(float seconds)
    {
        Time += seconds;
        // a step may start another one, which begins with the next frame
        var count = s_moving.Count;
        for (var i = 0; i < count; i++)
        {
            if (GoesOn(s_moving[i], seconds))
                continue;
            s_moving.RemoveAt(i--);
            count--;
        }
    }

    internal static void StopAll() => s_moving.Clear();

    private static bool GoesOn(Func<float, bool> step, float seconds)
    {
        try
        {
            return step(seconds);
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Exception, e.ToString());
            return false; // one broken movement must not end the program
        }
    }
}
