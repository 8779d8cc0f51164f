using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>A tab's place. What it is called, the section in view says.</summary>
public sealed class ShopSubcategory
{
    private readonly PressButton _button;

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
        var name = ShopSections.All[section].Tabs.ElementAtOrDefault(Index) ?? "";
        _button.Visible = name.Length > 0;
        _button.Text = name;
    }

    public void SetActiveBackground() => _button.SetStyle("violet");

    public void SetNormalBackground() => _button.SetStyle("white");
}
