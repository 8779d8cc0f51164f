using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>One child's profile, tickets and courses.</summary>
public interface IChild : ILoader
{
    /// <summary>Carries the new total.</summary>
    event Action<int>? OnTicketsChanged;
    event Action? CourseChanged;
    event Action? OnInfoUpdated;

    string? Name { get; set; }
    AvatarType Avatar { get; set; }

    /// <summary>yyyy-MM-dd</summary>
    string? Birthday { get; set; }
    AgeGroup AgeGroup { get; }
    StudyMode Study_mode { get; set; }
    ChildStatus Status { get; }
    string? StatusName { get; }
    string? StartDate { get; }
    string? EndDate { get; }
    string? EndMonth { get; }

    /// <summary>From this date on the lessons that are closed by date open.</summary>
    string? NextMounthDate { get; }
    bool ShowHints { get; set; }
    int Tickets { get; }
    int TicketsSpent { get; }
    int TicketsEarned { get; }
    int Stars { get; }
    Notifications Notifications { get; }

    /// <summary>Additional programmes that the child has not opened yet.</summary>
    List<int> notViewedAdditional { get; set; }
    DateTime LastBonus { get; set; }
    List<ICourse> Courses { get; }
    CourseID CurrentCourseID { get; }
    ICourse? CurrentCourse { get; }
    string? ChangeProgramName { get; set; }
    int ChangeProgramId { get; set; }
    int AgeGroupCountChange { get; }
    int LessonsCount { get; }

    /// <summary>Takes the server's new state of this child.</summary>
    IChild Merge(IChild newChild, IAgeGroups ageGroups);
    ICourse? GetMainCourse();
    List<ICourse> GetAdditionalCourses();
    Task SetCurrentCourse(bool isMain, int id);

    /// <summary>What the parent may change. To be sent, changed, by <see cref="UpdateInfo"/>.</summary>
    ChildInfo Info { get; }

    /// <summary>A negative number pays.</summary>
    void AddTickets(int tickets_to_add);

    /// <summary>Becomes this once the server agrees. A refusal is shown here, and changes nothing.</summary>
    /// <returns>Whether it is done.</returns>
    Task<bool> UpdateInfo(ChildInfo info);
    void UnSubscribeEvents();
    void Reset();
    void SetAgeGroup(AgeGroup ageGroup);
    Task LoadWithoutAdditionalPrograms();
}

/// <param name="Birthday">yyyy-MM-dd</param>
public sealed record ChildInfo(
    string Name,
    AvatarType Avatar,
    string Birthday,
    StudyMode StudyMode,
    Notifications Notifications
);

/// <summary>Names a child's current course.</summary>
[StoredAs("Core.CourseID")]
public sealed record CourseID(bool main, int course_id);

/// <summary>The programmes of the age groups, asked for once at the start.</summary>
public interface IAgeGroups
{
    /// <summary>The name of the programme with this id, or none.</summary>
    string? GetChangeProgram(int id);
}
