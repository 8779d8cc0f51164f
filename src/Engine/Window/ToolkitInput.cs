using System.Reflection;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Window;

/// <summary>
/// Hands pointer and keys to the widgets. The toolkit does it as a part of drawing; our frames need it before their
/// steps, and also when nothing is drawn.
/// </summary>
internal sealed class ToolkitInput
{
    private const BindingFlags Any =
        BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Type s_events = typeof(Desktop).Assembly.GetType(
        "Myra.Graphics2D.UI.InputEventsManager",
        throwOnError: true
    )!;
    private static readonly MethodInfo s_queue = s_events.GetMethod("Queue", Any)!;
    private static readonly object s_wheel = Enum.Parse(s_queue.GetParameters()[1].ParameterType, "MouseWheel");
    private static readonly Action s_processEvents = s_events.GetMethod("ProcessEvents", Any)!.CreateDelegate<Action>();
    private static readonly Action<Widget, InputContext> s_processInput = typeof(Widget)
        .GetMethod("ProcessInput", Any)!
        .CreateDelegate<Action<Widget, InputContext>>();

    private readonly InputContext _context = new();

    public void Process(Desktop desktop)
    {
        desktop.UpdateInput();
        _context.Reset();
        for (var i = desktop.Widgets.Count - 1; i >= 0; i--)
            s_processInput(desktop.GetChild(i), _context);
        if (_context.MouseWheelWidget is { } turned)
            s_queue.Invoke(null, [turned, s_wheel]);
        while (!AllAnswered()) { }
    }

    /// <summary>A handler that fails costs its own event: the program goes on, and the log tells.</summary>
    private static bool AllAnswered()
    {
        try
        {
            s_processEvents();
            return true;
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Exception, e.ToString());
            return false;
        }
    }
}
