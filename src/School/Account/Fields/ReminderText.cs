using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>Reminders in short: "Пн, Ср в 17:00".</summary>
public static class ReminderText
{
    private static readonly string[] s_days = ["Пн", "Вт", "Ср", "Чт", "Пт", "Сб", "Вс"];

    public static string Of(Notifications reminders) =>
        reminders is { RemindAboutLessons: true, Days.Count: > 0 }
            ? $"{(reminders.Days.Count == 7 ? "Каждый день" : Days(reminders.Days))} в {reminders.TimeSend}"
            : "Не напоминать";

    public static string Days(IEnumerable<int> days) => string.Join(", ", days.Select(day => s_days[day - 1]));
}
