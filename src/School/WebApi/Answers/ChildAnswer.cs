/*
 * Carries one child's profile, progress figures, reminder settings and courses, fixed once
 * created. Dates, times and the days of the week stay as text, so whoever reads them must parse
 * them and expect an empty string where the answer had no such field. Lists start empty for the
 * same reason.
 */
using System.Text.Json.Serialization;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>One child of the account. Dates are texts as the server writes them: "yyyy-MM-dd HH:mm:ss".</summary>
public sealed record ChildAnswer
{
    public int Id { get; init; }
    public string Name { get; init; } = "";

    /// <summary>
    /// The explicit name overrides the serializer's naming policy, so renaming the property leaves
    /// the JSON name as it is.
    /// </summary>
    [JsonPropertyName("avatarId")]
    public int AvatarId { get; init; }
    public string Birthday { get; init; } = "";
    public bool IsSequential { get; init; }
    public int AgeGroupId { get; init; }
    public string StatusName { get; init; } = "";
    public int TicketsCount { get; init; }
    public int EarnedTickets { get; init; }
    public int StarsCount { get; init; }
    public bool RemindAboutLessons { get; init; }

    /// <summary>Numbers with commas between.</summary>
    public string NotificationDaysOfWeek { get; init; } = "";
    public string NotificationTimeSend { get; init; } = "";
    public string StartingTeaching { get; init; } = "";
    public string EndDate { get; init; } = "";
    public string NextMonthDate { get; init; } = "";
    public string EndMonth { get; init; } = "";
    public string LastBonus { get; init; } = "";
    public bool HintShow { get; init; }

    /// <summary>The age group that the child is invited to change to.</summary>
    public int? ChangeProgram { get; init; }
    public int AgeGroupCountChange { get; init; }

    [JsonPropertyName("notViewedAdditional")]
    public IReadOnlyList<int> NotViewedAdditional { get; init; } = [];
    /// <summary>
    /// Starts as a real value, so that an answer without this field does not leave null here.
    /// </summary>
    public CourseID CurrentCourseId { get; init; } = new(false, 0);
    public IReadOnlyList<CourseAnswer> Courses { get; init; } = [];
}
