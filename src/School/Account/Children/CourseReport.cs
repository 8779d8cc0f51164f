using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>What a child has learned in a course, as parents read it.</summary>
public sealed class CourseReport
{
    private static readonly string[] s_tasks = ["задание", "задания", "заданий"];

    public CourseReport(ICourse course, IReadOnlyList<CompletedTestData> tests)
    {
        var lessons = course.Lessons().ToList();
        var toLearn = lessons.FindAll(lesson => !lesson.IsTest);
        (Learned, Lessons) = Count(toLearn);
        Topics =
        [
            .. course.PassedInTopics.Select(topic =>
            {
                var (learned, all) = Count(toLearn.FindAll(lesson => (int)lesson.LessonType == topic.TopicId));
                return (topic.Name ?? "", learned, all);
            }),
        ];
        PassedLessons =
        [
            .. lessons.Select(lesson => Describe(lesson, tests.Any(test => test.ID == lesson.ID))).OfType<string>(),
        ];
    }

    /// <summary>Without tests.</summary>
    public int Lessons { get; }

    public int Learned { get; }
    public IReadOnlyList<(string Name, int Learned, int Lessons)> Topics { get; }

    /// <summary>A line for each lesson in which something was done.</summary>
    public IReadOnlyList<string> PassedLessons { get; }

    private static (int Learned, int All) Count(List<ILesson> lessons) =>
        (lessons.Count(lesson => lesson.IsCompleted), lessons.Count);

    private static string? Describe(ILesson lesson, bool isTestTaken)
    {
        var done = lesson.SolvedGames();
        var result = $"{lesson.Name}. Выполнено {done} {NumericalCaseDefinition.GetCase(done, s_tasks)}.";
        if (lesson.IsTest)
            return isTestTaken ? result : null;
        return done > 0 || lesson.VideoPlayed ? $"{lesson.LessonType.GetDescription()}. {result}" : null;
    }
}
