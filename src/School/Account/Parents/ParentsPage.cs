using Myra.Graphics2D;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>
/// Of the pages of the parents' area one is open at a time. The menu stands beside it; in a window that is too narrow for
/// both it lies above.
/// </summary>
public sealed class OpenPage : IDisposable
{
    public const int MenuWidth = 348;
    public const int MenuHeight = 132;
    private const int PageWidth = 1572;

    private readonly Layers _layers;
    private WindowBase? _page;

    public OpenPage(Layers layers)
    {
        _layers = layers;
        layers.Resized += Place;
    }

    public bool IsBelowMenu => _layers.Size.X < MenuWidth + PageWidth;

    /// <summary>Closes the page before.</summary>
    public void Take(WindowBase page)
    {
        if (_page != page)
            _page?.LeavePanel();
        _page = page;
        Place();
    }

    public void Dispose() => _layers.Resized -= Place;

    private void Place() =>
        _page?.Content.Margin = IsBelowMenu ? new Thickness(0, MenuHeight, 0, 0) : new Thickness(MenuWidth, 0, 0, 0);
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
