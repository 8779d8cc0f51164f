using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The way in without an account, after a film about the school. No visible button leads here for now.</summary>
public sealed class LoginGuestViewState : SignInWindow
{
    private readonly IApiLoginService _loginService;
    private readonly AfterSignIn _afterSignIn;
    private readonly FullscreenVideoPopup _video;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly Lazy<RegistrationDoneViewState> _registrationDone;

    public LoginGuestViewState(
        SceneLife life,
        SignInLand land,
        IApiLoginService loginService,
        AfterSignIn afterSignIn,
        FullscreenVideoPopup video,
        ILoadWheel wheel,
        IPopUp popUp,
        Lazy<ChooseUserViewState> chooseUser,
        Lazy<RegisterWebViewState> registration,
        Lazy<RegistrationDoneViewState> registrationDone
    )
        : base(life, land, layout: "LoginGuest")
    {
        _loginService = loginService;
        _afterSignIn = afterSignIn;
        _video = video;
        _wheel = wheel;
        _popUp = popUp;
        _chooseUser = chooseUser;
        _registrationDone = registrationDone;

        Find<PressButton>("Go_To_Registration_Button").Click += (_, _) =>
        {
            AmplitudeService.LogEvent("Register_Normal");
            _chooseUser.Value.LeavePanel();
            SwitchPanel(registration.Value);
        };
        Find<PressButton>("Register_As_Guest_Button").Click += (_, _) => Run(_ => RegisterAsGuest());
    }

    public override void BackButtonAction()
    {
        base.BackButtonAction();
        AmplitudeService.LogEvent("Close_Recommendation");
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        AmplitudeService.LogEvent("View_Recommendation_Screen");
    }

    private async Task RegisterAsGuest()
    {
        AmplitudeService.LogEvent("Registered_As_Guest");
        LeavePanel();
        // whether it was watched, skipped or broken: the parent wants to get in
        await _video.LoadVideo(ParentsFilm.Link, "View_Promo_Video");

        using (_wheel.ShowLoadWheel())
        {
            var answer = await _loginService.LogInAsGuest();
            if (!answer.Success || !await _afterSignIn.LoadProfile())
            {
                Logger.Log("Loged in <color=red>FAIL</color>");
                _popUp.ShowNoNetwork();
                return;
            }
            if (_afterSignIn.HasChildren)
            {
                await _afterSignIn.OpenDesk();
                return;
            }
        }
        _chooseUser.Value.SwitchPanel(_registrationDone.Value);
    }
}
