using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// Controls tell here that somebody tapped them, and the program decides what is heard. Layouts make the controls, so
/// these cannot ask for a service.
/// </summary>
public static class ControlSounds
{
    /// <summary>Gets the control's <c>Sound</c>, if its layout gave one.</summary>
    public static Action<string?>? Tapped { get; set; }

    /// <summary>Lets a switch sound when somebody turns it, not when the program does.</summary>
    internal static void ListenTo(ButtonBase2 control) =>
        control.PressedChangingByUser += (_, _) => Tapped?.Invoke(null);
}
