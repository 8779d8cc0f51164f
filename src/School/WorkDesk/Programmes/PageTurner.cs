using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.WorkDesk;

/// <summary>Pages to swipe, with arrows for small hands and a dot for each. A single page has neither.</summary>
public sealed class PageTurner : Panel
{
    private readonly PageScroll _pages;
    private readonly PageDots _dots;
    private readonly PressButton _previous;
    private readonly PressButton _next;

    public PageTurner()
    {
        var layout = Layout.Load("PageTurner");
        _pages = layout.Find<PageScroll>("pages");
        _dots = layout.Find<PageDots>("dots");
        _previous = layout.Find<PressButton>("previousPage");
        _next = layout.Find<PressButton>("nextPage");
        _previous.Click += (_, _) => _pages.GoTo(_pages.Current - 1);
        _next.Click += (_, _) => _pages.GoTo(_pages.Current + 1);
        _pages.PageChanged += _ => ShowWays();
        _dots.Pages = _pages;
        Widgets.Add(layout.Root);
        ShowWays();
    }

    public int Current => _pages.Current;
    public int Count => _pages.Count;

    public void Add(Widget page)
    {
        _pages.Add(page);
        ShowWays();
    }

    public void Clear()
    {
        _pages.Clear();
        ShowWays();
    }

    /// <summary>At once, as if it had always been there.</summary>
    public void Show(int page) => _pages.GoTo(page, slide: false);

    private void ShowWays()
    {
        if (_dots.Widgets.Count != _pages.Count)
            _dots.Update();
        _dots.Visible = _pages.Count > 1;
        _previous.Visible = _pages.Current > 0;
        _next.Visible = _pages.Current < _pages.Count - 1;
    }
}
