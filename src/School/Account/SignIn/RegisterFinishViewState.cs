using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>From here on the child can go alone.</summary>
public sealed class RegisterFinishViewState : SignInWindow
{
    private readonly AfterSignIn _afterSignIn;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;

    public RegisterFinishViewState(
        SceneLife life,
        SignInLand land,
        AfterSignIn afterSignIn,
        ILoadWheel wheel,
        IPopUp popUp
    )
        : base(life, land, layout: "RegisterFinish")
    {
        _afterSignIn = afterSignIn;
        _wheel = wheel;
        _popUp = popUp;
        Find<PressButton>("GoNextButton").Click += (_, _) => Run(_ => RunState());
    }

    private async Task RunState()
    {
        using var turning = _wheel.ShowLoadWheel();
        if (await _afterSignIn.LoadProfile())
        {
            AmplitudeService.LogEvent("Start_onb");
            await _afterSignIn.OpenDesk();
            return;
        }
        _popUp.ShowNoNetwork();
    }
}
