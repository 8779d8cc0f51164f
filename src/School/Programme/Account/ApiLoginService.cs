/*
 * Runs the player's session against the server: signing in by password, as a guest or through a
 * network, registering, loading the profile, signing out and removing the account. Most requests
 * go through Try, which turns a RequestException into a failed SessionAnswer. Tokens pass through
 * the AuthToken setter into the settings, and the e-mail, password and network ids are kept here
 * beside them. GetProfile stands apart: without a network it opens the saved user, and both ways
 * end in Init, which makes the user the current one.
 */
using Zorvishek.Engine.Device;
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
    UserFile userFile,
    CrashReports crashReports,
    IProgressManagerService progress,
    IPopUp popUp,
    TimeProvider time
) : IApiLoginService
{
    private string _authToken = "";

    /// <summary>The session that asked for it: the server may well have removed its account.</summary>
    private string? _unansweredRemoval;

    public string EMail { get; set; } = "";
    public string Password { get; set; } = "";
    public string? FBid { get; set; }
    public string? FBtoken { get; set; }
    public string? APPLEid { get; set; }
    public string? APPLEtoken { get; set; }
    public bool showTutorial { get; set; }

    public string AuthToken
    {
        get => _authToken;
        // The settings take the token first and the field then copies what they hold, so the two
        // agree after each change.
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

        // Both are stored before the request, so they stay even when the login fails.
        EMail = email;
        Password = password;
        return await Try(async () =>
        {
            var answer = await api.Login(ApiService.LoginAppType.Game, email, password, Device());
            ApplyAuthData(answer, email, password);
        });
    }

    /// <summary>
    /// Without an e-mail the present one is kept, while the password is emptied by the default of
    /// ApplyAuthData.
    /// </summary>
    public Task<SessionAnswer> LogInAsGuest(string? email = null, string? name = null) =>
        Try(async () => ApplyAuthData(await api.LoginGuest(Device(), email, name), email ?? EMail));

    public async Task<SessionAnswer> LogInSocial(AuthProvider provider)
    {
        // Both Apple providers share one pair of id and token; any other provider uses the FB
        // pair.
        var isApple = provider is AuthProvider.GameCenter or AuthProvider.AppleId;
        var (id, token) = isApple ? (APPLEid, APPLEtoken) : (FBid, FBtoken);
        if (string.IsNullOrEmpty(id) || string.IsNullOrEmpty(token))
        {
            popUp.Show(new("Авторизация", "Ошибка авторизации через appleID"));
            return new(false);
        }

        var answer = await Try(async () => ApplyAuthData(await api.LoginSocial(provider, id, token, Device()), EMail));
        if (answer.Success)
        {
            Logger.Log($"<color=green><b>[ApiLoginService]</b> Логин через {provider} выполнен.</color>");
            return answer;
        }

        if (!isApple)
            popUp.Show(new("Авторизация", "Ошибка авторизации, попробуйте еще раз!"));
        Logger.Log("<color=red><b>[ApiLoginService]</b> Логин не выполнен. Нужно смотреть локальный профиль</color>");
        return answer;
    }

    public Task<SessionAnswer> Register(
        string email,
        string password,
        string passwordConfirm,
        string name,
        string? regionName
    )
    {
        // The second token of an earlier account goes before the request, so it stays empty if the
        // registration fails.
        settings.UpdateUidToken("");
        return Try(async () =>
        {
            var device = Device();
            var region = new Region
            {
                Name = regionName,
                TimeZone = DateTimeConverter.TimeZoneText(time.LocalTimeZone.BaseUtcOffset),
            };
            var answer = await api.Register(email, password, passwordConfirm, name, region, device);
            // A refusal or an answer without data throws here, before any field of the session has
            // been changed by the new account.
            answer.ThrowIfRefused();
            var account = answer.Data ?? throw RequestException.Unreadable();
            Logger.Log("<color=blue><b>[ApiLoginService]</b> Регистрация выполнена</color>");

            (EMail, Password) = (email, password);
            showTutorial = account.ShowTutorial;
            AuthToken = account.RememberToken;
            settings.UpdateUidToken(account.UidToken);
            AmplitudeService.SetUserID(account.Id, account.TestAccount);
            crashReports.UserId = $"{account.Id}";
            // The extra login is made only if the registration itself brought no second token.
            if (string.IsNullOrWhiteSpace(settings.UserUidToken))
                await GetUidToken(device);
        });
    }

    public async Task<SessionAnswer> GetProfile()
    {
        if (!api.IsNetworkAvailable)
            return OpenSavedProfile();

        // The saved user is read while the request is under way, and awaited only once the server
        // has given a usable answer.
        var before = Task.Run(userFile.NewLoad);
        try
        {
            var answer = await api.GetUser();
            answer.ThrowIfRefused();
            var user = new User(answer.Data ?? throw RequestException.Unreadable());
            // What the saved user knows of its weeks must be carried over before Init makes the
            // new user the current one.
            if (await before is { } known)
                user.KeepWeeks(known);
            Init(user);
            showTutorial = user.showTutorial;
            BindSocialNetworks(user.BindingUserSocialNetworks);
            return new(true);
        }
        catch (Exception e)
        {
            // If the request is to be made again, everything starts anew, including the check of
            // the network and the reading of the saved user.
            if (await api.AsksAgainAfter(e))
                return await GetProfile();
            if (!api.IsNetworkAvailable)
                return OpenSavedProfile(); // it has gone meanwhile, or somebody goes on without it
            if (e is not RequestException)
                crashReports.Report(e); // an answer without sense, such as a child that is nothing
            // A failure of another kind has been reported above and is shown to the caller as an
            // unreadable answer, so this method still returns a SessionAnswer for it.
            var failure = Failure(e as RequestException ?? RequestException.Unreadable());
            Logger.LogError(failure.Text);
            return failure;
        }
    }

    public Task<SessionAnswer> LogOut() =>
        Try(async () =>
        {
            // The request is started before the next line empties the token; the other way round
            // it would begin without a session.
            var (token, leaving) = (AuthToken, api.Logout());
            AuthToken = ""; // who is leaving need not hear that the session has ended
            try
            {
                (await leaving).ThrowIfRefused();
            }
            catch (RequestException e) when (e.Refusal?.IsUnauthenticated == true)
            {
                // it has ended already, perhaps by a first try whose answer was lost
            }
            catch
            {
                // The server may still hold the session, so the token is put back and the player
                // can try again. Throwing on lets Try make the failed answer and skips the
                // clearing below.
                AuthToken = token;
                throw;
            }
            ClearSessionState();
        });

    /// <summary>
    /// An unknown name of a network is a mistake of the caller. It is thrown outside Try and so
    /// comes out of the task as an exception, not as a failed answer.
    /// </summary>
    public async Task<SessionAnswer> BindSocial(string social)
    {
        var (id, token) = social switch
        {
            "facebook" => (FBid ?? "", FBtoken ?? ""),
            "gamecenter" => (APPLEid, APPLEtoken),
            _ => throw new ArgumentOutOfRangeException(nameof(social), social, "No such network can be bound."),
        };
        if (id is null || token is null)
        {
            popUp.Show(new("Ошибка", "Неудалось привязать аккаунт AppleID"));
            return new(false);
        }
        return await Try(async () => (await api.BindSocial(social, id, token)).ThrowIfRefused());
    }

    public async Task<SessionAnswer> UnBindSocial(string social)
    {
        var answer = await Try(async () => (await api.UnbindSocial(social)).ThrowIfRefused());
        // On success the text names the network that was unbound; on failure it keeps the reason.
        return answer.Success ? answer with { Text = social } : answer;
    }

    public Task<SessionAnswer> SendPassword(string mail) =>
        Try(async () => (await api.SendPassword(mail)).ThrowIfRefused());

    /// <summary>
    /// A removal whose answer was lost leaves its token in _unansweredRemoval. If the next try with
    /// the same token is told that nobody is signed in, the account is taken as removed and the
    /// answer is a success. On a first try, with no repeat inside the request either, the same
    /// refusal is a failure.
    /// </summary>
    public Task<SessionAnswer> RemoveAccount() =>
        Try(async () =>
        {
            var (token, removing) = (AuthToken, api.RemoveAccount());
            // Compared before the token may be emptied. The field starts as null, so an empty
            // token doesn't match it by chance.
            var isRepeated = token == _unansweredRemoval;
            if (isRepeated)
                AuthToken = ""; // who is leaving need not hear that the session has ended
            try
            {
                (await removing).ThrowIfRefused();
            }
            catch (RequestException e) when (e.Refusal?.IsUnauthenticated == true && (isRepeated || e.IsRepeated))
            {
                // an earlier try has removed it, and only its answer was lost
            }
            catch (RequestException e)
            {
                AuthToken = token;
                // Only a try without a refusal leaves it open whether the account is gone; a
                // refusal is a clear answer and isn't remembered.
                if (e.Refusal is null)
                    _unansweredRemoval = token;
                throw;
            }
        });

    /// <summary>
    /// Emptying AuthToken through its setter clears the settings as well. The current user and the
    /// saved file are left alone.
    /// </summary>
    public void ClearSessionState()
    {
        AuthToken = "";
        settings.UpdateUidToken("");
        EMail = "";
        Password = "";
        FBid = FBtoken = APPLEid = APPLEtoken = "";
        showTutorial = false;
    }

    /// <summary>
    /// Only a RequestException becomes an answer; anything else goes on to the caller.
    /// </summary>
    private static async Task<SessionAnswer> Try(Func<Task> operation)
    {
        try
        {
            await operation();
            return new(true);
        }
        catch (RequestException e)
        {
            return Failure(e);
        }
    }

    private void ApplyAuthData(Response<Auth> answer, string email, string password = "")
    {
        // Must come first: a refused login then leaves the stored e-mail, password and token as
        // they were.
        answer.ThrowIfRefused();
        (EMail, Password) = (email, password);
        AuthToken = answer.Data?.RememberToken ?? "";
    }

    /// <summary>Some pages of the school's site want this second token. A new account can live without it.</summary>
    private async Task GetUidToken(SignInDevice device)
    {
        try
        {
            await api.Login(ApiService.LoginAppType.Game, EMail, Password, device);
        }
        catch (RequestException e)
        {
            // Only logged, because the account exists by now; thrown on, it would make Try report
            // the whole registration as failed.
            Logger.LogWarning($"[ApiLoginService] Register fallback login failed: {e.Message}");
        }
    }

    private void BindSocialNetworks(List<UserSocialBind> networks)
    {
        if (networks.Count == 0)
            Logger.Log("response.data.bindingUserSocialNetworks == null");
        // A network missing from the list keeps the id and token it had here. If a type comes
        // twice, the later entry wins.
        foreach (var network in networks)
        {
            switch (network.social_network_type_id)
            {
                case 1:
                    (FBid, FBtoken) = (network.social_network_id, network.social_network_token);
                    break;
                case 3:
                    (APPLEid, APPLEtoken) = (network.social_network_id, network.social_network_token);
                    break;
                case 4:
                    Logger.Log("GooglePlay has binded.");
                    break;
            }
        }
    }

    private SessionAnswer OpenSavedProfile()
    {
        if (userFile.NewLoad() is not { } saved)
            return new(false, "There is no saved user!");
        Init(saved);
        // Done after Init, when the saved user is already filled with records and is the current
        // one.
        saved.Children.ForEach(progress.RestoreTickets);
        return new(true);
    }

    /// <summary>
    /// The order counts: the records are filled in before the user is saved or handed to the
    /// holder, so both get it complete. A file that is already there isn't overwritten here.
    /// </summary>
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

    /// <summary>
    /// With a refusal the caller gets the server's reasons and IsRefused set; without one, such as
    /// when no answer came, it gets the message of the exception.
    /// </summary>
    private static SessionAnswer Failure(RequestException e) =>
        e.Refusal is { } refusal ? new(false, refusal.Reasons, IsRefused: true) : new(false, e.Message);
}
