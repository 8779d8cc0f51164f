using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Shell;

/// <summary>
/// The log at hand where there is no terminal, a network that comes and goes, and a fresh start. Only for runs begun with
/// <c>--console</c>.
/// </summary>
public sealed class DeveloperConsole : IFrameStep, IDisposable
{
    private const int LongMessage = 50_000;
    private const int KeptOfLongMessage = 30_000;
    private const int MessagesKept = 5_000;

    private readonly IDevice _device;
    private readonly ISettings _settings;
    private readonly DataFolder _data;
    private readonly Network _network;
    private readonly PressButton _networkButton;
    private readonly Action<LogKind, string> _output = ProgramLog.Output;
    private readonly Queue<string> _log = [];

    public DeveloperConsole(
        Layers layers,
        IDevice device,
        ISettings settings,
        DataFolder data,
        IClipboard clipboard,
        Network network
    )
    {
        _device = device;
        _settings = settings;
        _data = data;
        _network = network;
        ProgramLog.Output = Capture;

        var layout = Layout.Load("DeveloperConsole");
        layers.Add("DeveloperConsole", LayerOrder.Console).Widgets.Add(layout.Root);
        var buttons = layout.Find<Container>("ButtonsObject");
        layout.Find<Button>("ShowHideToggle").Click += (_, _) => buttons.Visible = !buttons.Visible;
        _networkButton = layout.Find<PressButton>("NetworkButton");
        _networkButton.Click += (_, _) => network.CutOff = !network.CutOff;
        layout.Find<Button>("CopyLogButton").Click += (_, _) => clipboard.Text = Text;
        layout.Find<Button>("ClearLogButton").Click += (_, _) => Clear();
        layout.Find<Button>("ClearPrefsButton").Click += (_, _) =>
        {
            device.Quitting += DeleteData; // after the account has been saved for the last time
            device.Quit();
        };
    }

    /// <summary>The newest message first.</summary>
    public string Text
    {
        get
        {
            lock (_log)
                return string.Join('\n', _log.Reverse());
        }
    }

    /// <summary>A start without a network cuts it off when the console is there already.</summary>
    void IFrameStep.OnFrame()
    {
        var text = _network.CutOff ? "Включить сеть" : "Отключить сеть";
        if (_networkButton.Text != text)
            _networkButton.Text = text;
    }

    public void Dispose()
    {
        ProgramLog.Output = _output;
        _device.Quitting -= DeleteData;
    }

    private void Capture(LogKind kind, string text)
    {
        _output(kind, text);
        if (kind == LogKind.Warning)
            return;

        lock (_log)
        {
            _log.Enqueue(text.Length > LongMessage ? text[..KeptOfLongMessage] : text);
            if (_log.Count > MessagesKept)
                _log.Dequeue();
        }
    }

    private void Clear()
    {
        lock (_log)
            _log.Clear();
    }

    /// <summary>All but the program's own server: that one stands for a machine elsewhere.</summary>
    private void DeleteData()
    {
        foreach (var entry in new DirectoryInfo(_data.FullPath).EnumerateFileSystemInfos())
        {
            if (entry is DirectoryInfo { Name: not "server" } folder)
                folder.Delete(recursive: true);
            else if (entry is FileInfo)
                entry.Delete();
        }
        _settings.DeleteAll();
    }
}

public sealed class DeveloperConsoleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<DeveloperConsole>().SingleInstance();
}
