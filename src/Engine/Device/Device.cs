using System.ComponentModel;
using System.Reflection;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Window;

namespace Zorvishek.Engine.Device;

/// <summary>A device that the program's window plays: its short and long side stand for the screen's.</summary>
public sealed record DeviceProfile(Point Screen, float DotsPerInch)
{
    public static DeviceProfile Tablet { get; } = new(new Point(1280, 800), 149); // 10.1 inches
    public static DeviceProfile Phone { get; } = new(new Point(1200, 540), 200); // 6.6 inches
}

public sealed class Device : IDevice, IPausable, IFrameStep, IDisposable
{
    private readonly ProgramWindow _window;
    private readonly ProgramRun _run;
    private readonly ISystemPrograms _programs;
    private readonly DeepLinks _links;
    private bool _minimized;
    private bool _staysAwake;

    public Device(
        DeviceProfile profile,
        ProgramWindow window,
        ProgramRun run,
        ISystemPrograms programs,
        DeepLinks links
    )
    {
        ScreenSize = profile.Screen;
        DotsPerInch = profile.DotsPerInch;
        _window = window;
        _run = run;
        _programs = programs;
        _links = links;
        _window.Exiting += OnExiting;
        _window.Activated += OnActivated;
        _links.Called += _window.ComeToFront;
        Sdl.LetTheScreenSleep(true);
    }

    public Point ScreenSize { get; private set; }
    public float DotsPerInch { get; }
    public string OsFamily => "Linux";
    public string OsVersion { get; } = RuntimeInformation.OSDescription;
    public string Model { get; } = ReadModel();
    public string ProgramVersion { get; } =
        Assembly.GetEntryAssembly()?.GetName().Version?.ToString(fieldCount: 3) ?? "1.0.0";

    public int TargetFrameRate
    {
        get => _window.TargetFrameRate;
        set => _window.TargetFrameRate = value;
    }

    public bool StaysAwake
    {
        get => _staysAwake;
        set => Sdl.LetTheScreenSleep(!(_staysAwake = value));
    }

    public event Action? Paused;
    public event Action? Resumed;
    public event Action? Focused;
    public event Action<CancelEventArgs>? Leaving;
    public event Action? Quitting;

    public void Turn(bool landscape)
    {
        if (landscape == ScreenSize.X > ScreenSize.Y)
            return;
        ScreenSize = new Point(ScreenSize.Y, ScreenSize.X);
        _window.Resize(_window.OnScreen(ScreenSize));
    }

    public bool OpenLink(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var link) && link.IsOnTheWeb())
            return _programs.Open(link);

        ProgramLog.Write(LogKind.Warning, "A link that is no web address was not opened.");
        return false;
    }

    public bool Share(string title, string text) =>
        _programs.Open(new Uri($"mailto:?subject={Uri.EscapeDataString(title)}&body={Uri.EscapeDataString(text)}"));

    public void Quit() => _window.Exit();

    void IFrameStep.OnFrame()
    {
        var minimized = Sdl.IsMinimized(_window.Window.Handle);
        if (minimized == _minimized)
            return; // a pause that a test made lasts until the test ends it

        _minimized = minimized;
        if (minimized)
            _run.Pause();
        else
            _run.Resume();
    }

    void IPausable.OnPaused() => Paused?.Invoke();

    void IPausable.OnResumed() => Resumed?.Invoke();

    public void Dispose()
    {
        _window.Exiting -= OnExiting;
        _window.Activated -= OnActivated;
        _links.Called -= _window.ComeToFront;
    }

    private void OnActivated(object? sender, EventArgs e) => Focused?.Invoke();

    private static string ReadModel()
    {
        const string maker = "/sys/class/dmi/id/product_name"; // virtual machines and small boards lack it
        var name = File.Exists(maker) ? File.ReadAllText(maker).Trim() : "";
        return name.Length > 0 ? name : "Computer";
    }

    private void OnExiting(object? sender, ExitingEventArgs exit)
    {
        var leave = new CancelEventArgs();
        Leaving?.Invoke(leave);
        exit.Cancel = leave.Cancel;
        if (!leave.Cancel)
            Quitting?.Invoke();
    }
}
