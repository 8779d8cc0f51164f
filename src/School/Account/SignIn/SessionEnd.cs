using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// The server has ended the session: the parent changed the password elsewhere, or was away for long. Every request would
/// fail from now on, so the parent is told and signs in anew. What a child has done waits on the device.
/// </summary>
public sealed class SessionEnd : IDisposable
{
    private readonly ApiService _api;
    private readonly IApiLoginService _session;
    private readonly AutoLogInService _autoLogIn;
    private readonly NotificationConsole _reminders;
    private readonly Scenes _scenes;
    private readonly IFadeLogic _fade;
    private readonly PopUpPanel _message;

    public SessionEnd(
        ApiService api,
        IApiLoginService session,
        AutoLogInService autoLogIn,
        NotificationConsole reminders,
        Scenes scenes,
        IFadeLogic fade,
        PopUpPanel message
    )
    {
        _api = api;
        _session = session;
        _autoLogIn = autoLogIn;
        _reminders = reminders;
        _scenes = scenes;
        _fade = fade;
        _message = message;
        api.OnAuthError += ShowSessionEnded;
    }

    public void Dispose() => _api.OnAuthError -= ShowSessionEnded;

    private void ShowSessionEnded()
    {
        // at the start and in the main menu a sign-in is under way, which tells its own failure
        if (
            _message.IsShown
            || _session.AuthToken.Length == 0
            || _scenes.ActiveName == SceneNames.SplashScene.GetDescription()
            || _scenes.ActiveName == SceneNames.MainMenu.GetDescription()
        )
            return;

        // a message of its own: those that the failed requests bring would take its place
        _message.LoadPopUp(
            new("Вход в школу", "Время работы истекло. Войдите, пожалуйста, ещё раз.")
            {
                Button = "Войти",
                OnButton = GoToSignIn,
                OnClose = GoToSignIn,
            }
        );
    }

    private void GoToSignIn()
    {
        _reminders.CancelAllNotifications(); // whoever signs in sets them again, and nobody else could switch them off
        _autoLogIn.ClearSavedAuthState();
        _fade.LoadLevel(SceneNames.MainMenu.GetDescription()).Unawaited();
    }
}
