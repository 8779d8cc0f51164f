using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>The menu of categories.</summary>
public sealed class SidePanelView : IHasContent
{
    private readonly Layout _layout = Layout.Load("EditorSide");
    private readonly VerticalStackPanel _buttons;
    private readonly Dictionary<string, PressButton> _byName = [];

    public SidePanelView(IDevice device)
    {
        _buttons = _layout.Find<VerticalStackPanel>("_categories");
        _layout.Find<PressButton>("QuitButton").Click += (_, _) =>
        {
            Logger.Log("<b>Quit</b>");
            device.Quit();
        };
    }

    public Widget Content => _layout.Root;

    public void AddButton(string name, Action action)
    {
        var button = new PressButton("staff-menu")
        {
            Id = name,
            HorizontalAlignment = HorizontalAlignment.Stretch,
            Content = new TextLabel
            {
                Text = name,
                Wrap = true,
                VerticalAlignment = VerticalAlignment.Center,
            },
        };
        button.Click += (_, _) => action();
        _byName[name] = button;
        _buttons.Widgets.Add(button);
    }

    /// <summary>Marks the category whose page is open. It can't be opened again.</summary>
    public void SetIndicator(string chosen)
    {
        foreach (var (name, button) in _byName)
        {
            button.SetStyle(name == chosen ? "staff-menu-on" : "staff-menu");
            button.Enabled = name != chosen;
        }
    }
}
