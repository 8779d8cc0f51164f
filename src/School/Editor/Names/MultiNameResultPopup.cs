using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>Shows what a folder of recordings holds, and asks whether its new names shall be created.</summary>
public sealed class MultiNameResultPopup : IDisposable
{
    private readonly Layer _layer;
    private readonly Layout _layout = Layout.Load("MultiNameResult");
    private TaskCompletionSource<bool>? _answer;

    public MultiNameResultPopup(Layers layers)
    {
        _layer = layers.Add(nameof(MultiNameResultPopup), LayerOrder.Wheel);
        _layer.Widgets.Add(_layout.Root);
        Offer("Apply_Btn", true);
        Offer("Cancel_Btn", false);
        Offer("Close_Btn", false);
    }

    /// <returns>Whether staff agree.</returns>
    public Task<bool> ShowResult(NamesFolder folder)
    {
        (string Title, IReadOnlyList<string> Entries)[] lists =
        [
            ("Все имена", folder.FirstCollectedNames),
            ("Файлы без тона", folder.UnrecognizedFiles),
            ("Неполные имена", folder.IncompleteNames),
            ("Уже существуют", folder.MatchNames),
            ("Будут созданы", [.. folder.NewNames.Select(name => name.Name)]),
        ];
        var toggles = _layout.Find<VerticalStackPanel>("_toggles");
        toggles.Widgets.Clear();
        foreach (var (title, entries) in lists)
        {
            var toggle = new RadioButton { Content = new TextLabel("staff") { Text = $"{title}: {entries.Count}" } };
            toggle.PressedChanged += (_, _) =>
            {
                if (toggle.IsPressed)
                    _layout.Find<TextLabel>("ResultText").Text = string.Join('\n', entries);
            };
            toggles.Widgets.Add(toggle);
        }
        ((RadioButton)toggles.Widgets[0]).IsPressed = true;
        _layout.Root.Visible = true;
        _answer = new();
        return _answer.Task;
    }

    public void Dispose() => _layer.Dispose();

    private void Offer(string button, bool answer) =>
        _layout.Find<PressButton>(button).Click += (_, _) =>
        {
            _layout.Root.Visible = false;
            _answer?.TrySetResult(answer);
        };
}
