using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>
/// Turns the reminder settings of the account's children into weekly notices of the system, from the moment the account
/// is here.
/// </summary>
public sealed class LessonReminders : IDisposable
{
    private readonly NotificationConsole _notices;
    private readonly ICurrentCoreGetter<IUser> _userHolder;
    private readonly TimeProvider _clock;

    public LessonReminders(NotificationConsole notices, ICurrentCoreGetter<IUser> userHolder, TimeProvider clock)
    {
        _notices = notices;
        _userHolder = userHolder;
        _clock = clock;
        userHolder.ValueChanged += Reschedule;
    }

    public void Dispose() => _userHolder.ValueChanged -= Reschedule;

    /// <summary>The system keeps one list of notices: whoever changes one child's reminders schedules all of them.</summary>
    public void Reschedule()
    {
        _notices.CancelAllNotifications();
        foreach (var child in _userHolder.Value?.Children ?? [])
        {
            if (child.Notifications is not { RemindAboutLessons: true, Time: { } time } settings)
                continue;
            foreach (var day in settings.Days)
                SendNotificationForDay(day, time, child.Name);
        }
    }

    private void SendNotificationForDay(int dayOfWeek, TimeOnly time, string? childName)
    {
        var now = _clock.GetLocalNow().DateTime;
        var daysAhead = (dayOfWeek + 7 - (int)now.DayOfWeek) % 7; // Sunday is 7 here and 0 in the calendar
        var delivery = now.Date.AddDays(daysAhead).Add(time.ToTimeSpan());
        if (delivery <= now)
            delivery = delivery.AddDays(7);

        Logger.Log($"START SENDING NOTIFICAITON FOR DAY - {dayOfWeek} at time {time:H:m} for CHILD - {childName}");
        _notices.SendNotification(
            "Скоро урок",
            $"{childName}, пора заниматься!",
            delivery,
            reschedule: true,
            smallIcon: "icon_small_push",
            largeIcon: "icon_0"
        );
    }
}
