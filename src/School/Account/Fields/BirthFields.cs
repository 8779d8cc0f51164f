using System.Globalization;

namespace Zorvishek.School.Account;

/// <summary>A birthday in three fields, and as the server has it: yyyy-MM-dd.</summary>
public static class BirthFields
{
    /// <summary>The oldest children of this school were born so many years ago, the youngest last year.</summary>
    public const int OldestYears = 8;

    private const string Format = "yyyy-MM-dd";

    public static DateOnly? Read(string? birthday) =>
        DateOnly.TryParseExact(birthday, Format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
            ? day
            : null;

    /// <summary>None while a part is missing or the year is unfinished.</summary>
    public static string? Write(string day, string month, string year) =>
        day.Length > 0 && month.Length > 0 && year.Length == 4 ? $"{year}-{Parse(month):D2}-{Parse(day):D2}" : null;

    /// <summary>The nearest day on which a child of this school can have been born.</summary>
    /// <param name="known">A child that has grown older here keeps its year.</param>
    public static (string Day, string Month, string Year) Correct(
        string day,
        string month,
        string year,
        int thisYear,
        DateOnly? known = null
    )
    {
        var newest = thisYear - 1;
        var oldest = Math.Min(thisYear - OldestYears, known?.Year ?? thisYear);
        var y = Parse(year) switch
        {
            <= 0 => newest,
            < 1000 and var unfinished => unfinished,
            var typed => Math.Clamp(typed, oldest, newest),
        };
        var m = Math.Clamp(Parse(month), 1, 12);
        var d = Math.Clamp(Parse(day), 1, DateTime.DaysInMonth(y, m));
        return ($"{d}", $"{m}", $"{y}");
    }

    private static int Parse(string text) => int.TryParse(text, out var number) ? number : 0;
}
