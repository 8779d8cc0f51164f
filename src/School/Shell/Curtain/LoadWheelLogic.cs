using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <inheritdoc cref="ILoadWheel"/>
public sealed class LoadWheelLogic : ILoadWheel
{
    private const float DegreesPerSecond = 100;

    private readonly Panel _basePanel;
    private readonly Panel _veil;
    private readonly PictureBox _wheel;

    public LoadWheelLogic(Layers layers)
    {
        var layout = Layout.Load("LoadWheel");
        _basePanel = layout.Find<Panel>("basePanel");
        _veil = layout.Find<Panel>("_veil");
        _wheel = layout.Find<PictureBox>("_wheel");
        layers.Add("LoadWheel", LayerOrder.Wheel).Widgets.Add(layout.Root);
    }

    public void ShowLoadWheel(bool transparent = false)
    {
        if (_basePanel.Visible)
            return;

        Logger.Log("LOAD-WHEEL ------- SHOW!");
        _veil.Visible = !transparent;
        _basePanel.Visible = true;
        WidgetFrames.Animate(Turn);
    }

    public void HideWheel()
    {
        if (!_basePanel.Visible)
            return;

        Logger.Log("LOAD-WHEEL ------- HIDE!");
        _basePanel.Visible = false;
    }

    private bool Turn(float seconds)
    {
        _wheel.Rotation = (_wheel.Rotation + DegreesPerSecond * seconds) % 360;
        return _basePanel.Visible;
    }
}
