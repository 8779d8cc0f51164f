using System.Text.Json;
using System.Text.Json.Serialization;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Which subjects the main programme of each age group teaches, in the order in which they are listed.</summary>
public sealed class CourseDataModel(IReadOnlyList<CourseData> courseLessonTypes)
{
    private static readonly JsonSerializerOptions _fileFormat = new()
    {
        Converters = { new JsonStringEnumConverter() },
    };

    public static CourseDataModel Read(string path) => new(JsonFile.Require<CourseData[]>(path, _fileFormat));

    public CourseData? Get(AgeGroup group) => courseLessonTypes.FirstOrDefault(course => course.Group == group);
}

public sealed record CourseData(AgeGroup Group, IReadOnlyList<LessonType> Lessons);
