using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The way in, or a second way in, by the platform's own account.</summary>
public sealed class LoginAppleViewState(
    IApiLoginService loginService,
    AfterSignIn afterSignIn,
    ILoadWheel wheel,
    IAppleSignIn? apple = null
)
{
    private const string Network = "gamecenter";

    public bool IsAvailable => apple is not null;

    /// <summary>Whom the school doesn't know yet gets a new account, bound to the platform's.</summary>
    /// <returns>Whether the parent is in.</returns>
    public async Task<bool> LogIn(CancellationToken cancel)
    {
        if (await AskPlatform(cancel) is not { } account)
            return false;

        using var turning = wheel.ShowLoadWheel();
        if ((await loginService.LogInSocial(AuthProvider.AppleId)).Success)
            return await afterSignIn.LoadProfile();

        var (email, name) = (NoneIfEmpty(account.Email), NoneIfEmpty(account.DisplayName));
        if (!(await loginService.LogInAsGuest(email, name)).Success)
            return false;

        AmplitudeService.LogEvent("New_User");
        await loginService.BindSocial(Network);
        return await afterSignIn.LoadProfile();
    }

    /// <returns>Whether the signed-in account can be opened by the platform's from now on.</returns>
    public async Task<bool> Bind(CancellationToken cancel) =>
        await AskPlatform(cancel) is not null && (await loginService.BindSocial(Network)).Success;

    private static string? NoneIfEmpty(string text) => text.Length == 0 ? null : text;

    private async Task<AppleAccount?> AskPlatform(CancellationToken cancel)
    {
        if (apple is null || await apple.SignIn(cancel) is not { } account)
            return null;

        AmplitudeService.LogEvent("Sign_In_With_Apple", ("show_email", account.Email.Length == 0 ? "no" : "yes"));
        (loginService.APPLEid, loginService.APPLEtoken) = (account.UserId, account.IdToken);
        return account;
    }
}
