using System.Text.Json.Serialization;
using Zorvishek.Records;

namespace Zorvishek.School.WebApi;

/// <summary>A programme that a child can follow beside its main one.</summary>
public sealed record AdditionalProgram
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Description { get; init; } = "";

    /// <summary>Its picture record.</summary>
    public int GameDataId { get; init; }
    public IReadOnlyList<int> AgeGroupIds { get; init; } = [];

    /// <summary>Once somebody has loaded it.</summary>
    [JsonIgnore]
    public TextureData? ImageData { get; set; }
}
