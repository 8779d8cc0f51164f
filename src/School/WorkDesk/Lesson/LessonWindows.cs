namespace Zorvishek.School.WorkDesk;

public sealed class LessonWindows(
    LessonInfoView lessonInfo,
    TestInfoView testInfo,
    LockedByProgressPopup lockedByProgress
) : ILessonWindows
{
    public void ShowLesson() => lessonInfo.ShowSelf();

    public void ShowTest() => testInfo.OpenTestPopup();

    public void ShowLockedByProgress() => lockedByProgress.ShowSelf();
}
