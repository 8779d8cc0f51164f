using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>The parent's session: every way in and out, and the account behind it.</summary>
public interface IApiLoginService
{
    string EMail { get; set; }

    /// <summary>Never leaves the memory.</summary>
    string Password { get; set; }

    /// <summary>Empty, or "Bearer " and the token.</summary>
    string AuthToken { get; set; }

    /// <summary>What the networks call the parent, from the profile or a sign-in there; none before either.</summary>
    string? FBid { get; set; }
    string? FBtoken { get; set; }
    string? APPLEid { get; set; }
    string? APPLEtoken { get; set; }

    /// <summary>The work desk begins with the tutorial.</summary>
    bool showTutorial { get; set; }

    /// <summary>Needs a network: without one nothing is sent.</summary>
    Task<SessionAnswer> LogIn(string email, string password);

    /// <summary>The same device comes back to the same account.</summary>
    Task<SessionAnswer> LogInAsGuest(string? email = null, string? name = null);

    /// <summary>Tells the parent itself when it fails.</summary>
    Task<SessionAnswer> LogInSocial(AuthProvider provider);

    /// <summary>The new account is signed in at once.</summary>
    Task<SessionAnswer> Register(
        string email,
        string password,
        string passwordConfirm,
        string name,
        string? regionName
    );

    /// <summary>Makes the account current; without a network the one that was saved on the device.</summary>
    Task<SessionAnswer> GetProfile();

    /// <summary>A refused sign-out keeps the session.</summary>
    Task<SessionAnswer> LogOut();

    /// <param name="social">"facebook" or "gamecenter".</param>
    Task<SessionAnswer> BindSocial(string social);

    /// <inheritdoc cref="BindSocial"/>
    /// <returns>With the network's name when it is done.</returns>
    Task<SessionAnswer> UnBindSocial(string social);

    /// <summary>Asks for a letter with a link to a new password.</summary>
    Task<SessionAnswer> SendPassword(string mail);

    /// <summary>The session stays: who removes an account also signs out here.</summary>
    Task<SessionAnswer> RemoveAccount();

    /// <summary>Forgets the session here, whatever the server thinks of it.</summary>
    void ClearSessionState();
}

/// <summary>How an operation of the session ended.</summary>
/// <param name="Text">For the parent or the log; often empty.</param>
/// <param name="IsRefused">The server said no. Without an answer nothing is known, and nothing may be forgotten.</param>
public readonly record struct SessionAnswer(bool Success, string Text = "", bool IsRefused = false);
