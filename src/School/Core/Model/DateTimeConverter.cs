using System.Globalization;

namespace Zorvishek.School.Core;

/// <summary>The server's dates.</summary>
public static class DateTimeConverter
{
    /// <summary>The zero date for a text that is missing or no date.</summary>
    public static DateTime ConvertToDateTime(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, out var date) ? date : default;

    public static string ConvertToString(DateTime date) => date.ToString("G", CultureInfo.InvariantCulture);
}
