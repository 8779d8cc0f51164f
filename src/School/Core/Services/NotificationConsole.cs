/*
 * Passes reminders on to the system's notices and logs what becomes of them. Every notice goes out
 * in one group, and its title, text, time and icons come from the caller. From construction until
 * Dispose it listens to the manager's events, which serve only the log.
 */
using Zorvishek.Engine.Device;

namespace Zorvishek.School.Core;

/// <summary>The program's door to the notices of the system.</summary>
public sealed class NotificationConsole : IDisposable
{
    private const string ReminderChannelId = "reminder_channel1";

    private readonly ISystemNotices _manager;

    public NotificationConsole(ISystemNotices manager)
    {
        // The handlers are static, so Dispose removes them by naming the same methods again.
        _manager = manager;
        manager.Delivered += OnDelivered;
        manager.Expired += OnExpired;
    }

    /// <summary>What is sent for every week also comes while the program is closed.</summary>
    public bool OutlivesTheProgram => _manager.OutliveTheProgram;

    /// <param name="deliveryTime">Local time.</param>
    /// <param name="reschedule">Again every week.</param>
    /// <param name="smallIcon">A picture of <c>assets/pictures/notices</c>, as the large one.</param>
    public void SendNotification(
        string title,
        string body,
        DateTime deliveryTime,
        int? badgeNumber = null,
        bool reschedule = false,
        string smallIcon = "",
        string largeIcon = ""
    )
    {
        var notice = _manager.Schedule(
            new(title, body)
            {
                DeliveryTime = deliveryTime,
                Weekly = reschedule,
                SmallIcon = smallIcon,
                LargeIcon = largeIcon,
                BadgeNumber = badgeNumber,
                Group = ReminderChannelId,
            }
        );
        // The time is read from the notice that Schedule returned. The percent sign makes a lone H
        // or m a custom format; neither is padded, so 09:05 is logged as 9:5.
        Logger.Log(
            "[NotificationConsole] NOTIFICATION CREATED SUCCESSFULLY => "
                + $"Queue event at time {notice.DeliveryTime:%H}:{notice.DeliveryTime:%m} for day {notice.DeliveryTime.Day}"
        );
    }

    public void CancelAllNotifications()
    {
        // Goes to the manager without a group, so it isn't limited to the reminder channel.
        _manager.CancelAll();
        Logger.Log("[NotificationConsole] Cancelled All Notifications");
    }

    public void Dispose()
    {
        _manager.Delivered -= OnDelivered;
        _manager.Expired -= OnExpired;
    }

    private static void OnDelivered(SystemNotice notice) =>
        Logger.Log($"[NotificationConsole] Notification with ID \"{notice.Id}\" shown in foreground.");

    private static void OnExpired(SystemNotice notice) =>
        Logger.Log($"[NotificationConsole] Notification with title \"{notice.Title}\" expired and was not displayed.");
}
