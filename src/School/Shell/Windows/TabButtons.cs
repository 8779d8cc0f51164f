using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

public static class TabButtons
{
    private static readonly (string Plain, string Chosen)[] s_styles =
    [
        ("calm-tab", "calm-tab-on"),
        ("staff-tab", "staff-tab-on"),
        ("white", "violet"),
        ("round-white", "round-violet"),
    ];

    /// <summary>Lets one of several tab buttons look chosen. Their style says how.</summary>
    /// <returns>False when there is no such button; then nothing changes.</returns>
    public static bool Choose(this IReadOnlyList<PressButton> buttons, int index)
    {
        if (index < 0 || index >= buttons.Count)
        {
            Logger.LogError("<color=Red>Index on button set incorrectly (Out of bounds) </color>");
            return false;
        }

        for (var i = 0; i < buttons.Count; i++)
            Dress(buttons[i], i == index);
        return true;
    }

    /// <summary>Another look of the same size.</summary>
    public static void Wear(this PressButton button, string style)
    {
        if (style == button.StyleName)
            return;

        var (width, height, padding) = (button.Width, button.Height, button.Padding);
        button.SetStyle(style);
        (button.Width, button.Height, button.Padding) = (width, height, padding); // a style brings its own
    }

    private static void Dress(PressButton button, bool isChosen)
    {
        var (plain, chosen) = s_styles.FirstOrDefault(s => button.StyleName == s.Plain || button.StyleName == s.Chosen);
        if ((isChosen ? chosen : plain) is { } style)
            button.Wear(style);
    }
}
