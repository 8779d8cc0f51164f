namespace Zorvishek.School.Core;

/// <summary>
/// Where screens tell how the program is used. It is switched off: nothing is kept, and nothing leaves the device.
/// </summary>
public static class AmplitudeService
{
    /// <param name="parametrs">Of two with one name the first counts.</param>
    public static void LogEvent(string eventType, params ReadOnlySpan<(string Param, string Value)> parametrs) { }

    public static void SetUserID(int id, bool isTestAccount) { }
}
