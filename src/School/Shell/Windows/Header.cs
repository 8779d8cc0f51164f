using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Shell;

/// <summary>The title and the way back of a window. Layouts place it as <c>Header</c>.</summary>
public sealed class Header : Panel
{
    /// <summary>Between the way back and what stands in the other corner.</summary>
    private static readonly Point s_room = new(1300, 110);

    private readonly Panel _plate;
    private readonly TextLabel _headerText;
    private readonly PressButton _backButton;

    public Header()
    {
        var layout = Layout.Load("Header");
        _plate = layout.Find<Panel>("_plate");
        _headerText = layout.Find<TextLabel>("HeaderText");
        _backButton = layout.Find<PressButton>("BackButton");
        _backButton.Click += (_, _) => OnBack?.Invoke();
        Widgets.Add(layout.Root);
        VerticalAlignment = VerticalAlignment.Top;
    }

    public Action? OnBack { get; set; }
    public Widget BackButton => _backButton;

    public string? HeaderText
    {
        get => _headerText.Text;
        set
        {
            _headerText.Text = value;
            if (!string.IsNullOrEmpty(value))
                _headerText.FitOrCut(s_room, 58, 48, 40, 32);
            _plate.Visible = !string.IsNullOrEmpty(value);
        }
    }

    public bool ShowBackButton
    {
        get => _backButton.Visible;
        set => _backButton.Visible = value;
    }

    /// <summary>Inside a panel: the title without a plate, the button in the panel's corner.</summary>
    public bool Plain
    {
        get => _plate.Background is null;
        set
        {
            if (!value)
                return;
            _plate.Background = null;
            _headerText.SetStyle("title");
            _backButton.Size = 96;
            (_backButton.Left, _backButton.Top, _plate.Top) = (0, 0, 0);
            _plate.Height = _backButton.Height;
        }
    }
}
