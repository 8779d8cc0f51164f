namespace Zorvishek.School.WebApi;

public sealed record LessonInfoResponse
{
    /// <summary>Children see it.</summary>
    public bool IsPublic { get; init; }
}
