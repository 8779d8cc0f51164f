/*
 * Checks the report a parent gets about a course: the totals, the count per topic and a sentence
 * for each lesson that was begun. The course and its lessons are stubs given as pairs of member
 * name and value, with two weeks, one test and one empty place.
 */
using Xunit;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.Account;

public class CourseReportTests
{
    private const uint Won = 1 << 24;
    private const uint Skipped = 1 << 16;

    [Fact]
    public void AParentReadsWhatWasDone()
    {
        var week = new WeekLessons
        {
            Lesson(1, "Лес", completed: true, games: [Won, Won, Won, Won, Won]),
            Lesson(2, "Цвета", videoPlayed: true, games: [Skipped, 0, 0, 0, 0]),
            Lesson(3, "Кто говорит", games: [Won, 0, Won, 0, 0]),
            Lesson(4, "Теремок", games: [0, 0, 0, 0, 0]),
            Lesson(5, "Осенний праздник", isTest: true, completed: true, games: [Won, 0, 0, 0, 0]),
            null,
        };
        var next = new WeekLessons { Lesson(7, "Горы", completed: true, games: [Won, 0, 0, 0, 0]) };
        var course = Stub.Of<ICourse>(
            ("Weeks", new SortedDictionary<int, WeekLessons> { [1] = week, [2] = next }),
            (
                "PassedInTopics",
                new List<PassedInTopic>
                {
                    new() { TopicId = (int)LessonType.Environment, Name = "Окружающий мир" },
                    new() { TopicId = (int)LessonType.Sensory, Name = "Сенсорика" },
                }
            )
        );

        var report = new CourseReport(course, [new CompletedTestData { ID = 5 }]);

        // Lessons 1, 2, 3, 4 and 7 make five, of which 1 and 7 are completed. Test 5 is left out
        // of both numbers, and the null entry is passed over.
        Assert.Equal((5, 2), (report.Lessons, report.Learned)); // a test teaches nothing
        // The lessons are all of the first topic, so the second shows that a topic without lessons
        // is still reported, as 0 of 0.
        Assert.Equal([("Окружающий мир", 2, 5), ("Сенсорика", 0, 0)], report.Topics);
        Assert.Equal(
            [
                "Окружающий мир. Лес. Выполнено 5 заданий.",
                "Окружающий мир. Цвета. Выполнено 0 заданий.",
                "Окружающий мир. Кто говорит. Выполнено 2 задания.",
                "Осенний праздник. Выполнено 1 задание.",
                "Окружающий мир. Горы. Выполнено 1 задание.",
            ],
            report.PassedLessons
        );
    }

    private static ILesson Lesson(
        int id,
        string name,
        uint[] games,
        bool completed = false,
        bool videoPlayed = false,
        bool isTest = false
    ) =>
        Stub.Of<ILesson>(
            ("ID", id),
            ("Name", name),
            ("LessonType", LessonType.Environment),
            ("CompletedGames", games.ToList()),
            ("IsCompleted", completed),
            ("VideoPlayed", videoPlayed),
            ("IsTest", isTest)
        );
}
