using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>A game's result as the server keeps it.</summary>
public sealed record CompletedGame
{
    public int GameDataId { get; init; }
    public string Title { get; init; } = "";
    public int RewardTickets { get; init; }
    public uint Status { get; init; }

    /// <summary>This result earned the game's tickets, and the server has paid them.</summary>
    [JsonPropertyName("addTickets")]
    public bool AddTickets { get; init; }
}

/// <summary>A test's result as the server keeps it.</summary>
public sealed record CompletedTest
{
    public int GameDataId { get; init; }
    public string Percent { get; init; } = "";
    public int StatusId { get; init; }
    public int NumberOfTasks { get; init; }
    public int NumberOfCorrect { get; init; }
    public int NumberOfIncorrect { get; init; }
}
