namespace Zorvishek.School.Programme;

/// <summary>The parent's session: signs in and out and brings the account.</summary>
public interface IApiLoginService
{
    string EMail { get; set; }

    /// <summary>Never leaves the memory.</summary>
    string Password { get; set; }

    /// <summary>Empty, or "Bearer " and the token.</summary>
    string AuthToken { get; set; }
    bool showTutorial { get; set; }

    Task<SessionAnswer> LogIn(string email, string password);

    /// <summary>Makes the account current; without a network the one that was saved on the device.</summary>
    Task<SessionAnswer> GetProfile();

    /// <summary>A refused sign-out keeps the session.</summary>
    Task<SessionAnswer> LogOut();

    /// <summary>Forgets the session here, whatever the server thinks of it.</summary>
    void ClearSessionState();
}

/// <summary>How an operation of the session ended.</summary>
/// <param name="Text">For the parent or the log; often empty.</param>
/// <param name="IsRefused">The server said no. Without an answer nothing is known, and nothing may be forgotten.</param>
public readonly record struct SessionAnswer(bool Success, string Text = "", bool IsRefused = false);
