using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A piece of the song in the list, in its colours.</summary>
public sealed class KaraokeBrowserLineView : Panel
{
    private readonly TextLabel _num;
    private readonly TextLabel _text;

    public KaraokeBrowserLineView()
    {
        HorizontalAlignment = HorizontalAlignment.Stretch;
        var layout = Layout.Load("KaraokeLine");
        Widgets.Add(layout.Root);
        _num = layout.Find<TextLabel>("_num");
        _text = layout.Find<TextLabel>("_text");
        layout.Find<PressButton>("SelectButton").Click += (_, _) => OnSelect?.Invoke();
        layout.Find<PressButton>("AddButton").Click += (_, _) => OnAdd?.Invoke();
        layout.Find<PressButton>("RemoveButton").Click += (_, _) => OnRemove?.Invoke();
    }

    public Action? OnSelect { get; set; }
    public Action? OnAdd { get; set; }
    public Action? OnRemove { get; set; }

    public void Show(KarNode node, bool isSelected)
    {
        _num.Text = $"{node.index}";
        _text.Text = node.GetColoredText(node.text.Length);
        Background = isSelected ? Theme.Current.Band : null;
    }
}
