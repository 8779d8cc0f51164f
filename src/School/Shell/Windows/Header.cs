using Myra.Graphics2D.UI;
using Zorvishek.Engine;

namespace Zorvishek.School.Shell;

/// <summary>The title and the way back of a window. Layouts place it as <c>Header</c>.</summary>
public sealed class Header : Panel
{
    private readonly TextLabel _headerText;
    private readonly PressButton _backButton;

    public Header()
    {
        var layout = Layout.Load("Header");
        _headerText = layout.Find<TextLabel>("HeaderText");
        _backButton = layout.Find<PressButton>("BackButton");
        _backButton.Click += (_, _) => OnBack?.Invoke();
        Widgets.Add(layout.Root);
        VerticalAlignment = VerticalAlignment.Top;
    }

    public Action? OnBack { get; set; }

    public string? HeaderText
    {
        get => _headerText.Text;
        set
        {
            _headerText.Text = value;
            _headerText.Parent.Visible = !string.IsNullOrEmpty(value);
        }
    }

    public bool ShowBackButton
    {
        get => _backButton.Visible;
        set => _backButton.Visible = value;
    }
}
