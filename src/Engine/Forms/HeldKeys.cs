/*
 * Asks the desktop for the left key, then the right, so that either one held counts as Shift or
 * Control.
 */
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>Keys that a keyboard has twice.</summary>
public static class HeldKeys
{
    public static bool IsShiftDown(this Desktop desktop) =>
        desktop.IsKeyDown(Keys.LeftShift) || desktop.IsKeyDown(Keys.RightShift);

    public static bool IsControlDown(this Desktop desktop) =>
        desktop.IsKeyDown(Keys.LeftControl) || desktop.IsKeyDown(Keys.RightControl);
}
