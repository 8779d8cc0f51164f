using Myra.Graphics2D.UI;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>The film of a lesson of the main course. The first time it plays by itself, later from where it was left.</summary>
public sealed class LessonFilm(
    VideoLessonItem card,
    FullscreenVideoPopup fullscreenVideo,
    VideoProgressSaveLoadService positions,
    IProgressManagerService progressManager,
    ICurrentCoreGetter<IChild> currentChildHolder
)
{
    private ILesson? _shown;

    public Widget Content => card.Content;

    public void Show(ILesson lesson)
    {
        _shown = lesson;
        var child = currentChildHolder.Value;
        var progress = positions.LoadProgressOrCreateNew(child?.ID ?? 0);
        card.Load(
            child,
            lesson.VideoLink,
            lesson.Name ?? "",
            $"{lesson.ID}",
            "",
            lesson.Icon,
            progress.GetVideoSliderValue(lesson.ID),
            place =>
            {
                progress.AddOrUpdateProgress(lesson.ID, place);
                positions.SaveProgress(progress);
            }
        );
        card.SetWatched(lesson.VideoPlayed);
    }

    public void Clear()
    {
        _shown = null;
        card.ClearData();
    }

    /// <summary>Ends when the child is back from it, or at once when there is nothing new to see.</summary>
    public async Task PlayFirstTime(ILesson lesson)
    {
        if (string.IsNullOrWhiteSpace(lesson.VideoLink) || lesson.VideoPlayed)
            return;

        Logger.Log($"[Lesson {lesson.ID}] VideoPlayed = false! Start playing!");
        var end = await fullscreenVideo.LoadVideo(
            lesson.VideoLink,
            "View_Video_Lesson",
            ("video_ID", $"{lesson.ID}"),
            ("lesson_type", lesson.LessonType.GetDescription()),
            ("lesson_name", lesson.Name ?? ""),
            ("age_group_id", $"{currentChildHolder.Value?.AgeGroup}")
        );
        if (end == VideoEnd.Failed)
            return; // it plays the next time

        lesson.VideoPlayed = true;
        if (_shown == lesson)
            card.SetWatched(true);
        progressManager.StoreWatchedVideo(lesson).Unawaited();
    }
}
