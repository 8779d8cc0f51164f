using System.Globalization;

namespace Zorvishek.School.Core;

/// <summary>Dates and time zones as the server has them.</summary>
public static class DateTimeConverter
{
    /// <summary>The zero date for a text that is missing or no date.</summary>
    public static DateTime ConvertToDateTime(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, out var date) ? date : default;

    public static string ConvertToString(DateTime date) => date.ToString("G", CultureInfo.InvariantCulture);

    /// <summary>"+03:00"</summary>
    public static string TimeZoneText(TimeSpan offset) =>
        string.Create(CultureInfo.InvariantCulture, $"{(offset < TimeSpan.Zero ? '-' : '+')}{offset:hh\\:mm}");
}
