using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Children;

/// <summary>Reads children, always through the account that they belong to.</summary>
public sealed class Pupils(Programmes programmes, TimeProvider time)
{
    /// <summary>Won games from which a child bears a title.</summary>
    private static readonly (int Stars, string Name)[] Titles =
    [
        (200, "Вундеркинд"),
        (120, "Маленький гений"),
        (60, "Знайка"),
        (20, "Умница"),
        (0, "Новичок"),
    ];

    public static ChildRow Find(SqliteConnection connection, Caller caller, int child) =>
        connection.QueryFirstOrDefault<ChildRow>(
            "SELECT * FROM children WHERE id = @child AND account_id = @AccountId",
            new { child, caller.AccountId }
        ) ?? throw Refusal.NotFound("Такого ученика в вашей учётной записи нет.");

    public ChildAnswer Read(SqliteConnection connection, Caller caller, int child) =>
        Describe(connection, caller, [Find(connection, caller, child)], allWeeks: true)[0];

    /// <summary>All children of an account, with no more than the week that each is in.</summary>
    public List<ChildAnswer> ReadShort(SqliteConnection connection, Caller caller) =>
        Describe(
            connection,
            caller,
            connection
                .Query<ChildRow>("SELECT * FROM children WHERE account_id = @AccountId ORDER BY id", caller)
                .AsList(),
            allWeeks: false
        );

    public CourseAnswer ReadCourse(SqliteConnection connection, ChildRow child, Course course)
    {
        var (week, lesson) = connection.QueryFirstOrDefault<(int, int)>(
            "SELECT current_week, lesson_id FROM child_courses WHERE child_id = @id AND main = @main AND course_id = @course",
            new
            {
                id = child.Id,
                main = course.IsMain,
                course = course.Id,
            }
        );
        return Progress(connection, child.Id).Describe(course, WeekOf(course, week), lesson, allWeeks: true);
    }

    public static Progress Progress(SqliteConnection connection, int child) =>
        Progress(connection, [child]).GetValueOrDefault(child, Children.Progress.None);

    /// <summary>Where the child begins when it is chosen.</summary>
    public Course MainCourse(ChildRow child) =>
        programmes.Current.Find(new(IsMain: true, child.AgeGroupId))
        ?? throw Refusal.NotFound("Для этого возраста пока нет программы.");

    /// <summary>
    /// The course whose road this device shows. It may be no longer the child's: another device has changed the programme,
    /// and this one goes on until the child is chosen again.
    /// </summary>
    public Course CourseOnScreen(Caller caller, ChildRow child) =>
        (caller.CurrentChildId == child.Id ? programmes.Current.Find(caller.CurrentCourse) : null) ?? MainCourse(child);

    private List<ChildAnswer> Describe(
        SqliteConnection connection,
        Caller caller,
        List<ChildRow> children,
        bool allWeeks
    )
    {
        if (children.Count == 0)
            return [];

        var ids = children.ConvertAll(child => child.Id);
        var progress = Progress(connection, ids);
        var places = connection
            .Query<(int Child, bool Main, int Course, int Week, int Lesson)>(
                "SELECT child_id, main, course_id, current_week, lesson_id FROM child_courses WHERE child_id IN @ids",
                new { ids }
            )
            .ToDictionary(row => (row.Child, row.Main, row.Course), row => (row.Week, row.Lesson));
        var bonuses = connection
            .Query<(int Child, string Date)>(
                "SELECT child_id, max(date) FROM child_bonuses WHERE child_id IN @ids GROUP BY child_id",
                new { ids }
            )
            .ToDictionary(row => row.Child, row => row.Date);
        return children.ConvertAll(child =>
        {
            var done = progress.GetValueOrDefault(child.Id, Children.Progress.None);
            var courses = programmes.Current.For(child.AgeGroupId).ToList();
            var current = CourseOnScreen(caller, child);
            if (!current.IsFor(child.AgeGroupId))
                current = MainCourse(child);
            return Describe(
                child,
                done,
                bonuses.GetValueOrDefault(child.Id, ""),
                new CourseIdAnswer(current.IsMain ? 1 : 0, current.Id),
                unseen: [.. courses.Where(c => !c.IsMain && !done.HasPlayed(c)).Select(c => c.Id)],
                courses.ConvertAll(course =>
                {
                    var (week, lesson) = places.GetValueOrDefault((child.Id, course.IsMain, course.Id));
                    // Nothing ever fetches the other weeks of an additional course.
                    return done.Describe(course, WeekOf(course, week), lesson, allWeeks || !course.IsMain);
                })
            );
        });
    }

