using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The lessons of one additional programme.</summary>
public sealed class AdditionalLessonsTable(ApiLessonRepository lessons, LessonOpening opening)
{
    /// <summary>Week by week. Their places are counted from 0, without gaps.</summary>
    public async Task<IReadOnlyList<Lesson>> LoadLessons(AdditionalCourseInfo course, CancellationToken cancel)
    {
        var listed = await lessons.GetAdditionalLessons(course.Id, cancel);
        var weeks = listed.GroupBy(lesson => lesson.WeekNum).OrderBy(week => week.Key);
        return
        [
            .. weeks.SelectMany(week =>
                week.Select(
                    (lesson, place) =>
                    {
                        lesson.InWeekIndex = place;
                        return lesson;
                    }
                )
            ),
        ];
    }

    public Task<LessonEditor> OpenLesson(AdditionalCourseInfo course, Lesson lesson, CancellationToken cancel)
    {
        lesson.LessonType = LessonType.Environment;
        var place = new LessonPlace(
            AgeGroup.age2_3,
            lesson.WeekNum,
            CodeId: "",
            PlaceInWeek: lesson.InWeekIndex,
            CourseId: course.Id
        );
        return opening.Open(lesson, place with { CodeId = $"{course.Id}.{place.Number}" }, cancel);
    }

    /// <summary>A new lesson in the first week with room.</summary>
    public async Task<LessonEditor> CreateLesson(AdditionalCourseInfo course, CancellationToken cancel)
    {
        // asked anew: somebody else may have added some
        var (week, place) = FindNextWeekAndIndex(await LoadLessons(course, cancel));
        Logger.Log($"[AdditionalLessonsTable] Current week = {week}, index = {place}");
        var lesson = new Lesson
        {
            Name = "Пустое название урока",
            Description = "Пустое описание урока",
            LessonType = LessonType.Environment,
            WeekNum = week,
            InWeekIndex = place,
            IsAdditional = true,
        };
        var group = course.AgeGroupIds is [var first, ..] ? (AgeGroup)first : AgeGroup.age2_3;
        await lessons.CreateForAdditionalCourse(lesson, group, week, place, course.Id);
        return await OpenLesson(course, lesson, cancel);
    }

    /// <summary>
    /// The lesson stays on the server, but in no programme: unpublished, so that no child meets it in the main one.
    /// </summary>
    public async Task DetachLesson(Lesson lesson, CancellationToken cancel)
    {
        lesson.LessonType = LessonType.Environment;
        var editor = await opening.Open(lesson, new(AgeGroup.age2_3, lesson.WeekNum, CodeId: ""), cancel);
        await editor.SaveLesson(isPublished: false);
    }

    /// <summary>Puts a lesson that was taken out back to where it stood, and shows it to children if they saw it there.</summary>
    public async Task PutBack(AdditionalCourseInfo course, Lesson lesson, CancellationToken cancel)
    {
        var editor = await OpenLesson(course, lesson, cancel);
        await editor.SaveLesson(lesson.IsPublic);
    }

    /// <returns>The week from 1, the place in it from 0.</returns>
    internal static (int Week, int Place) FindNextWeekAndIndex(IReadOnlyList<Lesson> lessons)
    {
        for (var week = 1; ; week++)
        {
            var count = lessons.Count(lesson => lesson.WeekNum == week);
            if (count < LessonPlace.LessonsInWeek)
                return (week, count);
        }
    }
}
