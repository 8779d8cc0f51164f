namespace Zorvishek.School.Shell;

/// <summary>Shows by its look whether its page is the one shown: a dot, a tab, a number.</summary>
public interface IListerControlToggle
{
    void ControlToggle(bool state);
}

public sealed record NavElement(WindowBase Panel, IListerControlToggle Control);

/// <summary>Leafs through windows, one shown at a time.</summary>
/// <param name="hasLoop">After the last comes the first.</param>
public sealed class ListerController(bool hasLoop, params IReadOnlyList<NavElement> navElements)
{
    private int _currentStep;

    public IReadOnlyList<NavElement> NavElements => navElements;

    /// <summary>Begins with the first window.</summary>
    public void Launch()
    {
        for (var i = 0; i < navElements.Count; i++)
            navElements[i].Control.ControlToggle(i == 0);
        SwitchPanel(from: navElements.Count - 1, to: 0);
    }

    public void Next() => GoTo(_currentStep + 1);

    public void Previous() => GoTo(_currentStep - 1);

    public void GoTo(int index)
    {
        if (hasLoop && index >= navElements.Count)
            index = 0;
        else if (hasLoop && index < 0)
            index = navElements.Count - 1;
        SwitchPanel(_currentStep, index);
    }

    private void SwitchPanel(int from, int to)
    {
        if (to < 0 || to >= navElements.Count)
            return; // past either end

        _currentStep = to;
        navElements[to].Control.ControlToggle(true);
        navElements[to].Panel.ShowSelf();
        if (from == to)
            return;
        navElements[from].Control.ControlToggle(false);
        navElements[from].Panel.LeavePanel();
    }
}
