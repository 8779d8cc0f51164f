using System.Text.Json.Serialization;
using Zorvishek.Backend.Http;

namespace Zorvishek.Backend.Children;

// What the client reads about a child. Names become lower_case_with_underscores unless given.

public sealed record ChildAnswer
{
    public required int Id { get; init; }
    public required string Name { get; init; }

    [JsonPropertyName("avatarId")]
    public required int AvatarId { get; init; }
    public required string Birthday { get; init; }
    public required int IsSequential { get; init; }
    public required int AgeGroupId { get; init; }
    public required int AgeGroupCountChange { get; init; }
    public required string StatusName { get; init; }
    public required int TicketsCount { get; init; }
    public required int SpentTickets { get; init; }
    public required int EarnedTickets { get; init; }
    public required int StarsCount { get; init; }
    public required int RemindAboutLessons { get; init; }
    public required string NotificationDaysOfWeek { get; init; }
    public required string NotificationTimeSend { get; init; }
    public required string StartingTeaching { get; init; }
    public required string EndDate { get; init; }
    public required string EndMonth { get; init; }
    public required string NextMonthDate { get; init; }
    public required string LastBonus { get; init; }
    public required int HintShow { get; init; }

    [JsonPropertyName("notViewedAdditional")]
    public required IReadOnlyList<int> NotViewedAdditional { get; init; }
    public required CourseIdAnswer CurrentCourseId { get; init; }
    public required IReadOnlyList<CourseAnswer> Courses { get; init; }
}

public sealed record CourseIdAnswer(int Main, int CourseId);

public sealed record CourseAnswer(
    int Main,
    int CourseId,
    string Name,
    IReadOnlyList<int> CompletedVideos,
    IReadOnlyList<int> CompletedTests,
    IReadOnlyList<int> CompletedGames,
    int CurrentWeek,
    IReadOnlyList<WeekAnswer> Weeks,
    IReadOnlyList<int> AgeGroupIds,
    int LessonId
);

/// <param name="Lessons">Empty for one that is still closed.</param>
public sealed record WeekAnswer(int Number, [property: JsonPropertyName("Lessons")] IReadOnlyList<RawJson?> Lessons);

public sealed record LessonAnswer
{
    public required int Id { get; init; }

    /// <summary>The lesson's id as the client knows it: that of its content record.</summary>
    public required int GameDataId { get; init; }
    public required string Name { get; init; }
    public required string Description { get; init; }
    public required int Week { get; init; }
    public required int NumberInWeek { get; init; }
    public required int Number { get; init; }
    public required int AgeGroupId { get; init; }
    public required int TopicId { get; init; }
    public int? MainProgramId { get; init; }
    public int? AdditionalProgramId { get; init; }
    public required int IsTest { get; init; }
    public required int IsSeasonal { get; init; }
    public required int IsPublic { get; init; }
    public required int IsCompleted { get; init; }
    public required int VideoPlayed { get; init; }
    public required string Video { get; init; }
    public required string Icon { get; init; }
    public required string CreatedAt { get; init; }
    public required string UpdatedAt { get; init; }
    public string? DeletedAt { get; init; }

    /// <summary>This and the next three lists hold one entry for each game.</summary>
    public required IReadOnlyList<uint> GamesCompleted { get; init; }
    public required IReadOnlyList<int> GamesRewardTaken { get; init; }
    public required IReadOnlyList<int> MinigamePreviews { get; init; }
    public required IReadOnlyList<GameAnswer> Games { get; init; }
    public required int GamesCount { get; init; }
}

public sealed record GameAnswer(
    int GameDataId,
    string Title,
    int RewardTickets,
    IReadOnlyList<int> ChildIds,
    string UpdatedAt,
    StatisticAnswer Statistic
);

public sealed record StatisticAnswer(AdditionalInfo AdditionalInfo, int SuccessfulPassing, int Attempts);

public sealed record AdditionalInfo(string Title, string Description);
