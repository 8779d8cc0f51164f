using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>The pictures by which a child knows a subject before it can read.</summary>
public static class SubjectPictures
{
    public const string Default = "subjects/None";

    /// <summary>A name in <c>assets/pictures</c>.</summary>
    public static string Of(ILesson lesson) => lesson.IsTest ? "subjects/Test" : Of(lesson.LessonType);

    public static string Of(LessonType type) => $"subjects/{type}";

    /// <summary>None for a subject that the program doesn't know.</summary>
    public static string? Of(string? subject)
    {
        var known = Enum.GetValues<LessonType>()
            .Where(type => type.GetDescription().Equals(subject, StringComparison.OrdinalIgnoreCase))
            .ToList();
        return known.Count > 0 ? Of(known[^1]) : null;
    }
}
