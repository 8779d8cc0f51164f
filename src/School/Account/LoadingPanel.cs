using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Account;

/// <summary>Begins a visit to the parents' area.</summary>
public sealed class LoadingPanel(HeaderViewState menu, StudentsViewState students, RateApp rateApp) : IStarted
{
    private bool _isOpen;

    /// <summary>Opens what was asked for at the gate.</summary>
    /// <param name="index">The menu's entry; the second one goes on to the current child's card.</param>
    /// <param name="isMain">
    /// With the first entry: the letter to support instead. With the second: another programme for the child as well.
    /// </param>
    public void SetPanelToOpenFromGrid(int index, bool isMain, int additionalCourseID)
    {
        _isOpen = true;
        var tab = (ParentsTab)index;
        menu.Open(tab == ParentsTab.Profile && isMain ? ParentsTab.Support : tab);
        if (tab == ParentsTab.Students)
            students.OpenCurrent(changesProgram: isMain);
    }

    void IStarted.OnStarted()
    {
        if (!_isOpen)
            SetPanelToOpenFromGrid(0, isMain: false, 0); // somebody looks at the scene alone
        rateApp.ShowRateAppWithCheck();
    }
}
