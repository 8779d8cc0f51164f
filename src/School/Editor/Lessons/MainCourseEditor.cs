using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The main programme, one subject of one age group at a time.</summary>
public sealed class MainCourseEditor(ApiLessonRepository lessons, LessonOpening opening, CourseDataModel subjects)
{
    public AgeGroup CurrentAgeGroup { get; set; } = AgeGroup.age2_3;
    public LessonType SelectedLessonsType { get; set; } = LessonType.Environment;

    /// <summary>Week by week.</summary>
    public async Task<IReadOnlyList<Lesson>> LoadLessons(CancellationToken cancel)
    {
        var listed = await lessons.GetLessons(CurrentAgeGroup, SelectedLessonsType, isTest: false, cancel);
        var course = new Course(main: true, (int)CurrentAgeGroup, listed, topics: [], [(int)CurrentAgeGroup]);
        return [.. course.Lessons().Cast<Lesson>()];
    }

    /// <param name="withdraws">Children don't see the lesson any longer.</param>
    public async Task<LessonEditor> OpenLesson(Lesson lesson, bool withdraws, CancellationToken cancel)
    {
        var place = new LessonPlace(CurrentAgeGroup, lesson.WeekNum, CodeOf(lesson));
        var editor = await opening.Open(lesson, place, cancel);
        if (withdraws)
            await editor.SaveLesson(isPublished: false);
        return editor;
    }

    private string CodeOf(Lesson lesson)
    {
        var place = subjects.Get(CurrentAgeGroup)?.Lessons.ToList().IndexOf(SelectedLessonsType) ?? -1;
        return $"0.{(int)CurrentAgeGroup}.{place + 1}.{lesson.WeekNum}";
    }
}
