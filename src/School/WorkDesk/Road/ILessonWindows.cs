namespace Zorvishek.School.WorkDesk;

/// <summary>What opens over the road. Whoever closes the first two clears <see cref="LessonsRoadView.isLessonOpened"/>.</summary>
public interface ILessonWindows
{
    /// <summary>The current lesson: its video and its games.</summary>
    void ShowLesson();

    /// <summary>The current lesson, which is a test.</summary>
    void ShowTest();

    /// <summary>An earlier lesson comes first; leads there.</summary>
    void ShowLockedByProgress();
}
