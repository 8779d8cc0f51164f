using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The way in for a parent who has an account: e-mail and password.</summary>
public sealed class LoginWebViewState : SignInWindow
{
    private readonly IApiLoginService _loginService;
    private readonly AfterSignIn _afterSignIn;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly Lazy<AddFirstChildViewState> _addChild;
    private readonly UniversalInputField _emailIF;
    private readonly UniversalInputField _passwordIF;

    public LoginWebViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        IApiLoginService loginService,
        AfterSignIn afterSignIn,
        ILoadWheel wheel,
        IPopUp popUp,
        Lazy<ChooseUserViewState> chooseUser,
        Lazy<AddFirstChildViewState> addChild,
        Lazy<SendPasswordViewState> forgotPassword,
        Lazy<RegisterWebViewState> newAccount
    )
        : base(life, land, layout: "Login")
    {
        _loginService = loginService;
        _afterSignIn = afterSignIn;
        _wheel = wheel;
        _popUp = popUp;
        _chooseUser = chooseUser;
        _addChild = addChild;
        _emailIF = Find<UniversalInputField>("_emailIF");
        _passwordIF = Find<UniversalInputField>("_passwordIF");
        _emailIF.Construct(api, effects);
        _passwordIF.Construct(api, effects);

        Find<PressButton>("ForgotPasswordButton").Click += (_, _) =>
        {
            forgotPassword.Value.EMail = _emailIF.Text;
            SwitchPanel(forgotPassword.Value);
        };
        Find<PressButton>("NewAccountButton").Click += (_, _) => SwitchPanel(newAccount.Value);
        Find<PressButton>("LoginButton").Click += (_, _) => Run(TryValidate);
        _emailIF.Entered += _passwordIF.Select;
        _passwordIF.Entered += () => Run(TryValidate);
    }

    public override void BackButtonAction() => SwitchPanel(_chooseUser.Value);

    /// <summary>What was typed is of no use any more.</summary>
    public void Clear() => _emailIF.Text = _passwordIF.Text = "";

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _emailIF.ResetError();
        _passwordIF.ResetError();
        _emailIF.Select();
    }

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        var needsChild = false;
        using (_wheel.ShowLoadWheel()) // also keeps a second tap away
        {
            if (await UniversalInputField.ValidateForm(sceneEnded, _emailIF, _passwordIF))
                needsChild = await Login(_emailIF.Text, _passwordIF.Text);
            else
                Refuse(isServerSilent: _emailIF.IsServerSilent || _passwordIF.IsServerSilent);
        }
        if (needsChild)
            SwitchPanel(_addChild.Value); // under the wheel's veil it would get no caret
    }

    /// <summary>Opens the desk.</summary>
    /// <returns>True if the account has no child that could study there.</returns>
    private async Task<bool> Login(string email, string password)
    {
        var answer = await _loginService.LogIn(email, password);
        if (!answer.Success)
        {
            Logger.Log("Loged in <color=red>FAIL</color>");
            Refuse(isServerSilent: !answer.IsRefused);
            if (answer.IsRefused)
            {
                _passwordIF.InitError();
                _passwordIF.AskAgain();
            }
            return false;
        }
        if (!await _afterSignIn.LoadProfile())
        {
            _popUp.ShowNoNetwork();
            return false;
        }

        _chooseUser.Value.LeavePanel();
        if (_afterSignIn.HasChildren)
            await _afterSignIn.OpenDesk();
        return !_afterSignIn.HasChildren;
    }

    /// <summary>A server that says nothing has not called the password wrong.</summary>
    private void Refuse(bool isServerSilent)
    {
        if (isServerSilent)
        {
            _emailIF.ResetError();
            _passwordIF.ResetError();
            _popUp.ShowNoNetwork();
            return;
        }
        _emailIF.Mark();
        _passwordIF.Mark();
    }
}
