using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>Children, their courses, and where in them they are.</summary>
public sealed partial class ApiService
{
    /// <param name="avatar">The picture's name.</param>
    /// <param name="birthday">yyyy-MM-dd</param>
    public Task<Response<ChildAnswer>?> ChildAdd(
        string name,
        string avatar,
        string? birthday,
        bool remindAboutLessons,
        CancellationToken cancel = default
    ) =>
        SendRequest<Response<ChildAnswer>>(
            ApiMethodType.CHILD_STORE,
            new Form
            {
                { "name", name },
                { "avatar", avatar },
                { "birthday", birthday },
                { "remind_about_lessons", remindAboutLessons },
                { "platform", _settings.Servers.Platform },
            },
            cancel
        );

    /// <param name="gender">"male" or "female".</param>
    /// <param name="days">1 is Monday.</param>
    /// <param name="time">HH:mm</param>
    /// <inheritdoc cref="ChildAdd"/>
    public Task<Response<ChildAnswer>?> ChildUpdate(
        int id,
        string name,
        string avatar,
        string gender,
        string birthday,
        StudyMode studyMode,
        bool remindAboutLessons,
        IReadOnlyList<int>? days,
        string time,
        CancellationToken cancel = default
    ) =>
        SendRequest<Response<ChildAnswer>>(
            ApiMethodType.CHILD_UPDATE,
            new Form
            {
                { "i_child_id", id },
                { "name", name },
                { "avatar", avatar },
                { "gender", gender },
                { "birthday", birthday },
                { "study_mode", studyMode.ToString() },
                { "remind_about_lessons", remindAboutLessons },
                { "notification_days_of_week", string.Join(',', days ?? []) },
                { "notification_time_send", time },
            },
            cancel
        );

    /// <summary>The answer holds the child's courses.</summary>
    public async Task<Response<ChildAnswer>?> SetCurrentChild(int id)
    {
        using var turn = await TakeChildTurn();
        return await TellCurrentChild(id);
    }

    public Task<Response<ChildAnswer>?> ChildChangeProgram(
        int childId,
        int ageGroupId,
        CancellationToken cancel = default
    ) =>
        SendRequest<Response<ChildAnswer>>(
            ApiMethodType.CHILD_CHANGE_PROGRAM,
            new Form { { "i_child_id", childId }, { "age_group_id", ageGroupId } },
            cancel
        );

    public Task<Response<CourseAnswer>?> SetCurrentCourse(
        bool isMain,
        int courseId,
        CancellationToken cancel = default
    ) =>
        SendForCurrentChild<Response<CourseAnswer>>(
            ApiMethodType.SET_CURRENT_COURSE,
            new Form { { "main", isMain }, { "course_id", courseId } },
            cancel
        );

    /// <summary>Of the current course, whose weeks the answer replaces.</summary>
    public Task<Response<IReadOnlyList<WeekAnswer>>?> SetCurrentWeek(
        int week,
        int childId,
        CancellationToken cancel = default
    ) =>
        SendForCurrentChild<Response<IReadOnlyList<WeekAnswer>>>(
            ApiMethodType.SET_CURRENT_WEEK,
            new Form { { "current_week", week }, { "current_child_id", childId } },
            cancel
        );

    public Task<BaseResponse?> SetCurrentLesson(
        bool isMain,
        int courseId,
        int lessonId,
        CancellationToken cancel = default
    ) =>
        SendForCurrentChild<BaseResponse>(
            ApiMethodType.SET_CURRENT_LESSON,
            new Form
            {
                { "main", isMain },
                { "course_id", courseId },
                { "lesson_id", lessonId },
            },
            cancel
        );

    public Task<Response<IReadOnlyList<LessonAnswer?>>?> ShowWeek(
        int childId,
        int week,
        CancellationToken cancel = default
    ) =>
        SendForCurrentChild<Response<IReadOnlyList<LessonAnswer?>>>(
            ApiMethodType.SHOW_WEEK,
            new Form { { "child_id", childId }, { "week", week } },
            cancel
        );

    public Task<Response<IReadOnlyList<AdditionalProgram>>?> GetAllAdditionalPrograms(
        CancellationToken cancel = default
    ) =>
        SendForCurrentChild<Response<IReadOnlyList<AdditionalProgram>>>(
            ApiMethodType.GET_ALL_ADDITIONAL_PROGRAMS,
            null,
            cancel
        );
}
