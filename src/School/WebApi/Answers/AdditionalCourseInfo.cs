namespace Zorvishek.School.WebApi;

/// <summary>An additional course as the content editor lists, makes and changes it.</summary>
public sealed record AdditionalCourseInfo
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Description { get; init; } = "";
    public string ShortDescription { get; init; } = "";

    /// <summary>Its lessons open one after the other.</summary>
    public bool IsSequential { get; init; }
    public int GameDataId { get; init; }

    /// <summary>When it is sent: the PNG file as Base64.</summary>
    public string CoursePreview { get; init; } = "";
    public IReadOnlyList<int> AgeGroupIds { get; init; } = [];

    /// <summary>Children see it.</summary>
    public bool Active { get; init; }

    /// <summary>Changes whenever somebody saves it.</summary>
    public string SaveId { get; init; } = "";
}
