using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>How far the creation of names has come. It can be closed only once that has ended.</summary>
public sealed class MultiNamesProgressPopup : IDisposable
{
    private readonly Layer _layer;
    private readonly Layout _layout = Layout.Load("MultiNamesProgress");

    public MultiNamesProgressPopup(Layers layers)
    {
        _layer = layers.Add(nameof(MultiNamesProgressPopup), LayerOrder.Wheel);
        _layer.Widgets.Add(_layout.Root);
        _layout.Find<PressButton>("CloseButton").Click += (_, _) => SetActive(false);
    }

    public void SetActive(bool state) => _layout.Root.Visible = state;

    /// <param name="part">From 0 to 1.</param>
    public void Show(string text, float part)
    {
        _layout.Find<TextLabel>("ProgressLable").Text = text;
        _layout.Find<HorizontalProgressBar>("ProgressSlider").Value = part;
    }

    public void AllowExit(bool allowed) => _layout.Find<PressButton>("CloseButton").Visible = allowed;

    public void Dispose() => _layer.Dispose();
}
