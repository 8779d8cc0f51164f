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

    /// <summary>Of the menu when it lies above the page.</summary>
    private const int MenuRow = 1660;

    private const int PageWidth = 1572;

    /// <summary>Keeps the letters of an upright screen as large as those of one that lies.</summary>
    private const int NarrowWidth = 1224;

    /// <summary>On a wider canvas a narrow page would lack the height for all that stands below one another.</summary>
    private const int WidestNarrow = 1400;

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

    private void Place()
    {
        if (_page?.Content is not { } content)
            return;

        var isNarrow = _layers.Size.X <= WidestNarrow;
        (_page as IFoldingPage)?.Fold(isNarrow);
        content.MinWidth = isNarrow ? NarrowWidth : PageWidth;
        content.MaxWidth = IsBelowMenu ? content.MinWidth : null;
        // menu and page are made larger or smaller each for itself
        var height = MenuHeight * content.MinWidth.Value / Math.Max(_layers.Size.X, MenuRow);
        content.Margin = IsBelowMenu ? new Thickness(0, height, 0, 0) : new Thickness(MenuWidth, 0, 0, 0);
    }
}

/// <summary>A page whose parts stand side by side only where they have room.</summary>
public interface IFoldingPage
{
    /// <param name="isNarrow">As in an upright screen: they go below one another.</param>
    void Fold(bool isNarrow);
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
