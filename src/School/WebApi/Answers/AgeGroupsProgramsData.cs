/*
 * Holds one age group's programme, with its age range and topics.
 */
using System.Text.Json.Serialization;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The main programme of an age group.</summary>
public sealed record AgeGroupsProgramsData
{
    public int Id { get; init; }
    public string Name { get; init; } = "";

    /// <summary>
    /// The explicit name overrides the serializer's naming policy, here and below.
    /// </summary>
    [JsonPropertyName("startingAge")]
    public int StartingAge { get; init; }

    [JsonPropertyName("finalAge")]
    public int FinalAge { get; init; }
    public IReadOnlyList<PassedInTopic> Topics { get; init; } = [];
}
