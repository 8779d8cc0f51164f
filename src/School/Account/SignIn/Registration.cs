using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>
/// Makes the parent's account and remembers it. When the school's answer is lost, the account may be there all the same:
/// the address would then be called taken, so signing in is tried first.
/// </summary>
public sealed class Registration(IApiLoginService session, AutoLogInService autoLogIn, AfterSignIn afterSignIn)
{
    private (string EMail, string Password)? _lost;

    public async Task<SessionAnswer> Register(string email, string password, string name)
    {
        var answer = await session.Register(email, password, password, name, User.NoRegion);
        if (answer is { Success: false, IsRefused: false })
        {
            _lost = (email, password);
            return await FindLost(email, password) ? new(true) : answer;
        }
        if (answer.Success)
            await Remember();
        return answer;
    }

    /// <summary>Whether this account was made although nobody said so. The parent is signed in then.</summary>
    public async Task<bool> FindLost(string email, string password)
    {
        if (_lost != (email, password))
            return false;

        var answer = await session.LogIn(email, password);
        if (answer.Success || answer.IsRefused)
            _lost = null;
        if (answer.Success)
            await Remember();
        return answer.Success;
    }

    private async Task Remember()
    {
        AmplitudeService.LogEvent("Done_Profile", ("region", ""));
        autoLogIn.SaveData();
        await afterSignIn.LoadProfile(); // else the account before stays current, unless the next form gets this one
    }
}
