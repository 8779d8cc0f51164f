using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A new account. Its first child comes next.</summary>
public sealed class RegisterWebViewState : SignInWindow
{
    private readonly Registration _registration;
    private readonly RussianEmailRule _emailRule;
    private readonly FullscreenVideoPopup _video;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly AgreeLicenseWindowPopup _agreeLicense;
    private readonly PolicyViewState _policy;
    private readonly RegistrationDoneViewState _registrationDone;
    private readonly UniversalInputField _nameIF;
    private readonly UniversalInputField _emailIF;
    private readonly UniversalInputField _passwordIF;
    private readonly UniversalInputField _confirmPasswordIF;
    private readonly CheckButton _licenseApprowed;

    public RegisterWebViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        Registration registration,
        RussianEmailRule emailRule,
        FullscreenVideoPopup video,
        ILoadWheel wheel,
        IPopUp popUp,
        Lazy<ChooseUserViewState> chooseUser,
        Lazy<LoginWebViewState> login,
        LicenseViewState license,
        AgreeLicenseWindowPopup agreeLicense,
        PolicyViewState policy,
        RegistrationDoneViewState registrationDone
    )
        : base(life, land, layout: "Register")
    {
        _registration = registration;
        _emailRule = emailRule;
        _video = video;
        _wheel = wheel;
        _popUp = popUp;
        _chooseUser = chooseUser;
        _agreeLicense = agreeLicense;
        _policy = policy;
        _registrationDone = registrationDone;
        _nameIF = Field("_nameIF");
        _emailIF = Field("_emailIF");
        _passwordIF = Field("_passwordIF");
        _confirmPasswordIF = Field("_confirmPasswordIF");
        _licenseApprowed = Find<CheckButton>("_licenseApprowed");
        _nameIF.Entered += _emailIF.Select;
        _emailIF.Entered += _passwordIF.Select;
        _passwordIF.Entered += _confirmPasswordIF.Select;
        _confirmPasswordIF.Entered += () => Run(TryValidate);
        Find<PressButton>("LicenseButton").Click += (_, _) => license.ShowSelf();
        Find<PressButton>("RegisterButton").Click += (_, _) => Run(TryValidate);
        Find<PressButton>("AccExistButton").Click += (_, _) => SwitchPanel(login.Value);

        UniversalInputField Field(string id)
        {
            var field = Find<UniversalInputField>(id);
            field.Construct(api, effects);
            return field;
        }
    }

    public bool IsLicenseApproved
    {
        get => _licenseApprowed.IsChecked;
        set => _licenseApprowed.IsChecked = value;
    }

    private UniversalInputField[] Fields => [_nameIF, _emailIF, _passwordIF, _confirmPasswordIF];

    public override void BackButtonAction() => SwitchPanel(_chooseUser.Value);

    /// <summary>Makes the account. The parent has agreed to everything.</summary>
    public void RunState() => Run(_ => Register());

    protected override void ContentActivated()
    {
        base.ContentActivated();
        Run(async _ =>
        {
            await _video.LoadVideo(ParentsFilm.Link, "View_Promo_Video");
            AmplitudeService.LogEvent("View_Registration");
            _nameIF.Select();
        });
    }

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel();
        if (await _registration.FindLost(_emailIF.Text, _passwordIF.Text))
        {
            Finish();
            return;
        }

        var valid = await UniversalInputField.ValidateForm(sceneEnded, Fields);
        if (Fields.Any(field => field.IsServerSilent))
            _popUp.ShowNoNetwork();
        else if (!valid)
            return; // the fields say why
        else if (!await _emailRule.Allows(_emailIF.Text, sceneEnded))
            _emailIF.InitError(RussianEmailRule.RussianEmailError);
        else if (_passwordIF.Text != _confirmPasswordIF.Text)
        {
            _passwordIF.Mark();
            _confirmPasswordIF.InitError("Пароли не совпадают");
            _confirmPasswordIF.AskAgain();
        }
        else if (IsLicenseApproved)
            _policy.ShowSelf();
        else
            _agreeLicense.ShowSelf();
    }

    private async Task Register()
    {
        if (!IsLicenseApproved)
            return;

        using var turning = _wheel.ShowLoadWheel();
        var answer = await _registration.Register(_emailIF.Text, _passwordIF.Text, _nameIF.Text);
        if (answer.Success)
        {
            Finish();
            return;
        }
        var reasons = answer.IsRefused ? answer.Text : "Не удалось связаться со школой.";
        _popUp.Show(new("Регистрация", reasons) { Color = ButtonColor.orange });
    }

    private void Finish()
    {
        foreach (var field in Fields)
            field.Text = "";
        SwitchPanel(_registrationDone);
    }
}
