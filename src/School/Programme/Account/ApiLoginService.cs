using Zorvishek.Engine;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <inheritdoc cref="IApiLoginService"/>
public sealed class ApiLoginService(
    ApiService api,
    ApiSettings settings,
    FirebaseNotifications notifications,
    IDevice device,
    ISingleUserHolder userHolder,
    RecordServices records,
    UserFile userFile
) : IApiLoginService
{
    private string _authToken = "";

    public string EMail { get; set; } = "";
    public string Password { get; set; } = "";
    public bool showTutorial { get; set; }

    public string AuthToken
    {
        get => _authToken;
        set
        {
            settings.UpdateAuthToken(value);
            _authToken = settings.UserToken;
        }
    }

    public async Task<SessionAnswer> LogIn(string email, string password)
    {
        if (!api.IsNetworkAvailable)
            return new(false);

        EMail = email;
        Password = password;
        try
        {
            var answer = await api.Login(ApiService.LoginAppType.Game, email, password, Device());
            answer.ThrowIfRefused();
            AuthToken = answer.Data?.RememberToken ?? "";
            return new(true);
        }
        catch (RequestException e)
        {
            return Failure(e);
        }
    }

    public async Task<SessionAnswer> GetProfile()
    {
        if (!api.IsNetworkAvailable)
        {
            if (userFile.NewLoad() is not { } saved)
                return new(false, "There is no saved user!");
            Init(saved);
            return new(true);
        }

        try
        {
            var answer = await api.GetUser();
            answer.ThrowIfRefused();
            var user = new User(answer.Data ?? throw RequestException.Unreadable());
            Init(user);
            showTutorial = user.showTutorial;
            return new(true);
        }
        catch (RequestException e)
        {
            var failure = Failure(e);
            Logger.LogError(failure.Text);
            return failure;
        }
    }

    public async Task<SessionAnswer> LogOut()
    {
        try
        {
            var answer = await api.Logout();
            answer.ThrowIfRefused();
            ClearSessionState();
            return new(true);
        }
        catch (RequestException e)
        {
            return Failure(e);
        }
    }

    public void ClearSessionState()
    {
        AuthToken = "";
        settings.UpdateUidToken("");
        EMail = "";
        Password = "";
        showTutorial = false;
    }

    private void Init(User user)
    {
        Logger.Log("<color=blue><b>[ApiLoginService]</b> Профиль получен</color>");
        records.Fill(user);
        EMail = user.EMail ?? "";
        if (!user.SaveFileExists())
            user.Save();
        userHolder.ChangeUser(user);
        Logger.Log("<color=blue><b>[ApiLoginService]</b> User created and is loading children</color>");
    }

    private SignInDevice Device() => new(notifications.GetToken(), device.OsFamily, device.OsVersion, device.Model);

    private static SessionAnswer Failure(RequestException e) =>
        e.Refusal is { } refusal ? new(false, refusal.Reasons, IsRefused: true) : new(false, e.Message);
}
