using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

// The road of weeks: what is held, what is open, where the rabbit stands.
public sealed partial class Course
{
    private const int FirstWeek = 1;
    private const int LastWeek = 52;

    /// <summary>The road shows so many closed lessons for a week that the server doesn't give.</summary>
    private const int LessonsInEmptyWeek = 6;

    [NotStored]
    private readonly Dictionary<int, Task> _weeksOnTheirWay = [];

    [NotStored]
    public int RabbitWeekNum { get; private set; } = FirstWeek;

    [NotStored]
    public ILesson? RabbitLesson { get; private set; }

    public void SetWeekLessons(IReadOnlyList<WeekLessons>? weeks)
    {
        HoldWeeks(weeks ?? []);
        foreach (var week in Weeks.Values)
        {
            for (var i = 0; i < week.Count; i++)
            {
                if (week[i] is not { } lesson)
                    continue;
                lesson.WeekNum = week.WeekNum;
                lesson.InWeekIndex = i;
                if (lesson.ID == CurrentLessonID && CurrentLessonID != 0)
                    CurrentLesson = lesson;
            }
        }
    }

    public void SetLessonsMode()
    {
        if (Weeks.Count == 0 || _services.CurrentChild.Value is not { } child)
        {
            Logger.Log(
                "<color=red>[Updating course DUE to program model] - weeks count == 0 OR _currentChildHolder == null/ return</color>"
            );
            return;
        }

        SetLocks(child.Study_mode);
        SetRabbitLesson();
        OnLessonsSet?.Invoke();
    }

    public void SetRabbitLesson()
    {
        if (!IsMain)
            return;

        foreach (var lesson in this.Lessons())
            lesson.IsRabbit = false;

        var next = this.Lessons().FirstOrDefault(l => l is { IsLockedByProgress: false, IsCompleted: false });
        if ((next ?? this.Lessons().LastOrDefault()) is not { } rabbit)
            return;

        RabbitLesson = rabbit;
        RabbitWeekNum = rabbit.WeekNum;
        rabbit.IsRabbit = true;
        Logger.Log(
            next is null
                ? $"<color=blue><b>[Course]</b>SetCurrentRabbit AS LAST COMPLETED! week = {rabbit.WeekNum}</color>"
                : $"<color=blue><b>[Course]</b>SetCurrentRabbit с ID = {rabbit.ID}!</color>"
        );
    }

    public ILesson? GetRabbitLesson() => IsMain ? this.Lessons().FirstOrDefault(l => l.IsRabbit) : null;

    public IReadOnlyList<ILesson?> GetWeekLessons(int week)
    {
        if (!Weeks.TryGetValue(week, out var lessons))
        {
            Logger.LogError($"[Course] No week {week} in course");
            return [];
        }

        if (lessons.Exists(lesson => lesson is not null))
        {
            FetchWeek(week + 1).Unawaited();
            FetchWeek(week - 1).Unawaited();
        }
        return lessons;
    }

    public List<ILesson> GetAllCompletedLessons() => [.. this.Lessons().Where(l => l.IsCompleted)];

    public ILesson? GetNextLesson()
    {
        var current = Weeks.GetValueOrDefault(CurrentWeekNum)?.FindIndex(l => l?.ID == CurrentLessonID) ?? -1;
        foreach (var (number, week) in Weeks)
        {
            var from =
                number < CurrentWeekNum ? week.Count
                : number == CurrentWeekNum ? current + 1
                : 0;
            if (week.Skip(from).FirstOrDefault(l => l is not null) is { } next)
                return next;
        }
        return null;
    }

    public ILesson? GetLastUnlockedLesson()
    {
        if (IsMain)
            return null;

        ILesson? before = null;
        foreach (var lesson in this.Lessons())
        {
            if (lesson.IsLockedByProgress && before is not null)
                return before;
            before = lesson;
        }
        return null;
    }

    private bool HoldsLesson(int week, int id) =>
        Weeks.TryGetValue(week, out var lessons) && lessons.Exists(l => l?.ID == id);

