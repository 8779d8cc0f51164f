using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>
/// The menu of the parents' area and the way back to the desk. A return to the program ends the visit: by then a child
/// may hold the device.
/// </summary>
public sealed class HeaderViewState : IHasContent, IPausable
{
    private readonly IFadeLogic _fade;
    private readonly Scenes _scenes;
    private readonly PressButton[] _tabs;
    private readonly Lazy<StudentsViewState> _students;

    public HeaderViewState(IFadeLogic fade, Scenes scenes, Lazy<StudentsViewState> students)
    {
        _fade = fade;
        _scenes = scenes;
        _students = students;
        var layout = Layout.Load("ParentsMenu");
        Content = layout.Root;
        _tabs = [layout.Find<PressButton>("StudentsTab")];
        foreach (var (i, tab) in _tabs.Index())
            tab.Click += (_, _) => Open(i);
        layout.Find<PressButton>("rabbitButton").Click += (_, _) => LoadZazoDuvaZadoScene();
        layout.Find<PressButton>("backButton").Click += (_, _) => LoadZazoDuvaZadoScene();
    }

    public Widget Content { get; }

    public void Open(int tab)
    {
        _tabs.Choose(tab);
        _students.Value.ShowSelf();
    }

    private void LoadZazoDuvaZadoScene() => LoadDesk().Unawaited();

    void IPausable.OnPaused() { }

    void IPausable.OnResumed() => AskWhoStudies().Unawaited();

    private async Task AskWhoStudies()
    {
        if (await LoadDesk())
            _scenes.All[0].Get<IChangeUserPopup>().OpenChangeUserPopup(forFocus: true, -1);
    }

    private Task<bool> LoadDesk() => _fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription());
}
