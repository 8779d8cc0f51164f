using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Frames;

/// <summary>
/// The frame loop as widgets see it. Layouts make widgets without a constructor to ask in, hence the statics; there is
/// only ever one window.
/// </summary>
public static class WidgetFrames
{
    private const int Settling = 30;

    private static readonly List<Func<float, bool>> s_moving = [];
    private static int s_toDraw = Settling;
    private static Rectangle s_part;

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
    internal static void Redraw(Rectangle part) => s_part = s_part.IsEmpty ? part : Rectangle.Union(s_part, part);

    internal static Rectangle TakePart()
    {
        var part = s_part;
        s_part = default;
        return part;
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
