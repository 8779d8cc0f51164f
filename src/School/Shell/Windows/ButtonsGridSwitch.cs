/*
 * Each click carries its button's index to On_Button_Click, which dresses the buttons through
 * Choose, hides the tracked window and shows the one at that index. Without panels only the
 * buttons change. An owner that shows a window itself must report it through SetCurrentPanel, or
 * the next click hides the wrong one.
 */
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Shell;

/// <summary>Tabs: a button for each window, one of them shown.</summary>
public sealed class ButtonsGridSwitch
{
    private readonly IReadOnlyList<PressButton> _buttons;
    private readonly IReadOnlyList<WindowBase> _panels;
    private WindowBase? _currentPanel;

    /// <param name="panels">None, or one for each button.</param>
    public ButtonsGridSwitch(IReadOnlyList<PressButton> buttons, params IReadOnlyList<WindowBase> panels)
    {
        if (panels.Count > 0 && panels.Count != buttons.Count)
            throw new ArgumentException($"{buttons.Count} buttons can't switch {panels.Count} windows.");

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
        if (!_buttons.Choose(index) || _panels.Count == 0)
            return;

        var target = _panels[index];
        // Nothing is tracked before the first click, so window 0 is the only one checked for being
        // open already.
        if (_currentPanel is null)
        {
            if (_panels[0].IsContentActive)
                _panels[0].LeavePanel();
            target.ShowSelf();
        }
        else if (_currentPanel != target)
        {
            _currentPanel.SwitchPanel(target);
        }
        _currentPanel = target;
    }

    /// <summary>For an owner that has shown a window itself.</summary>
    public void SetCurrentPanel(WindowBase panel) => _currentPanel = panel;
}
