/*
 * Carries a new account's id, tokens and flags, with empty text for absent tokens.
 */
using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

public sealed record Register
{
    public int Id { get; init; }
    public string RememberToken { get; init; } = "";
    public string UidToken { get; init; } = "";
    public string VerifiedToken { get; init; } = "";

    /// <summary>
    /// The explicit name overrides the serializer's naming policy.
    /// </summary>
    [JsonPropertyName("showTutorial")]
    public bool ShowTutorial { get; init; }
    public bool TestAccount { get; init; }
}
