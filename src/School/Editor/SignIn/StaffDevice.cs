using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Editor;

/// <summary>How this machine signs staff in. Nothing of it comes with the program.</summary>
public sealed class StaffDevice(ISettings settings)
{
    private const string TokenKey = "StaffDeviceToken";

    /// <summary>Filled in by itself, for who signs in often.</summary>
    public string Email { get; } = Environment.GetEnvironmentVariable("ZORVISHEK_STAFF_EMAIL") ?? "";
    public string Password { get; } = Environment.GetEnvironmentVariable("ZORVISHEK_STAFF_PASSWORD") ?? "";

    /// <summary>Made once.</summary>
    public string Token
    {
        get
        {
            if (settings.GetText(TokenKey) is { Length: > 0 } known)
                return known;
            var token = Guid.NewGuid().ToString();
            settings.Set(TokenKey, token);
            return token;
        }
    }
}
