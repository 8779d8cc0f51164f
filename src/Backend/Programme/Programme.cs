using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Programme;

/// <param name="ChildIds">The pictures and sounds that its content record names.</param>
public sealed record Game(
    int Id,
    string Title,
    int RewardTickets,
    int PreviewId,
    string UpdatedAt,
    IReadOnlyList<int> ChildIds
)
{
    /// <summary>What a game pays of which nothing else is known.</summary>
    public const int UsualReward = 5;
}

public sealed record Lesson
{
    public required int Id { get; init; }
    public required string Name { get; init; }
    public required string Description { get; init; }
    public required int AgeGroupId { get; init; }
    public required int TopicId { get; init; }
    public required int Week { get; init; }
    public required int NumberInWeek { get; init; }
    public int? AdditionalProgramId { get; init; }
    public bool IsSeasonal { get; init; }
    public bool IsTest { get; init; }
    public bool IsPublic { get; init; }
    public required string Video { get; init; }
    public required string Icon { get; init; }
    public int GamesCount { get; init; }
    public required string CreatedAt { get; init; }
    public required string UpdatedAt { get; init; }
    public string? DeletedAt { get; init; }

    /// <summary>Changes with each save.</summary>
    public string SaveId { get; init; } = "";
    public IReadOnlyList<Game> Games { get; init; } = [];

    /// <summary>The answer to a child that has done nothing in it. Most lessons are like that, so it is kept.</summary>
    public RawJson? Untouched { get; set; }

    /// <summary>Children see it. Without a game there would be nothing to do in it.</summary>
    public bool IsOpen => IsPublic && DeletedAt is null && Games.Count > 0;
}

/// <param name="Places">Empty where a lesson is not published yet: its stop on the road is closed.</param>
public sealed record Week(int Number, IReadOnlyList<Lesson?> Places)
{
    /// <summary>The stops of the road through a week of the main programme.</summary>
    public const int MostPlaces = 6;

    public IEnumerable<Lesson> Lessons => Places.OfType<Lesson>();
}

/// <summary>One course of lessons: an age group's main one, whose id is the group's number, or an additional one.</summary>
public sealed record Course(bool IsMain, int Id, string Name, IReadOnlyList<int> AgeGroupIds, IReadOnlyList<Week> Weeks)
{
    public CourseKey Key => new(IsMain, Id);

    public IEnumerable<Lesson> Lessons => Weeks.SelectMany(week => week.Lessons);

    public bool IsFor(int ageGroup) => IsMain ? Id == ageGroup : AgeGroupIds.Contains(ageGroup);
}

/// <summary>The whole programme as it stands, the same for every child. It never changes: editing makes a new one.</summary>
public sealed class Programme(IReadOnlyDictionary<int, Lesson> lessons, IReadOnlyList<Course> courses)
{
    /// <summary>By id, withdrawn ones too: a result that was won offline may still name them.</summary>
    public IReadOnlyDictionary<int, Lesson> Lessons => lessons;

    /// <summary>
    /// When staff last worked on a main lesson that children don't see yet. The many that hold no game are only places in
    /// the editor's table.
    /// </summary>
    public DateTime? PlannedSince(int ageGroup) =>
        lessons
            .Values.Where(lesson =>
                lesson is { IsOpen: false, DeletedAt: null, AdditionalProgramId: null, Games.Count: > 0 }
                && lesson.AgeGroupId == ageGroup
            )
            .Select(lesson => (DateTime?)Dates.Read(lesson.UpdatedAt))
            .Max();

    public Course? Find(CourseKey key) => courses.FirstOrDefault(course => course.Key == key);

    /// <summary>The main course first.</summary>
    public IEnumerable<Course> For(int ageGroup) => courses.Where(course => course.IsFor(ageGroup));
}
