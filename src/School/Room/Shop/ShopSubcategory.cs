using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>A tab's place. What it is called, the section in view says.</summary>
public sealed class ShopSubcategory
{
    private const int Few = 5;

    private readonly PressButton _button;
    private bool _isOneOfMany;

    public ShopSubcategory(int index, Action<ShopSubcategory> choose)
    {
        Index = index;
        _button = new PressButton("white") { Id = $"tab-{index}", Height = 112 };
        _button.Click += (_, _) => choose(this);
    }

    public int Index { get; }

    public Widget Content => _button;

    public void Show(int section)
    {
        var tabs = ShopSections.All[section].Tabs;
        var name = tabs.ElementAtOrDefault(Index) ?? "";
        _isOneOfMany = tabs.Length > Few;
        _button.Visible = name.Length > 0;
        _button.Text = name;
    }

    public void SetActiveBackground() => Wear("violet");

    public void SetNormalBackground() => Wear("white");

    /// <summary>Eight tabs are seen at once: a child would not look for those beyond the edge.</summary>
    private void Wear(string style)
    {
        _button.SetStyle(style);
        if (!_isOneOfMany || _button.Content is not TextLabel label)
            return;
        label.Size = 32;
        _button.Padding = new Thickness(24, 4, 24, 24);
    }
}
