using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The pages that the menu of the parents' area leads to, in their order.</summary>
public enum ParentsTab
{
    Profile,
    Students,
    Help,
    Support,
}

/// <summary>
/// The menu of the parents' area and the way back to the desk. A return to the program ends the visit: by then a child
/// may hold the device. Only who was sent to another program comes back to the same page.
/// </summary>
public sealed class HeaderViewState : IHasContent, IPausable, IDisposable
{
    private static readonly TimeSpan s_returnTime = TimeSpan.FromSeconds(0.5);

    private readonly SceneLife _life;
    private readonly ApiService _api;
    private readonly IFadeLogic _fade;
    private readonly Scenes _scenes;
    private readonly IDevice _device;
    private readonly Clock _clock;
    private readonly Layers _layers;
    private readonly OpenPage _open;
    private readonly Layout _layout;
    private readonly PressButton[] _tabs;
    private readonly Lazy<WindowBase>[] _pages;
    private TaskCompletionSource? _away;
    private Task<bool>? _leaving;

    public HeaderViewState(
        SceneLife life,
        ApiService api,
        IFadeLogic fade,
        Scenes scenes,
        IDevice device,
        Clock clock,
        Layers layers,
        OpenPage open,
        Lazy<ProfileViewState> profile,
        Lazy<StudentsViewState> students,
        Lazy<HelpViewState> help,
        Lazy<WriteSupportViewState> support
    )
    {
        _life = life;
        _api = api;
        _fade = fade;
        _scenes = scenes;
        _device = device;
        _clock = clock;
        _layers = layers;
        _open = open;
        _pages = [new(() => profile.Value), new(() => students.Value), new(() => help.Value), new(() => support.Value)];
        _layout = Layout.Load("ParentsMenu");
        Content = _layout.Root;
        _tabs = [.. Enum.GetValues<ParentsTab>().Select(tab => _layout.Find<PressButton>($"{tab}Tab"))];
        foreach (var tab in Enum.GetValues<ParentsTab>())
            _tabs[(int)tab].Click += (_, _) => Open(tab);
        _layout.Find<PressButton>("RateAppButton").Click += (_, _) => RateAppAsked?.Invoke();
        _layout.Find<PressButton>("rabbitButton").Click += (_, _) => LoadZazoDuvaZadoScene();
        _layout.Find<PressButton>("backButton").Click += (_, _) => LoadZazoDuvaZadoScene();
        device.Focused += OnFocused;
        layers.Resized += Place;
        Place();
    }

    public event Action? RateAppAsked;

    public Widget Content { get; }

    public void Open(ParentsTab tab)
    {
        _tabs.Choose((int)tab);
        _pages[(int)tab].Value.ShowSelf();
    }

    /// <summary>Sends the parent to another program and waits for the return, which leaves this page open.</summary>
    /// <returns>False when there was nowhere to go.</returns>
    public async Task<bool> Away(Func<bool> leave)
    {
        var away = _away = new();
        if (!leave())
        {
            _away = null;
            return false;
        }
        await away.Task; // if the scene ends before, nobody waits any more
        return true;
    }

    public void Dispose()
    {
        _device.Focused -= OnFocused;
        _layers.Resized -= Place;
    }

    void IPausable.OnPaused() { }

    void IPausable.OnResumed()
    {
        if (_away is not null)
            Return();
        else
            AskWhoStudies().Unawaited();
    }

    /// <summary>A column beside the page, or a row above it.</summary>
    private void Place()
    {
        var isRow = _open.IsBelowMenu;
        var (side, rabbit, back) = (_layout.Find<Panel>("_side"), Find("rabbitButton"), Find("backButton"));
        side.Width = isRow ? null : OpenPage.MenuWidth;
        side.Height = isRow ? OpenPage.MenuHeight : null;
        side.HorizontalAlignment = isRow ? HorizontalAlignment.Stretch : HorizontalAlignment.Left;
        var picture = _layout.Find<PictureBox>("_rabbit");
        (picture.Width, picture.Height) = isRow ? (100, 104) : (150, 156);
        (rabbit.Left, rabbit.Top) = isRow ? (20, 14) : (0, 28);
        rabbit.HorizontalAlignment = isRow ? HorizontalAlignment.Left : HorizontalAlignment.Center;
        (back.Left, back.Top) = isRow ? (-20, 0) : (0, -32);
        back.HorizontalAlignment = isRow ? HorizontalAlignment.Right : HorizontalAlignment.Center;
        back.VerticalAlignment = isRow ? VerticalAlignment.Center : VerticalAlignment.Bottom;

        Container home = isRow ? _layout.Find<RowPanel>("_row") : _layout.Find<ColumnPanel>("_column");
        foreach (var tab in (PressButton[])[.. _tabs, Find("RateAppButton")])
        {
            tab.Padding = new(isRow ? 12 : 24, 0);
            tab.RemoveFromParent();
            Grid.SetRow(tab, 0); // its place in the other one
            Grid.SetColumn(tab, 0);
            home.Widgets.Add(tab);
        }

        PressButton Find(string id) => _layout.Find<PressButton>(id);
    }

    private void LoadZazoDuvaZadoScene() => LoadDesk().Unawaited();

    /// <summary>A window that was minimised meanwhile gets the focus first, and is told of its return a moment later.</summary>
    private void OnFocused()
    {
        if (_away is not { } away)
            return;
        _life.Run(async ended =>
        {
            await Task.Delay(s_returnTime, _clock, ended);
            if (_away == away)
                Return();
        });
    }

    private async Task AskWhoStudies()
    {
        if (!_api.HasSession) // the account has just been removed, and the message that leads on went with the window
            await _fade.LoadLevel(SceneNames.MainMenu.GetDescription(), animated: false);
        else if (await LoadDesk())
            _scenes.All[0].Get<IChangeUserPopup>().OpenChangeUserPopup(forFocus: true, -1);
    }

    /// <summary>A second tap waits for the first.</summary>
    private Task<bool> LoadDesk() =>
        _leaving is { IsCompleted: false }
            ? _leaving
            : _leaving = _fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription());

    private void Return()
    {
        var away = _away;
        _away = null;
        away?.TrySetResult();
    }
}
