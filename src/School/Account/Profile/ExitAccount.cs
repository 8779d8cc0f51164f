using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Signs the parent out.</summary>
public sealed class ExitAccount : WindowBase
{
    private readonly IApiLoginService _apiLoginService;
    private readonly AutoLogInService _autoLogInService;
    private readonly IFadeLogic _fade;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;

    public ExitAccount(
        SceneLife life,
        IApiLoginService apiLoginService,
        AutoLogInService autoLogInService,
        IFadeLogic fade,
        ILoadWheel wheel,
        IPopUp popUp
    )
        : base(life, layout: "ExitAccount")
    {
        _apiLoginService = apiLoginService;
        _autoLogInService = autoLogInService;
        _fade = fade;
        _wheel = wheel;
        _popUp = popUp;
        Find<PressButton>("ConfirmButton").Click += (_, _) => Run(_ => SendLogOutMessage());
        Find<PressButton>("CancelButton").Click += (_, _) => LeavePanel();
    }

    /// <summary>Forgets who was signed in, and opens the way in.</summary>
    public void ClearDataAndLeavePanel()
    {
        _autoLogInService.ClearData();
        _apiLoginService.ClearSessionState();
        LeavePanel();
        _fade.LoadLevel(SceneNames.MainMenu.GetDescription(), animated: false).Unawaited();
    }

    private async Task SendLogOutMessage()
    {
        using var turning = _wheel.ShowLoadWheel(); // also keeps a second tap away
        var answer = await _apiLoginService.LogOut();
        if (answer.Success)
            ClearDataAndLeavePanel();
        else
            _popUp.Show(new("Выход из приложения", "Не удалось выйти из приложения!"));
    }
}
