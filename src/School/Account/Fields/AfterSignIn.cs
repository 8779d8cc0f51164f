using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>What follows every way in: the account comes, is remembered, and the desk opens.</summary>
public sealed class AfterSignIn(
    IApiLoginService session,
    AutoLogInService autoLogIn,
    ICurrentCoreGetter<IUser> user,
    ApiService api,
    IFadeLogic fade,
    ILoadWheel wheel
)
{
    public bool HasChildren => user.Value?.Children.Count > 0;

    /// <returns>False when the account did not come; that is logged.</returns>
    public async Task<bool> LoadProfile()
    {
        Logger.Log("Loged in <color=green>SUCCESSFULLY</color>, Loading Profile");
        var profile = await session.GetProfile();
        if (profile.Success && api.IsNetworkAvailable)
            autoLogIn.SaveData();
        return profile.Success;
    }

    /// <summary>
    /// Who is signed in; none when the account can't be had now. Until it comes, the one that was here before is current.
    /// </summary>
    public async Task<IUser?> GetUser() =>
        string.Equals(user.Value?.EMail, session.EMail, StringComparison.OrdinalIgnoreCase) || await LoadProfile()
            ? user.Value
            : null;

    /// <summary>The wheel turns until the desk is there.</summary>
    public async Task OpenDesk()
    {
        using var turning = wheel.ShowLoadWheel();
        await fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription(), animated: false);
    }
}