    private void SetLocks(StudyMode mode)
    {
        var isLocked = false;
        foreach (var lesson in this.Lessons())
        {
            lesson.IsLockedByProgress = isLocked;
            isLocked |= mode is StudyMode.Serial && !lesson.IsCompleted;
        }
    }

    private void HoldWeeks(IEnumerable<WeekLessons> weeks)
    {
        Weeks.Clear();
        foreach (var week in weeks)
            Weeks[week.WeekNum] = week;
    }

    private void UpdatePassedInTopics()
    {
        foreach (var lesson in this.Lessons().Where(l => !l.IsTest))
        {
            var id = (int)lesson.LessonType;
            var topic = PassedInTopics.Find(t => t.TopicId == id);
            if (topic is null)
                PassedInTopics.Add(topic = new() { TopicId = id, Name = lesson.LessonType.GetDescription() });

            topic.LessonsCount++;
            if (lesson.IsCompleted)
                topic.PassedCount++;
        }
    }

    public async Task<bool> FetchWeek(int number)
    {
        if (number is < FirstWeek or > LastWeek || Weeks.ContainsKey(number))
            return true;
        if (!_services.Api.IsNetworkAvailable)
            return false;

        // asked for at every showing of a neighbour: one request at a time is enough
        if (!_weeksOnTheirWay.TryGetValue(number, out var request))
            _weeksOnTheirWay[number] = request = GetNewWeek(number);
        try
        {
            await request;
            return Weeks.ContainsKey(number);
        }
        finally
        {
            _weeksOnTheirWay.Remove(number);
        }
    }

    private async Task GetNewWeek(int number)
    {
        try
        {
            if (_child is not { } child)
            {
                Logger.Log($"<color=red>ТРЕВОГА [Course - Get New Week]: №{number} CHILD == NULL</color>");
                return;
            }

            Logger.Log($"<color=yellow>[Course]Try Get New Week: №{number} for child {child.ID}</color>");
            var answer = await _services.Api.ShowWeek(child.ID, number, new(IsMain, ID));
            answer.ThrowIfRefused();
            if (_services.CurrentChild.Value != child)
                return; // locks and unsent results would be those of the other one
            // a change of the current week may have brought it meanwhile, and its lessons may be in use
            if (!Weeks.TryAdd(number, WeekOf(number, answer.Data ?? [])))
                return;
            _services.Progress.ShowUnsent(this);
            SetLessonsMode();
        }
        catch (RequestException e) when (e.IsRefused)
        {
            Weeks.TryAdd(number, EmptyWeek(number));
            OnReceivedEmptyWeek?.Invoke();
            Logger.Log("<color=red>[Course]Recieved new week failed: lessons were set to null</color>");
        }
        catch (RequestException e)
        {
            // the week may well exist: the next showing asks again
            Logger.Log($"[Course] Week {number} has not arrived: {e.Message}");
        }
    }

    /// <summary>As many weeks as there are lessons: the editor's table has room for one in each.</summary>
    private static List<WeekLessons> GetWeekLessons(IReadOnlyList<Lesson> lessons)
    {
        var weeks = new List<WeekLessons>();
        for (var number = 1; number <= lessons.Count; number++)
        {
            var week = new WeekLessons { WeekNum = number };
            week.AddRange(lessons.Where(lesson => lesson.WeekNum == number));
            weeks.Add(week);
        }
        return weeks;
    }

    private static IReadOnlyList<WeekLessons> WeeksOf(IReadOnlyList<WeekAnswer> weeks) =>
        [.. weeks.Select(week => WeekOf(week.Number, week.Lessons))];

    private static WeekLessons WeekOf(int number, IReadOnlyList<LessonAnswer?> lessons)
    {
        var week = new WeekLessons { WeekNum = number };
        week.AddRange(lessons.Select(lesson => lesson?.ToLesson()));
        return week;
    }

    private static WeekLessons EmptyWeek(int number)
    {
        var week = new WeekLessons { WeekNum = number, IsEmpty = true };
        week.AddRange(new ILesson?[LessonsInEmptyWeek]);
        return week;
    }
}
