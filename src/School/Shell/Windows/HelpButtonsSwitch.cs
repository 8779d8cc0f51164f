/*
 * Each click passes its button's index to On_Button_Click, which dresses the buttons through
 * Choose and then leaves visible only the panel at that index.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Shell;

/// <summary>Tabs inside a window: a button for each plain panel.</summary>
public sealed class HelpButtonsSwitch
{
    private readonly IReadOnlyList<PressButton> _buttons;
    private readonly IReadOnlyList<Widget> _panels;

    public HelpButtonsSwitch(IReadOnlyList<PressButton> buttons, params IReadOnlyList<Widget> panels)
    {
        _buttons = buttons;
        _panels = panels;
        for (var i = 0; i < buttons.Count; i++)
        {
            var index = i;
            buttons[i].Click += (_, _) => On_Button_Click(index);
        }
    }

    public void On_Button_Click(int index)
    {
        if (!_buttons.Choose(index))
            return;
        // The counts may differ: a button past the last panel hides them all.
        for (var i = 0; i < _panels.Count; i++)
            _panels[i].Visible = i == index;
    }
}
