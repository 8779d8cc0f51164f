using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// Sets a new password with the token of a letter. A real letter's link leads to the school's site, which does that too.
/// </summary>
public sealed class ChangePasswordViewState : SignInWindow
{
    private readonly ApiService _api;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<LoginWebViewState> _login;
    private readonly UniversalInputField _newPassIF;
    private readonly UniversalInputField _newPassConfirmIF;
    private string _deepLinkToken = "";

    public ChangePasswordViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        ILoadWheel wheel,
        IPopUp popUp,
        Lazy<LoginWebViewState> login
    )
        : base(life, land, layout: "ChangePassword")
    {
        _api = api;
        _wheel = wheel;
        _popUp = popUp;
        _login = login;
        _newPassIF = Find<UniversalInputField>("_newPassIF");
        _newPassConfirmIF = Find<UniversalInputField>("_newPassConfirmIF");
        _newPassIF.Construct(api, effects);
        _newPassConfirmIF.Construct(api, effects);
        _newPassIF.Entered += _newPassConfirmIF.Select;
        _newPassConfirmIF.Entered += () => Run(ChangePassword);
        Find<PressButton>("CancelButton").Click += (_, _) => SwitchPanel(_login.Value);
        Find<PressButton>("ChangePasswordButton").Click += (_, _) => Run(ChangePassword);
    }

    public void ApplyPasswordResetToken(string token)
    {
        if (string.IsNullOrWhiteSpace(token))
            return;

        _deepLinkToken = token;
        Logger.Log("A token for a new password has come.");
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        foreach (var field in (UniversalInputField[])[_newPassIF, _newPassConfirmIF])
        {
            field.Text = "";
            field.ResetError();
        }
        _newPassIF.Select();
    }

    private async Task ChangePassword(CancellationToken sceneEnded)
    {
        if (_deepLinkToken.Length == 0)
        {
            _popUp.Show(new("Ошибка", "Ссылка для сброса пароля не найдена. Откройте письмо ещё раз."));
            return;
        }
        if (_newPassIF.Text != _newPassConfirmIF.Text)
        {
            _popUp.Show(new("Ошибка", "Пароли не совпадают.") { OnButton = _newPassConfirmIF.AskAgain });
            return;
        }

        using var turning = _wheel.ShowLoadWheel();
        if (!await UniversalInputField.ValidateForm(sceneEnded, _newPassIF))
            return; // the field says why

        try
        {
            var answer = await _api.ResetPassword(_deepLinkToken, _newPassIF.Text, sceneEnded);
            answer.ThrowIfRefused();
            Logger.Log($"<b>password changing response:</b> {answer.Message}");
            _deepLinkToken = ""; // it works once
            _login.Value.Clear();
            SwitchPanel(_login.Value);
            _popUp.Show(new("Готово", "Войдите с новым паролем."));
        }
        catch (RequestException e)
        {
            Logger.Log($"<b>password changing response:</b> {e.Refusal?.AllErrors}");
            _popUp.Show(new("Ошибка", "Не удалось сбросить пароль, попробуйте еще раз!"));
        }
    }
}
