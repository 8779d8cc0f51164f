using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Turns the device as each scene needs it, and hides the desk while a game lies over it.</summary>
public sealed class RuntimeActionSetScreenRotation : IDeskCanvas, IDisposable
{
    private readonly Scenes _scenes;
    private readonly IDevice _device;
    private readonly Holds _hidden;

    public RuntimeActionSetScreenRotation(Scenes scenes, IDevice device)
    {
        _scenes = scenes;
        _device = device;
        _hidden = new(begin: () => SetCanvas(false), end: () => SetCanvas(true));
        scenes.Loaded += OnLoaded;
    }

    /// <summary>A tablet always lies; a phone stands upright in the main menu.</summary>
    public void SetScreenRotation() =>
        SetScreenRotation(
            _device.GetDeviceType() == DeviceKind.Tablet || _scenes.ActiveName != SceneNames.MainMenu.GetDescription()
        );

    public void SetFullscreenVideoRotation()
    {
        Logger.Log("[ORIENTATION] - SET LANDSCAPE VIDEO");
        _device.Turn(landscape: true);
    }

    public IDisposable HideCanvas() => _hidden.Take();

    public void ShowCanvas() => _hidden.FreeAll();

    public void Dispose() => _scenes.Loaded -= OnLoaded;

    private void OnLoaded(Scene scene)
    {
        if (_scenes.All.Count == 1) // games over the desk take it as it is
            SetScreenRotation();
    }

    private void SetScreenRotation(bool isLandscape)
    {
        Logger.Log(isLandscape ? "[ORIENTATION] - SET LANDSCAPE" : "[ORIENTATION] - SET PORTRAIT");
        _device.Turn(isLandscape);
    }

    private void SetCanvas(bool shown)
    {
        Logger.Log($"<b>[RuntimeActionSetScreenRotation] {(shown ? "SHOW" : "HIDE")} CANVAS</b>");
        if (_scenes.ActiveName == SceneNames.ZazoDuvaZado.GetDescription() && _scenes.All is [var scene, ..])
            scene.Layer.Visible = shown;
    }
}
