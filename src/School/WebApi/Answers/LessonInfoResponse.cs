namespace Zorvishek.School.WebApi;

/// <summary>A lesson as it is now, for who is about to change it.</summary>
public sealed record LessonInfoResponse
{
    /// <summary>Children see it.</summary>
    public bool IsPublic { get; init; }

    /// <summary>The save that the server holds.</summary>
    public string SaveId { get; init; } = "";
    public LessonAnswer? Lesson { get; init; }
}
