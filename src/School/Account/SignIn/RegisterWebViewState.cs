using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A new account. Its first child comes next.</summary>
public sealed class RegisterWebViewState : SignInWindow
{
    private readonly IApiLoginService _loginService;
    private readonly AfterSignIn _afterSignIn;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly Lazy<AddChildViewState> _addChild;
    private readonly UniversalInputField _nameIF;
    private readonly UniversalInputField _emailIF;
    private readonly UniversalInputField _passwordIF;
    private readonly UniversalInputField _confirmPasswordIF;

    public RegisterWebViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        IApiLoginService loginService,
        AfterSignIn afterSignIn,
        ILoadWheel wheel,
        IPopUp popUp,
        Lazy<ChooseUserViewState> chooseUser,
        Lazy<LoginWebViewState> login,
        Lazy<AddChildViewState> addChild
    )
        : base(life, land, layout: "Register")
    {
        _loginService = loginService;
        _afterSignIn = afterSignIn;
        _wheel = wheel;
        _popUp = popUp;
        _chooseUser = chooseUser;
        _addChild = addChild;
        _nameIF = Field("_nameIF");
        _emailIF = Field("_emailIF");
        _passwordIF = Field("_passwordIF");
        _confirmPasswordIF = Field("_confirmPasswordIF");
        _nameIF.Entered += _emailIF.Select;
        _emailIF.Entered += _passwordIF.Select;
        _passwordIF.Entered += _confirmPasswordIF.Select;
        _confirmPasswordIF.Entered += () => Run(TryValidate);
        Find<PressButton>("RegisterButton").Click += (_, _) => Run(TryValidate);
        Find<PressButton>("AccExistButton").Click += (_, _) => SwitchPanel(login.Value);

        UniversalInputField Field(string id)
        {
            var field = Find<UniversalInputField>(id);
            field.Construct(api, effects);
            return field;
        }
    }

    public override void BackButtonAction() => SwitchPanel(_chooseUser.Value);

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _nameIF.Select();
    }

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        _wheel.ShowLoadWheel();
        try
        {
            UniversalInputField[] fields = [_nameIF, _emailIF, _passwordIF, _confirmPasswordIF];
            bool[] valid = await Task.WhenAll(fields.Select(field => field.ValidateField(sceneEnded)));
            if (fields.Any(field => field.IsServerSilent))
                _popUp.ShowNoNetwork();
            else if (valid.Contains(false))
                return; // the fields say why
            else if (_passwordIF.Text != _confirmPasswordIF.Text)
                _confirmPasswordIF.InitError("Пароли не совпадают");
            else
                await Register();
        }
        finally
        {
            _wheel.HideWheel();
        }
    }

    private async Task Register()
    {
        var answer = await _loginService.Register(
            _emailIF.Text,
            _passwordIF.Text,
            _confirmPasswordIF.Text,
            _nameIF.Text,
            "region"
        );
        if (!answer.Success)
            _popUp.Show(new("Регистрация", answer.IsRefused ? answer.Text : "Не удалось связаться со школой."));
        else if (await _afterSignIn.LoadProfile())
        {
            _wheel.HideWheel(); // under its veil the next form would get no caret
            SwitchPanel(_addChild.Value);
        }
        else
            _popUp.ShowNoNetwork();
    }
}
