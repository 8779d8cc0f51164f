using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// A screen, a panel or a popup of a scene: one layout that is shown and hidden. It lives as long as its scene and
/// listens while it is hidden.
/// </summary>
public abstract class WindowBase : IHasContent, ICreated, IPausable
{
    private const float PopSeconds = 0.28f;

    private readonly SceneLife _life;
    private readonly Layout _layout;
    private readonly Header? _header;

    /// <param name="layout">The file's root says by <c>Visible</c> whether the window is open from the start.</param>
    protected WindowBase(SceneLife life, string layout)
    {
        _life = life;
        _layout = Layout.Load(layout);
        _header = _layout.Root.GetChildren(recursive: true).OfType<Header>().FirstOrDefault();
    }

    public Widget Content => _layout.Root;
    public bool IsContentActive => Content.Visible;

    /// <summary>None in a window without a header.</summary>
    public Widget? BackButton => _header?.BackButton;

    public Action? OnShow { get; set; }
    public Action? OnHide { get; set; }

    /// <summary>Hidden when the program leaves the screen, and not shown again when it returns.</summary>
    public bool LeaveOnAppPause { get; init; }

    /// <summary>What the back button does instead of hiding the window.</summary>
    public Action? BackButtonEvent { get; init; }

    public void ShowSelf()
    {
        if (!IsContentActive)
            Appear();
        Content.Visible = true;
        ContentActivated();
    }

    public void LeavePanel()
    {
        Content.Visible = false;
        ContentDeactivated();
    }

    public void SwitchPanel(WindowBase windowToShow)
    {
        if (windowToShow is null)
            throw new ArgumentNullException(nameof(windowToShow), "windowToShow is null !");

        LeavePanel();
        windowToShow.ShowSelf();
    }

    /// <summary>Fills the window anew, shown or not.</summary>
    public virtual void RestartContent() => ContentActivated();

    public void ShowHideBackButton(bool value) => _header?.ShowBackButton = value;

    public void SetHeaderText(string value) => _header?.HeaderText = value;

    public virtual void BackButtonAction()
    {
        Logger.Log("Base Back Button Action Invoked!!");
        if (BackButtonEvent is null)
            LeavePanel();
        else
            BackButtonEvent();
    }

    public virtual void OnCreated() => _header?.OnBack = BackButtonAction;

    /// <summary>The program leaves the screen, or is back.</summary>
    protected virtual void OnAppPaused(bool onPause)
    {
        if (LeaveOnAppPause && onPause && IsContentActive)
            LeavePanel();
    }

    /// <summary>After each showing, also of a window that is already shown.</summary>
    protected virtual void ContentActivated() => OnShow?.Invoke();

    /// <summary>After each hiding, also of a hidden window.</summary>
    protected virtual void ContentDeactivated() => OnHide?.Invoke();

    /// <summary>A widget of the layout. Throws when there is none of this name.</summary>
    protected T Find<T>(string id)
        where T : Widget => _layout.Find<T>(id);

    /// <summary>Work that ends with the scene. Its failures are logged.</summary>
    protected void Run(Func<CancellationToken, Task> work) => _life.Run(work);

    void IPausable.OnPaused() => OnAppPaused(true);

    void IPausable.OnResumed() => OnAppPaused(false);

    /// <summary>A layout that calls a panel "Panel" has it pop up over what is behind; other windows are just there.</summary>
    private void Appear()
    {
        if (Content.FindChildById("Panel") is not { } panel)
            return;

        var time = 0f;
        WidgetFrames.Animate(seconds =>
        {
            time += seconds / PopSeconds;
            panel.Scale = new Vector2(0.9f + 0.1f * Ease.Over(Math.Min(time, 1)));
            panel.Opacity = Math.Min(1, time * 3);
            return time < 1;
        });
    }
}
