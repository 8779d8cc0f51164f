namespace Zorvishek.School.WebApi;

/// <summary>A content record as the server hands it out.</summary>
public sealed record GameDataGetResponse
{
    public int GameDataId { get; init; }
    public bool Success { get; init; }

    /// <summary>The record's graph as Base64; none when the copy that the client holds is still right.</summary>
    public string? Binary { get; init; }
}