    private ChildAnswer Describe(
        ChildRow child,
        Progress progress,
        string lastBonus,
        CourseIdAnswer current,
        List<int> unseen,
        List<CourseAnswer> courses
    )
    {
        var start = Dates.Read(child.StartingTeaching);
        var now = time.GetUtcNow().UtcDateTime;
        return new ChildAnswer
        {
            Id = child.Id,
            Name = child.Name,
            AvatarId = child.Avatar,
            Birthday = child.Birthday,
            IsSequential = child.IsSequential,
            AgeGroupId = child.AgeGroupId,
            AgeGroupCountChange = 0, // after two the client leads to the support, and on a family's machine nobody answers
            StatusName = Titles.First(title => progress.Stars >= title.Stars).Name,
            TicketsCount = child.TicketsCount,
            SpentTickets = child.EarnedTickets - child.TicketsCount,
            EarnedTickets = child.EarnedTickets,
            StarsCount = progress.Stars,
            RemindAboutLessons = child.RemindAboutLessons,
            NotificationDaysOfWeek = child.NotificationDaysOfWeek,
            NotificationTimeSend = child.NotificationTimeSend,
            StartingTeaching = child.StartingTeaching,
            EndDate = Dates.Text(start.AddYears(1)),
            EndMonth = Dates.Text(NextMonth(start, now)),
            NextMonthDate = OpeningDay(child, start, now) is { } day ? Dates.Text(day) : "",
            LastBonus = lastBonus == "" ? "" : lastBonus + " 00:00:00",
            HintShow = child.HintShow,
            NotViewedAdditional = unseen,
            CurrentCourseId = current,
            Courses = courses,
        };
    }

    /// <summary>
    /// When the lessons that staff are working on should open. A day that has passed without them is not followed by
    /// another one: nobody would believe that.
    /// </summary>
    private DateTime? OpeningDay(ChildRow child, DateTime start, DateTime now)
    {
        if (programmes.Current.PlannedSince(child.AgeGroupId) is not { } planned)
            return null;
        var day = NextMonth(start, planned > start ? planned : start);
        return day > now ? day : null;
    }

    /// <summary>A child's months begin on the day on which it began.</summary>
    private static DateTime NextMonth(DateTime start, DateTime after)
    {
        var months = (after.Year - start.Year) * 12 + after.Month - start.Month;
        return start.AddMonths(months) > after ? start.AddMonths(months) : start.AddMonths(months + 1);
    }

    /// <summary>The client stops loading a course whose current week is missing.</summary>
    private static int WeekOf(Course course, int week) =>
        course.Weeks.Any(w => w.Number == week) ? week : course.Weeks.FirstOrDefault()?.Number ?? 1;

    private static Dictionary<int, Progress> Progress(SqliteConnection connection, List<int> children)
    {
        var lessons = connection
            .Query<(int Child, int Lesson, bool Video, bool Completed)>(
                "SELECT child_id, lesson_id, video_played, completed FROM child_lessons WHERE child_id IN @children",
                new { children }
            )
            .ToLookup(row => row.Child);
        var games = connection
            .Query<(int Child, int Game, uint Status, int Attempts, bool Rewarded)>(
                "SELECT child_id, game_id, status, attempts, rewarded FROM child_games WHERE child_id IN @children",
                new { children }
            )
            .ToLookup(row => row.Child);
        return children.ToDictionary(
            child => child,
            child => new Progress(
                lessons[child].ToDictionary(row => row.Lesson, row => new LessonResult(row.Video, row.Completed)),
                games[child]
                    .ToDictionary(row => row.Game, row => new GameResult(row.Status, row.Attempts, row.Rewarded))
            )
        );
    }
}
