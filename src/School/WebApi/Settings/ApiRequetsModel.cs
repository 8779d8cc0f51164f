using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>One row of the endpoint table.</summary>
public sealed record ApiRequetsModel
{
    [JsonPropertyName("key")]
    public required ApiMethodType ApiMethodType { get; init; }

    /// <summary>Follows the server's address as it stands.</summary>
    [JsonPropertyName("path")]
    public required string Method { get; init; }

    [JsonPropertyName("verb")]
    public required RequestType RequestType { get; init; }

    [JsonPropertyName("authorize")]
    public bool IsAuthRequered { get; init; }

    /// <summary>Of two with one name the first is sent.</summary>
    public IReadOnlyList<KeyValueString> Headers { get; init; } = [];
}

public sealed record KeyValueString(string Key, string Value);
