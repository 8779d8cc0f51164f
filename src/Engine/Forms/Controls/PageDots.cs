using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>A dot for each page of a <see cref="PageScroll"/>; a tap on one goes to its page.</summary>
public class PageDots : HorizontalStackPanel
{
    private PageScroll? _pages;

    public PageDots()
    {
        Spacing = 16;
        HorizontalAlignment = HorizontalAlignment.Center;
    }

    public PageScroll? Pages
    {
        get => _pages;
        set
        {
            if (_pages is not null)
                _pages.PageChanged -= Mark;
            _pages = value;
            if (_pages is not null)
                _pages.PageChanged += Mark;
            Update();
        }
    }

    /// <summary>To be called after pages came or went.</summary>
    public void Update()
    {
        Widgets.Clear();
        for (var i = 0; i < _pages?.Count; i++)
        {
            var page = i;
            var dot = new PressButton("bare") { Icon = "calm-radio-off", IconSize = 28 };
            dot.Click += (_, _) => _pages.GoTo(page);
            Widgets.Add(dot);
        }
        Mark(_pages?.Current ?? 0);
    }

    private void Mark(int current)
    {
        for (var i = 0; i < Widgets.Count; i++)
            ((PressButton)Widgets[i]).Icon = i == current ? "calm-radio-on" : "calm-radio-off";
    }
}
