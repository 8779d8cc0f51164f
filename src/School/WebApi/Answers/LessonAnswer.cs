using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>A lesson and how far the child came in it. The lists hold one entry for each game, in one order.</summary>
public sealed record LessonAnswer
{
    /// <summary>The lesson's id everywhere in the program.</summary>
    public int GameDataId { get; init; }
    public string Name { get; init; } = "";
    public string Description { get; init; } = "";
    public int Week { get; init; }

    /// <summary>Its place in the week, from 0.</summary>
    public int NumberInWeek { get; init; }
    public int Number { get; init; }
    public int AgeGroupId { get; init; }
    public int GamesCount { get; init; }

    /// <summary>The lesson's subject.</summary>
    public int TopicId { get; init; }
    public int? MainProgramId { get; init; }
    public int? AdditionalProgramId { get; init; }
    public bool IsTest { get; init; }
    public bool IsSeasonal { get; init; }
    public bool IsPublic { get; init; }
    public bool IsCompleted { get; init; }
    public bool VideoPlayed { get; init; }
    public string Video { get; init; } = "";
    public string Icon { get; init; } = "";
    public string CreatedAt { get; init; } = "";
    public string UpdatedAt { get; init; } = "";
    public string DeletedAt { get; init; } = "";

    /// <summary>The games' status words.</summary>
    public IReadOnlyList<uint> GamesCompleted { get; init; } = [];
    public IReadOnlyList<int> GamesRewardTaken { get; init; } = [];

    /// <summary>Picture records; 0 for a game without one.</summary>
    public IReadOnlyList<int> MinigamePreviews { get; init; } = [];
    public IReadOnlyList<GameAnswer> Games { get; init; } = [];
}

/// <summary>A lesson's game as the lesson lists it; what is played comes as a content record.</summary>
public sealed record GameAnswer
{
    public int GameDataId { get; init; }
    public string Title { get; init; } = "";
    public int RewardTickets { get; init; }
    public IReadOnlyList<int> ChildIds { get; init; } = [];
    public MiniGameStatistic? Statistic { get; init; }
}
