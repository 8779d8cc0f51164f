using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// The pictures on the tiles of a lesson's games. They are let go with its window and whenever the account is saved, as
/// it is when the program is left while a game opens.
/// </summary>
public sealed class LessonPreviews(ICurrentCoreGetter<ICourse> currentCourseHolder, ILessonFiles lessonFiles)
{
    /// <returns>Whether there are new ones.</returns>
    public async Task<bool> BringBack(ILesson lesson)
    {
        if (lesson.GamesPreviews.Count >= lesson.MiniGamesPreviews.Count || currentCourseHolder.Value is not { } course)
            return false;
        lesson.GamesPreviews = await lessonFiles.LoadPreviews(course, lesson.WeekNum, lesson, mustBeWhole: false);
        return true;
    }
}
