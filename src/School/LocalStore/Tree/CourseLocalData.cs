using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

public sealed class CoursesLocalData : LocalDirectoryData
{
    public List<CourseLocalData> Courses { get; init; } = [];

    protected override string LocalName => "Cources";
    protected override IEnumerable<LocalDirectoryData> Content => Courses;

    public CourseLocalData Get(ICourse course) =>
        Courses.Find(c => c.Id == course.ID) ?? Add(Courses, new() { Id = course.ID });

    public void RemoveCourses()
    {
        Courses.ForEach(course => course.DeleteFolder());
        Courses.Clear();
    }
}

/// <summary>A main course. Additional ones are not kept on the device.</summary>
public sealed class CourseLocalData : LocalIdData
{
    public WeeksLocalData WeeksLocalData { get; init; } = new();

    protected override string LocalName => $"Course{Id}";
    protected override IEnumerable<LocalDirectoryData> Content => [WeeksLocalData];
}

public sealed class WeeksLocalData : LocalDirectoryData
{
    private const int MaxPreloadWeeks = 4;

    public List<WeekLocalData> Weeks { get; init; } = [];

    protected override string LocalName => "Weeks";
    protected override IEnumerable<LocalDirectoryData> Content => Weeks;

    public WeekLocalData Get(int id) =>
        id > 0
            ? Weeks.Find(week => week.Id == id) ?? Add(Weeks, new() { Id = id })
            : throw new ArgumentException("Week id is 0", nameof(id));

    /// <summary>The numbers of the weeks that can be played without a network.</summary>
    public List<int> GetOfflineWeeks() => [.. Weeks.Where(week => week.IsOffline).Select(week => week.Id)];

    /// <summary>Makes room: at most one week goes, and never one that was taken along for a time without a network.</summary>
    /// <returns>The week that went, or none.</returns>
    public WeekLocalData? TryToDeleteOldWeeks(WeekLocalData current)
    {
        var candidates = Weeks.Where(week => !week.IsOffline).OrderBy(week => week.Id).ToList();
        if (candidates.Count <= MaxPreloadWeeks)
            return null;

        var oldest = candidates.First(week => week != current);
        DeleteWeek(oldest);
        Logger.Log($"WEEK {oldest.Id} DELETED!");
        return oldest;
    }

    public void DeleteWeek(WeekLocalData week)
    {
        Weeks.Remove(week);
        week.DeleteFolder();
    }
}
