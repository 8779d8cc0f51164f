using System.Text.Json;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Signs the parent in again at the start, and keeps and forgets what that takes.</summary>
public sealed class AutoLogInService(
    IApiLoginService session,
    ICurrentCoreGetter<IUser> userHolder,
    UserFile userFile,
    ISecrets secrets,
    ISettings settings,
    IFadeLogic fade,
    ILoadWheel wheel,
    IPopUp popUp
) : IStarted, IPausable
{
    private const string StorageKey = "AutoAuthData";
    private const string FirstOpenKey = "FirstOpenApp";

    /// <summary>Asked after in vain, and the parent has not answered yet.</summary>
    private AuthUserData? _unanswered;

    /// <summary>The main menu has opened for an account without children.</summary>
    public event Action? AddChildAwaited;

    /// <summary>Ends in a scene: the work desk, the main menu, or what <paramref name="openMainMenu"/> loads.</summary>
    public async Task CheckLoginAtSplashScene(Action openMainMenu)
    {
        AuthUserData? data = null;
        var isServerSilent = false;
        try
        {
            data = ReadData();
            if (data is not null)
            {
                using var turning = wheel.ShowLoadWheel();
                var answer = await SignIn(data);
                if (answer.Success)
                {
                    await OpenFirstScene();
                    return;
                }
                isServerSilent = !answer.IsRefused;
            }
        }
        catch (Exception e) // whatever fails, from a full disk to an answer without sense, the parent gets a screen
        {
            Logger.LogException(e);
        }

        openMainMenu();
        if (isServerSilent)
            ShowThatServerIsSilent(data!);
    }

    public void SaveData()
    {
        var data = new AuthUserData(session.EMail, Password: "", session.AuthToken, session.showTutorial);
        try
        {
            secrets.Set(StorageKey, JsonSerializer.Serialize(data));
            Logger.Log("<b>[AutoLogin]</b> AutoLogin data saved!");
        }
        catch (Exception e) // a full disk: the parent is in all the same, and will be asked at the next start
        {
            Logger.LogException(e);
        }
    }

    /// <summary>For a sign-out. Results that the server doesn't know yet stay on the device.</summary>
    public void ClearData()
    {
        secrets.Delete(StorageKey);
        userFile.TryToClearUserData();
        Logger.Log("<b>[AutoLogin]</b> All data cleared!");
    }

    /// <summary>The session is over, whatever the server thinks of it.</summary>
    public void ClearSavedAuthState()
    {
        ClearData();
        session.ClearSessionState();
    }

    void IStarted.OnStarted()
    {
        AmplitudeService.LogEvent("Start_Session");
        if (settings.GetInt(FirstOpenKey) != 0)
            return;

        AmplitudeService.LogEvent("Launch_First_Time");
        settings.Set(FirstOpenKey, 1);
    }

    void IPausable.OnPaused() { }

    /// <summary>Whoever minimises the window to look after the network would find just the sign-in.</summary>
    void IPausable.OnResumed()
    {
        if (_unanswered is { } data && userHolder.Value is null)
            ShowThatServerIsSilent(data);
    }

    /// <summary>Who is signed in has an account: the main menu must not just ask for one.</summary>
    private void ShowThatServerIsSilent(AuthUserData data)
    {
        _unanswered = data;
        popUp.Show(
            new("Школа не отвечает", "Не удалось связаться со школой. Попробуйте ещё раз чуть позже.")
            {
                Button = "Повторить попытку",
                Color = ButtonColor.bigGreen,
                OnButton = () => TryAgain(data).Unawaited(),
                OnClose = () => _unanswered = null,
                ShowWarning = true,
            }
        );
    }

    private async Task TryAgain(AuthUserData data)
    {
        _unanswered = null;
        using var turning = wheel.ShowLoadWheel();
        var answer = await SignIn(data);
        if (answer.Success)
            await OpenFirstScene();
        else if (!answer.IsRefused)
            ShowThatServerIsSilent(data);
    }

    private AuthUserData? ReadData()
    {
        // earlier versions kept it where anybody can read it
        if (settings.Has(StorageKey))
        {
            secrets.Set(StorageKey, settings.GetText(StorageKey));
            settings.Delete(StorageKey);
            settings.Flush();
        }
        return secrets.Get(StorageKey) is { } text ? JsonSerializer.Deserialize<AuthUserData>(text) : null;
    }

    private async Task<SessionAnswer> SignIn(AuthUserData data)
    {
        if (string.IsNullOrWhiteSpace(data.TokenData))
        {
            var answer = await SignInByPassword(data);
            if (!answer.Success)
                return answer;
        }
        else
        {
            Logger.Log("<b>[AutoLogin]</b> Trying remember_token auto login.");
            session.AuthToken = data.TokenData;
            session.EMail = data.Email ?? "";
            session.Password = "";
            session.showTutorial = data.TutorialShown;
        }

        var profile = await session.GetProfile();
        if (!profile.Success)
        {
            Logger.LogError($"<b>[AutoLogin]</b> Auto login profile load failed: {profile.Text}");
            ForgetIfRefused(profile);
            return profile;
        }
        SaveData();
        return profile;
    }

    private async Task<SessionAnswer> SignInByPassword(AuthUserData data)
    {
        if (string.IsNullOrWhiteSpace(data.Email) || string.IsNullOrWhiteSpace(data.Password))
        {
            Logger.Log("<b>[AutoLogin]</b> Saved auth data is incomplete. Manual login is required.");
            ClearSavedAuthState();
            return new(false, IsRefused: true);
        }

        Logger.Log("<b>[AutoLogin]</b> remember_token is missing. Falling back to legacy credentials once.");
        var answer = await session.LogIn(data.Email, data.Password);
        if (!answer.Success)
        {
            Logger.LogWarning($"<b>[AutoLogin]</b> Legacy credentials auto login failed: {answer.Text}");
            ForgetIfRefused(answer);
            return answer;
        }

        Logger.Log("Loged in <color=green>SUCCESSFULLY</color>, Loading Profile");
        SaveData(); // from here on the token does it: the password goes even if the profile doesn't come
        return answer;
    }

    private void ForgetIfRefused(SessionAnswer answer)
    {
        if (answer.IsRefused)
            ClearSavedAuthState();
    }

    /// <summary>The desk, or for an account without children the place where it gets one.</summary>
    public async Task OpenFirstScene()
    {
        if (userHolder.Value?.Children.Count > 0)
            await fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription());
        else if (await fade.LoadLevel(SceneNames.MainMenu.GetDescription(), animated: false))
            AddChildAwaited?.Invoke();
    }
}
