using System.Globalization;
using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>When one child wants to be reminded of its lessons.</summary>
[StoredAs("Core.Notifications")]
public sealed record Notifications
{
    public Notifications(bool remind = false, string? time = null, IEnumerable<int>? days = null)
    {
        RemindAboutLessons = remind;
        TimeSend = string.IsNullOrEmpty(time) ? "00:00" : time[..Math.Min(5, time.Length)];
        Days = [.. days ?? []];
    }

    public bool RemindAboutLessons { get; set; }

    /// <summary>HH:mm</summary>
    public string TimeSend { get; }

    /// <summary>1 is Monday, 7 Sunday.</summary>
    public List<int> Days { get; }

    /// <summary>The time of day, or none when the text holds no such time.</summary>
    public TimeOnly? Time =>
        TimeOnly.TryParseExact(TimeSend, ["H:m", "H:mm", "HH:mm"], CultureInfo.InvariantCulture, default, out var time)
            ? time
            : null;
}
