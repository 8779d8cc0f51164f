using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>What a child has learned in a course, as parents read it.</summary>
public sealed class CourseReport
{
    public const int WeeksInProgramme = 52;

    private static readonly string[] s_tasks = ["задание", "задания", "заданий"];

    public CourseReport(ICourse course, IReadOnlyList<CompletedTestData> tests)
    {
        var weeks = course.Weeks.Values;
        var lessons = weeks.SelectMany(week => week).OfType<ILesson>().ToList();
        Lessons = lessons.Count;
        Learned = lessons.Count(IsLearned);
        // the lessons of a subject have the same place in every week
        Topics =
        [
            .. course.PassedInTopics.Select(
                (topic, place) => (topic.Name ?? "", weeks.Count(week => IsLearned(week.ElementAtOrDefault(place))))
            ),
        ];
        PassedLessons =
        [
            .. lessons.Select(lesson => Describe(lesson, tests.Any(test => test.ID == lesson.ID))).OfType<string>(),
        ];
    }

    /// <summary>Tests among them.</summary>
    public int Lessons { get; }

    public int Learned { get; }
    public IReadOnlyList<(string Name, int Learned)> Topics { get; }

    /// <summary>A line for each lesson in which something was done.</summary>
    public IReadOnlyList<string> PassedLessons { get; }

    private static bool IsLearned(ILesson? lesson) => lesson is { IsCompleted: true, IsTest: false };

    private static string? Describe(ILesson lesson, bool isTestTaken)
    {
        var done = lesson.CompletedGames.Count(status => ((MiniGameStatus)status).WasCompleted != 0);
        var result = $"{lesson.Name}. Выполнено {done} {NumericalCaseDefinition.GetCase(done, s_tasks)}.";
        if (lesson.IsTest)
            return isTestTaken ? result : null;
        return done > 0 || lesson.VideoPlayed ? $"{lesson.LessonType.GetDescription()}. {result}" : null;
    }
}
