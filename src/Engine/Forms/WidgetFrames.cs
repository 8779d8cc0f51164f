namespace Zorvishek.Engine;

/// <summary>
/// The frame loop as widgets see it. Layouts make widgets without a constructor to ask in, hence the statics; there is
/// only ever one window.
/// </summary>
public static class WidgetFrames
{
    /// <summary>Seconds of the program's clock, as far as the current frame.</summary>
    public static double Time { get; internal set; }

    internal static bool DrawingWanted { get; set; } = true;

    /// <summary>
    /// Has the next frame drawn. Needed only for what the program cannot see by itself: a change inside a picture, or a
    /// movement that a widget makes while it draws.
    /// </summary>
    public static void Redraw() => DrawingWanted = true;
}
