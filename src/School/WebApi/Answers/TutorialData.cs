namespace Zorvishek.School.WebApi;

/// <summary>One screen of the desk's tutorial.</summary>
public sealed record TutorialData
{
    public int Id { get; init; }
    public string Title { get; init; } = "";
    public int Position { get; init; }

    /// <summary>Its picture record.</summary>
    public int GameDataId { get; init; }

    /// <summary>Changes whenever staff save it.</summary>
    public string SaveId { get; init; } = "";
}
