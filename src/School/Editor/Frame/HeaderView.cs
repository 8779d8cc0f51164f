using Microsoft.Xna.Framework.Input;
using Myra.Events;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Editor;

/// <summary>Shows the latest pages of the way; each leads back to its page.</summary>
public sealed class HeaderView : IHasContent, IDisposable
{
    /// <summary>Where the way begins: no category is open.</summary>
    public const string Title = "Панель управления";

    private const int MostLinks = 5;

    /// <summary>For the menu on the left, and on the right for the button that saves.</summary>
    private const int TakenWidth = EditorFrame.SideWidth + 480;

    private readonly HeaderPath _path;
    private readonly Layers _layers;
    private readonly Layout _layout = Layout.Load("EditorHeader");
    private readonly PressButton _backButton;
    private readonly HorizontalStackPanel _links;

    public HeaderView(HeaderPath path, Layers layers)
    {
        _path = path;
        _layers = layers;
        _backButton = _layout.Find<PressButton>("BackButton");
        _links = _layout.Find<HorizontalStackPanel>("_links");
        _backButton.Click += (_, _) => path.Select(path.Entries.Count - 2);
        path.Changed += Refresh;
        layers.Resized += Refresh;
        layers.Desktop.KeyDown += OnKey;
        Refresh();
    }

    public Widget Content => _layout.Root;

    public void Dispose()
    {
        _path.Changed -= Refresh;
        _layers.Resized -= Refresh;
        _layers.Desktop.KeyDown -= OnKey;
    }

    /// <summary>Ctrl+S saves the page, unless a message waits for its answer.</summary>
    private void OnKey(object? sender, GenericEventArgs<Keys> key)
    {
        var desktop = _layers.Desktop;
        if (
            key.Data != Keys.S
            || !desktop.IsControlDown()
            || !_backButton.IsInReach()
            || _path.Entries is not [.., { SaveAction: { } save }]
        )
            return;
        desktop.FocusedKeyboardWidget = null; // what is typed counts from the end of the typing
        save();
    }

    private void Refresh()
    {
        var entries = _path.Entries;
        var top = entries.Count - 1;
        _backButton.Enabled = top > 0;
        _backButton.Opacity = top > 0 ? 1 : 0.4f;
        _links.Widgets.Clear();
        for (var i = Math.Max(0, entries.Count - MostLinks); i < entries.Count; i++)
        {
            if (_links.Widgets.Count > 0)
                _links.Widgets.Add(Arrow());
            _links.Widgets.Add(i == top ? Current(entries[i].Value) : Link(entries[i].Value, i));
        }
        while (_links.Widgets.Count > 1 && _links.Measure(new(10_000, 100)).X > _layers.Size.X - TakenWidth)
        {
            _links.Widgets.RemoveAt(0);
            _links.Widgets.RemoveAt(0);
        }
        // where the link beside it says the same, a tip would only cover what is below
        _backButton.Tooltip = top > 0 && _links.Widgets.Count == 1 ? entries[top - 1].Value : null;
    }

    private static TextLabel Current(string title) =>
        new("staff-heading") { Text = title, VerticalAlignment = VerticalAlignment.Center };

    private PressButton Link(string title, int index)
    {
        var link = new PressButton("staff-crumb")
        {
            Id = $"Link{index}",
            VerticalAlignment = VerticalAlignment.Center,
            Content = new TextLabel
            {
                Text = title,
                Underlined = true,
                VerticalAlignment = VerticalAlignment.Center,
            },
        };
        link.Click += (_, _) => _path.Select(index);
        return link;
    }

    private static PictureBox Arrow() =>
        new()
        {
            Source = "icon-next",
            Width = 22,
            Height = 22,
            Color = Palette.Disabled,
            VerticalAlignment = VerticalAlignment.Center,
        };
}
