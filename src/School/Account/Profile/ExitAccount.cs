using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Signs the parent out.</summary>
public sealed class ExitAccount : WindowBase
{
    private readonly SignOut _signOut;
    private readonly IFadeLogic _fade;

    public ExitAccount(SceneLife life, SignOut signOut, IFadeLogic fade)
        : base(life, layout: "ExitAccount")
    {
        _signOut = signOut;
        _fade = fade;
        Find<PressButton>("ConfirmButton").Click += (_, _) => Run(_ => SendLogOutMessage());
        Find<PressButton>("CancelButton").Click += (_, _) => LeavePanel();
    }

    /// <summary>Forgets who was signed in, and opens the way in.</summary>
    public void ClearDataAndLeavePanel()
    {
        _signOut.Forget();
        OpenWayIn();
    }

    private async Task SendLogOutMessage()
    {
        if (await _signOut.LogOut())
            OpenWayIn();
    }

    private void OpenWayIn()
    {
        LeavePanel();
        _fade.LoadLevel(SceneNames.MainMenu.GetDescription(), animated: false).Unawaited();
    }
}
