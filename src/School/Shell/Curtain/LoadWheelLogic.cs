using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <inheritdoc cref="ILoadWheel"/>
public sealed class LoadWheelLogic : ILoadWheel
{
    private const float DegreesPerSecond = 100;

    private readonly Curtain _curtain;
    private readonly Panel _basePanel;
    private readonly Panel _veil;
    private readonly MovingPicture _wheel;
    private readonly Holds _holds;

    public LoadWheelLogic(Layers layers, Curtain curtain)
    {
        _curtain = curtain;
        var layout = Layout.Load("LoadWheel");
        _basePanel = layout.Find<Panel>("basePanel");
        _veil = layout.Find<Panel>("_veil");
        _wheel = layout.Find<MovingPicture>("_wheel");
        _holds = new(Begin, End);
        layers.Add("LoadWheel", LayerOrder.Wheel).Widgets.Add(layout.Root);
    }

    public bool IsShown => _holds.Any;

    public IDisposable ShowLoadWheel(bool transparent = false)
    {
        if (!_holds.Any)
            _veil.Visible = !transparent;
        return _holds.Take();
    }

    public void HideWheel() => _holds.FreeAll();

    private void Begin()
    {
        Logger.Log("LOAD-WHEEL ------- SHOW!");
        _basePanel.Visible = true;
        _curtain.HidesRabbit = _veil.Visible;
        WidgetFrames.Animate(Turn);
    }

    private void End()
    {
        Logger.Log("LOAD-WHEEL ------- HIDE!");
        _basePanel.Visible = false;
        _curtain.HidesRabbit = false;
    }

    private bool Turn(float seconds)
    {
        _wheel.Turn = (_wheel.Turn + DegreesPerSecond * seconds) % 360;
        return _basePanel.Visible;
    }
}
