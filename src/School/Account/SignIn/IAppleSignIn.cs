namespace Zorvishek.School.Account;

/// <summary>The platform's own sign-in. Where there is none, its buttons are hidden.</summary>
public interface IAppleSignIn
{
    /// <returns>None when the parent turned back or the platform refused; that is logged there.</returns>
    Task<AppleAccount?> SignIn(CancellationToken cancel);
}

/// <param name="Email">The platform may keep it to itself, as the name.</param>
public sealed record AppleAccount(string UserId, string IdToken, string Email = "", string DisplayName = "");
