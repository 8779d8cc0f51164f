using Zorvishek.Records;

namespace Zorvishek.School.LocalStore;

/// <summary>All that an account's children have done on this device.</summary>
[StoredAs("Core.Services.UserProgress")]
public sealed class UserProgress
{
    public int UserID;
    public Dictionary<int, ChildProgress> ChildrenProgress = [];

    /// <summary>There are results that the server doesn't know.</summary>
    public bool HasUnsent => ChildrenProgress.Values.Any(child => child.GetUnsent().Count > 0);

    /// <summary>Made when it is not there yet.</summary>
    public ChildProgress GetChildProgress(int childId)
    {
        if (!ChildrenProgress.TryGetValue(childId, out var child))
            ChildrenProgress.Add(childId, child = new() { ChildID = childId });
        return child;
    }

    /// <summary>Of the maps only: they must not change while a worker writes them. The records are shared.</summary>
    public UserProgress Copy() =>
        new() { UserID = UserID, ChildrenProgress = ChildrenProgress.ToDictionary(c => c.Key, c => c.Value.Copy()) };
}

[StoredAs("Core.Services.ChildProgress")]
public sealed class ChildProgress
{
    public int ChildID;

    /// <summary>By the course's id and whether it is a main one: the two kinds are counted apart.</summary>
    public Dictionary<(int, bool), CourseProgress> CourseProgresses = [];

    /// <summary>Made when it is not there yet.</summary>
    public CourseProgress GetCourseProgress(int courseId, bool isMain)
    {
        if (!CourseProgresses.TryGetValue((courseId, isMain), out var course))
            CourseProgresses.Add((courseId, isMain), course = new() { ID = courseId, IsMain = isMain });
        return course;
    }

    /// <summary>What the server doesn't know, of all courses.</summary>
    public IReadOnlyList<ProgressRecord> GetUnsent() =>
        [.. CourseProgresses.Values.SelectMany(course => course.GetRecords()).Where(record => !record.Synchronized)];

    internal ChildProgress Copy() =>
        new() { ChildID = ChildID, CourseProgresses = CourseProgresses.ToDictionary(c => c.Key, c => c.Value.Copy()) };
}

[StoredAs("Core.Services.CourseProgress")]
public sealed class CourseProgress
{
    public int ID;
    public bool IsMain;
    public Dictionary<int, WatchedVideoData> WatchedVideos = [];
    public Dictionary<int, CompletedTestData> CompletedTests = [];
    public Dictionary<int, CompletedLessonData> CompletedLessons = [];
    public Dictionary<int, CompletedGameData> CompletedGames = [];

    /// <summary>Ids of the played games, the last played first.</summary>
    public List<int> GamesOrder = [];

    public IEnumerable<ProgressRecord> GetRecords() =>
        [.. WatchedVideos.Values, .. CompletedLessons.Values, .. CompletedTests.Values, .. CompletedGames.Values];

    public void MoveToFront(int gameId)
    {
        GamesOrder.Remove(gameId);
        GamesOrder.Insert(0, gameId);
    }

    internal CourseProgress Copy() =>
        new()
        {
            ID = ID,
            IsMain = IsMain,
            WatchedVideos = new(WatchedVideos),
            CompletedTests = new(CompletedTests),
            CompletedLessons = new(CompletedLessons),
            CompletedGames = new(CompletedGames),
            GamesOrder = [.. GamesOrder],
        };
}
