namespace Zorvishek.School.Core;

/// <summary>Takes the current and the next week along for a time without a network.</summary>
public interface IOfflineController
{
    IWeekPreloadController WeekPreloadController { get; }
    bool IsDownloaded { get; }

    /// <summary>They are those that the child needs next: it goes on since they were downloaded.</summary>
    bool IsUpToDate { get; }
    void StartDownload(Action? onSuccess, Action<bool, int, int>? onError);
    void CancelDownload();
    void ClearFiles();
    List<ChildOfflineData> GetChildrenInfos();

    /// <summary>Whether a child of this account can play without a network. Nobody need have opened it yet.</summary>
    bool HasWeeksOf(IUser account);
}

/// <summary>The weeks that a child can play without a network.</summary>
public sealed record ChildOfflineData(int ChildID, List<int> OfflineWeeks);
