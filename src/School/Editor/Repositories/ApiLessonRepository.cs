using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>
/// Lessons and additional programmes on the server. What it refuses ends in a <see cref="RequestException"/>.
/// </summary>
public sealed class ApiLessonRepository(RegisteredRecords registered, RecordServices services, ApiService api)
{
    public async Task<LessonInfoResponse> GetLessonInfo(int id, CancellationToken cancel = default)
    {
        var answer = await api.LessonInfo(id, cancel);
        answer.ThrowIfRefused();
        return answer.Data ?? throw RequestException.Unreadable();
    }

    public async Task<IReadOnlyList<Lesson>> GetLessons(
        AgeGroup group,
        LessonType type,
        bool isTest,
        CancellationToken cancel = default
    ) => ToLessons(await api.LessonGetByTopicAndLessonType(group, type, isTest, cancel));

    public async Task<IReadOnlyList<Lesson>> GetLessonsBySeasonalState(
        AgeGroup group,
        bool isSeasonal,
        CancellationToken cancel = default
    ) => ToLessons(await api.GetLessonsBySeasonal(group, isSeasonal, cancel));

    public async Task<IReadOnlyList<Lesson>> GetAdditionalTests(int courseId, CancellationToken cancel = default) =>
        ToLessons(await api.GetAdditonalTests(courseId, cancel));

    public async Task<IReadOnlyList<Lesson>> GetAdditionalLessons(int courseId, CancellationToken cancel = default) =>
        ToLessons(await api.GetAdditionalLessons(courseId, cancel));

    /// <summary>The records of an age group's lessons of one subject, without their content.</summary>
    public async Task<IReadOnlyList<GameDataInfoResponse>> GetLessonGameDatas(
        AgeGroup group,
        LessonType type,
        CancellationToken cancel = default
    ) =>
        await api.SearchGameDataByTags(
            [],
            [.. Lesson.MetaTags, $"{group}", $"{type}"],
            isFullMatch: true,
            showTags: true,
            cancel
        ) ?? [];

    /// <summary>Enters a lesson into the main programme.</summary>
    public Task Create(Lesson lesson, AgeGroup group, int week) =>
        Create(new LessonRequestData(lesson, group, week, PlaceInWeek: 0, lesson.IsPublic));

    /// <summary>Enters a lesson into an additional programme, not yet published.</summary>
    public Task CreateForAdditionalCourse(Lesson lesson, AgeGroup group, int week, int placeInWeek, int courseId) =>
        Create(new LessonRequestData(lesson, group, week, placeInWeek, IsPublished: false, courseId));

    public async Task Update(LessonRequestData lesson, HashSet<string> saves)
    {
        var whole = new JointSave();
        var record = await registered.Write((Lesson)lesson.Item, MetaTags(lesson));
        (await api.GameDataUpdate(record, whole)).ThrowIfRefused();
        (await api.LessonsUpdate(lesson, saves, whole)).ThrowIfRefused();
    }

    /// <summary>Takes the lesson off the list; its record stays.</summary>
    public async Task DeleteAdditionalLesson(int id) => (await api.LessonsDelete(id)).ThrowIfRefused();

    public async Task<IReadOnlyList<AdditionalCourseInfo>> GetAllAdditionalCourses(
        CancellationToken cancel = default
    ) => await api.AdditionalCourses(cancel) ?? [];

    public async Task<AdditionalCourseInfo> CreateAdditionalCourse(AdditionalCourseInfo course)
    {
        var answer = await api.CreateAdditionalCourse(course);
        answer.ThrowIfRefused();
        return answer.Data ?? throw RequestException.Unreadable();
    }

    public async Task UpdateAdditionalCourse(AdditionalCourseInfo course, HashSet<string> saves)
    {
        Logger.Log("Saving additional course");
        (await api.UpdateAdditionalCourse(course, saves)).ThrowIfRefused();
    }

    public async Task DeleteAdditionalCourse(int id) => (await api.DeleteAdditionalCourse(id)).ThrowIfRefused();

    private Task Create(LessonRequestData lesson) =>
        registered.Create((Lesson)lesson.Item, MetaTags(lesson), server => server.LessonsCreate(lesson));

    private static string[] MetaTags(LessonRequestData lesson) =>
        [.. Lesson.MetaTags, $"{lesson.Item.LessonType}", $"{lesson.Group}", $"Week{Math.Max(0, lesson.Week)}"];

    private IReadOnlyList<Lesson> ToLessons(IReadOnlyList<LessonAnswer>? answers) =>
        [.. (answers ?? []).Select(answer => services.Fill(answer.ToLesson()))];
}
