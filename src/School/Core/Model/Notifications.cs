namespace Zorvishek.School.Core;

/// <summary>When one child wants to be reminded of its lessons.</summary>
public class Notifications(int childId, string? childName, bool remind, string? time, IReadOnlyList<int>? days)
{
    public int ChildId { get; } = childId;
    public string? ChildName { get; } = childName;
    public bool RemindAboutLessons { get; set; } = remind;

    /// <summary>HH:mm</summary>
    public string TimeSend { get; } = string.IsNullOrEmpty(time) ? "00:00" : time[..Math.Min(5, time.Length)];

    /// <summary>1 is Monday, 7 Sunday.</summary>
    public List<int> Days { get; } = [.. days ?? []];
}
