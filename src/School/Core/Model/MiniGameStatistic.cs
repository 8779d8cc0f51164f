using System.Text.Json.Serialization;

namespace Zorvishek.School.Core;

/// <summary>What the server tells of a child's earlier results in one game.</summary>
public sealed record MiniGameStatistic(
    [property: JsonPropertyName("additional_info")] MiniGameAdditionalInfo? MiniGameAdditionalInfo,
    int SuccessfulPassing,
    int Attempts
);

public sealed record MiniGameAdditionalInfo(
    string? Title,
    [property: JsonPropertyName("description")] string? Desctiption
);
