namespace Zorvishek.School.WebApi;

public sealed record CourseAnswer
{
    public bool Main { get; init; }

    /// <summary>Of a main course: the number of its age group.</summary>
    public int CourseId { get; init; }
    public string Name { get; init; } = "";
    public IReadOnlyList<int> CompletedVideos { get; init; } = [];
    public IReadOnlyList<int> CompletedTests { get; init; } = [];
    public IReadOnlyList<int> CompletedGames { get; init; } = [];
    public int CurrentWeek { get; init; }
    public IReadOnlyList<WeekAnswer> Weeks { get; init; } = [];
    public IReadOnlyList<int> AgeGroupIds { get; init; } = [];

    /// <summary>The current lesson.</summary>
    public int LessonId { get; init; }
}

public sealed record WeekAnswer
{
    public int Number { get; init; }

    /// <summary>An empty place for one that is still closed.</summary>
    public IReadOnlyList<LessonAnswer?> Lessons { get; init; } = [];
}
