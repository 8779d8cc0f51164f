using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A lesson's video, watched to its end.</summary>
[StoredAs("Core.Services.WatchedVideoData")]
public sealed class WatchedVideoData : ProgressRecord
{
    public string? Title;
    public string? VideoLink;
    public LessonType LessonType;
    public string? Icon;

    public WatchedVideoData() { }

    public WatchedVideoData(ILesson lesson, bool synchronized)
        : base(lesson.ID, lesson, synchronized) => Describe(lesson);

    /// <summary>Takes what the list of watched videos shows and plays.</summary>
    public void Describe(ILesson lesson)
    {
        Title = lesson.Name;
        VideoLink = lesson.VideoLink;
        LessonType = lesson.LessonType;
        Icon = lesson.Icon;
    }
}
