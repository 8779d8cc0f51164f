using Myra.Graphics2D;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>
/// Keeps hands off form and preview while their record is on its way. Menu and header stay free: who can't wait leaves
/// there.
/// </summary>
public sealed class SavingVeil : IDisposable
{
    private const float DegreesPerSecond = 100;

    private readonly Layer _layer;
    private readonly Layout _layout = Layout.Load("LoadWheel");
    private readonly Holds _holds;

    public SavingVeil(Layers layers)
    {
        _layer = layers.Add("GameSaving", LayerOrder.Wheel);
        _layer.Widgets.Add(_layout.Root);
        _layout.Root.Id = nameof(SavingVeil);
        _layout.Root.Margin = new Thickness(EditorFrame.SideWidth, EditorFrame.HeaderHeight, 0, 0);
        _holds = new(Begin, () => _layout.Root.Visible = false);
    }

    /// <summary>Until it is disposed.</summary>
    public IDisposable Show() => _holds.Take();

    public void Dispose() => _layer.Dispose();

    private void Begin()
    {
        _layout.Root.Visible = true;
        if (_layer.Desktop is { } desktop)
            desktop.FocusedKeyboardWidget = null; // nobody types below it
        var wheel = _layout.Find<PictureBox>("_wheel");
        WidgetFrames.Animate(seconds =>
        {
            wheel.Rotation = (wheel.Rotation + seconds * DegreesPerSecond) % 360;
            return _holds.Any;
        });
    }
}
