namespace Zorvishek.School.WebApi;

/// <summary>What the server tells of a content record without its data.</summary>
public sealed record GameDataInfoResponse
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public IReadOnlyList<TagResponse> GameDataTags { get; init; } = [];
    public IReadOnlyList<MetaTagResponse> GameDataMetaTags { get; init; } = [];
}

public sealed record TagResponse
{
    public int Id { get; init; }
    public string TagName { get; init; } = "";
}

/// <summary>A tag that tells the kind of a record.</summary>
public sealed record MetaTagResponse
{
    public int Id { get; init; }
    public string MetaTagName { get; init; } = "";
}
