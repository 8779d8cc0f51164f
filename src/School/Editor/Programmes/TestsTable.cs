using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>An age group has four tests a year, an additional programme has one.</summary>
public sealed class TestsTable(ApiLessonRepository lessons, LessonOpening opening)
{
    private static readonly int[] s_weeks = [9, 22, 35, 48];

    public async Task<IReadOnlyList<Lesson>> LoadTests(AgeGroup group, bool isSeasonal, CancellationToken cancel)
    {
        var tests = await lessons.GetLessonsBySeasonalState(group, isSeasonal, cancel);
        return [.. s_weeks.Select(week => tests.FirstOrDefault(test => test.WeekNum == week)).OfType<Lesson>()];
    }

    public Task<LessonEditor> OpenTest(AgeGroup group, Lesson test, CancellationToken cancel)
    {
        var number = Array.IndexOf(s_weeks, test.WeekNum) + 1;
        return Open(test, new(group, test.WeekNum, $"T.{(int)group}.{number}"), cancel);
    }

    /// <summary>The test of a programme, which is made when it is first asked for.</summary>
    public async Task<LessonEditor> OpenAdditionalTest(AdditionalCourseInfo course, CancellationToken cancel)
    {
        var tests = await lessons.GetAdditionalTests(course.Id, cancel);
        var test = tests.FirstOrDefault() ?? await CreateTest(course);
        return await Open(test, new(AgeGroup.age2_3, test.WeekNum, $"{course.Id}.T", CourseId: course.Id), cancel);
    }

    private Task<LessonEditor> Open(Lesson test, LessonPlace place, CancellationToken cancel)
    {
        test.LessonType = LessonType.Environment;
        return opening.Open(test, place, cancel);
    }

    private async Task<Lesson> CreateTest(AdditionalCourseInfo course)
    {
        var test = new Lesson
        {
            Name = "Пустой доп тест",
            Description = "Еще не редактировали",
            LessonType = LessonType.Environment,
            WeekNum = 1,
            IsTest = true,
            IsAdditional = true,
        };
        await lessons.CreateForAdditionalCourse(test, AgeGroup.age2_3, test.WeekNum, placeInWeek: 0, course.Id);
        return test;
    }
}
