using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Account;

/// <summary>Opens the page of the parents' area that was asked for at the gate.</summary>
public sealed class LoadingPanel(HeaderViewState menu) : IStarted
{
    private bool _isOpen;

    public void SetPanelToOpenFromGrid(int index, bool isMain, int additionalCourseID)
    {
        _isOpen = true;
        menu.Open(index);
    }

    /// <summary>Somebody looks at the scene alone.</summary>
    void IStarted.OnStarted()
    {
        if (!_isOpen)
            SetPanelToOpenFromGrid(0, isMain: false, 0);
    }
}
