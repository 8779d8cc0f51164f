using System.Globalization;

namespace Zorvishek.Backend.Storage;

/// <summary>Dates on the wire and in the file. The client reads exactly this form.</summary>
public static class Dates
{
    private const string Format = "yyyy-MM-dd HH:mm:ss";

    public static string Text(DateTimeOffset time) => time.UtcDateTime.ToString(Format, CultureInfo.InvariantCulture);

    public static string Text(DateTime day) => day.ToString(Format, CultureInfo.InvariantCulture);

    public static DateTime Read(string text) => DateTime.ParseExact(text, Format, CultureInfo.InvariantCulture);
}
