using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Of the pages beside the menu of the parents' area one is open at a time.</summary>
public sealed class OpenPage
{
    private WindowBase? _page;

    /// <summary>Closes the page before.</summary>
    public void Take(WindowBase page)
    {
        if (_page != page)
            _page?.LeavePanel();
        _page = page;
    }
}

/// <summary>A page beside the menu of the parents' area.</summary>
public abstract class ParentsPage(SceneLife life, OpenPage open, string layout) : WindowBase(life, layout)
{
    protected override void ContentActivated()
    {
        open.Take(this);
        base.ContentActivated();
    }
}
