namespace Zorvishek.School.LocalStore;

/// <summary>Where one child stopped each lesson's video.</summary>
public sealed class VideoProgressChildSaveLoadData
{
    public int ChildId { get; init; }
    public List<VideoProgressSaveLoadData> VideosProgress { get; init; } = [];

    /// <summary>From 0 to 1; 0 for a video that was never stopped.</summary>
    public float GetVideoSliderValue(int lessonId) =>
        VideosProgress.Find(video => video.LessonId == lessonId)?.VideoSliderValue ?? 0;

    public void AddOrUpdateProgress(int lessonId, float videoSliderValue)
    {
        var video = VideosProgress.Find(video => video.LessonId == lessonId);
        if (video is null)
            VideosProgress.Add(video = new() { LessonId = lessonId });
        video.VideoSliderValue = videoSliderValue;
    }

    public bool TryRemove(int lessonId) => VideosProgress.RemoveAll(video => video.LessonId == lessonId) > 0;
}

public sealed class VideoProgressSaveLoadData
{
    public int LessonId { get; init; }

    /// <summary>The played part of the video's length.</summary>
    public float VideoSliderValue { get; set; }
}
