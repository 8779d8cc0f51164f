using System.Text.Json;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>Keeps for each child where it stopped its lessons' videos.</summary>
public sealed class VideoProgressSaveLoadService(ISettings settings)
{
    private const string Key = "VideoProgress";

    /// <summary>Of the child that was asked for last.</summary>
    public VideoProgressChildSaveLoadData? CurrenVideoProgress { get; private set; }

    public void SaveProgress(VideoProgressChildSaveLoadData value)
    {
        Logger.Log("SaveProgress");
        settings.Set(Key + value.ChildId, JsonSerializer.Serialize(value));
    }

    /// <summary>None when the child has never stopped a video.</summary>
    public VideoProgressChildSaveLoadData? LoadProgress(int childId)
    {
        if (CurrenVideoProgress?.ChildId != childId)
            CurrenVideoProgress = Read(childId);
        return CurrenVideoProgress;
    }

    /// <summary>A new one is kept only when it is saved.</summary>
    public VideoProgressChildSaveLoadData LoadProgressOrCreateNew(int childId) =>
        CurrenVideoProgress = LoadProgress(childId) ?? new() { ChildId = childId };

    /// <summary>Forgets the videos of lessons that have left the device.</summary>
    public void TryRemoveProgress(int childId, IEnumerable<int> lessonIds)
    {
        if (LoadProgress(childId) is not { } progress || lessonIds.Count(progress.TryRemove) == 0)
            return;

        if (progress.VideosProgress.Count > 0)
            SaveProgress(progress);
        else
            TryRemoveProgress(childId);
    }

    public void TryRemoveProgress(int childId)
    {
        if (!settings.Has(Key + childId))
            return;

        settings.Delete(Key + childId);
        if (CurrenVideoProgress?.ChildId == childId)
            CurrenVideoProgress = null;
    }

    private VideoProgressChildSaveLoadData? Read(int childId)
    {
        var text = settings.GetText(Key + childId);
        if (text.Length == 0)
            return null;

        try
        {
            return
                JsonSerializer.Deserialize<VideoProgressChildSaveLoadData>(text) is { VideosProgress: not null } read
                && read.ChildId == childId
                ? read
                : null;
        }
        catch (JsonException e)
        {
            Logger.LogException(e); // the videos begin at their beginning
            return null;
        }
    }
}
