using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Owns the current account's tree: which lessons lie on the device, and where. The tree is read in the background when
/// an account opens; whoever asks for it earlier waits for the rest of the reading.
/// </summary>
public sealed class UsersContentLocalDataSaveLoader : IDisposable
{
    private readonly string _folder;
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly ICurrentCoreGetter<IChild> _child;
    private readonly VideoProgressSaveLoadService _videos;
    private readonly WriteQueue _writes = new(e => Logger.LogException(e));
    private int _userId;
    private Task<UserLocalData>? _reading;

    public UsersContentLocalDataSaveLoader(
        DataFolder data,
        ISettings settings,
        ICurrentCoreGetter<IUser> user,
        ICurrentCoreGetter<IChild> child,
        VideoProgressSaveLoadService videos
    )
    {
        _folder = data.At("UsersLocalData");
        DataCleaner.Clean(data, settings, _folder);
        _user = user;
        _child = child;
        _videos = videos;
        user.ValueChanged += OnUserChanged;
        child.ValueChanged += OnChildChanged;
    }

    /// <summary>The current child's recordings may have changed.</summary>
    public event Action? ChildChanged;

    /// <summary>None while nobody is signed in.</summary>
    public UserLocalData? CurrentUser
    {
        get
        {
            OnUserChanged();
            return _reading?.GetAwaiter().GetResult(); // a worker reads it, which needs nothing of this thread
        }
    }

    /// <summary>Also of an account that is not open.</summary>
    public UserLocalData? Find(IUser account) => account.ID == _user.Value?.ID ? CurrentUser : Read(account.ID);

    public ChildLocalData? CurrentChild => _child.Value is { } child ? CurrentUser?.ChildrenLocalData.Get(child) : null;

    /// <summary>None for an additional course: those are not kept on the device.</summary>
    public CourseLocalData? GetCourseLocalData(ICourse course) =>
        course.IsMain ? CurrentChild?.CoursesLocalData.Get(course) : null;

    /// <inheritdoc cref="GetCourseLocalData"/>
    public WeekLocalData? GetWeekLocalData(ICourse course, int weekNum) =>
        GetCourseLocalData(course)?.WeeksLocalData.Get(weekNum);

    /// <inheritdoc cref="GetCourseLocalData"/>
    public LessonLocalData? GetLessonLocalData(ICourse course, int weekNum, ILesson lesson) =>
        GetWeekLocalData(course, weekNum)?.LessonsLocalData.Get(lesson);

    /// <summary>Makes room for a week that has just come.</summary>
    public void TryToDeleteOldWeeks(ICourse course, WeekLocalData current)
    {
        if (_child.Value is not { } child || GetCourseLocalData(course) is not { } local)
            return;
        if (local.WeeksLocalData.TryToDeleteOldWeeks(current) is not { } deleted)
            return;

        _videos.TryRemoveProgress(child.ID, deleted.LessonsLocalData.Lessons.Select(lesson => lesson.Id));
        Update();
    }

    /// <summary>The child begins another programme.</summary>
    public void RemoveCourses(IChild child)
    {
        CurrentUser?.ChildrenLocalData.Get(child).CoursesLocalData.RemoveCourses();
        Update();
    }

    /// <summary>Writes the tree as it is now, in the background.</summary>
    public void Update()
    {
        if (CurrentUser is not { } user)
            return;
        var content = JsonFile.ToBytes(user); // it may change while it is being written
        _writes.Write(PathOf(user), () => content);
    }

    public void RemoveCurrentUser()
    {
        if (CurrentUser is not { } user)
            return;
        _writes.Written.Wait();
        user.DeleteFolder();
        _reading = Task.FromResult(NewUser(_userId));
    }

    public void Dispose()
    {
        _user.ValueChanged -= OnUserChanged;
        _child.ValueChanged -= OnChildChanged;
        _writes.Written.Wait();
    }

    private void OnUserChanged()
    {
        if (_user.Value is not { } user || (user.ID == _userId && _reading is not null))
            return;

        var id = _userId = user.ID;
        var written = _writes.Written;
        _reading = Task.Run(async () =>
        {
            await written; // the same account may have been here a moment ago
            return Read(id);
        });
    }

    private void OnChildChanged()
    {
        if (_child.Value is { } child)
        {
            child.OnInfoUpdated -= OnChildChanged; // the same child may have been chosen again
            child.OnInfoUpdated += OnChildChanged; // it may get another name
        }
        TryMergeChild().Unawaited();
    }

    private async Task TryMergeChild()
    {
        if (_reading is { } reading)
            await reading;
        if (_child.Value is not { } child || CurrentChild is not { } local)
            return;

        local.TryMerge(child);
        _videos.LoadProgress(child.ID);
        foreach (var course in child.Courses.Where(course => course.IsMain))
        {
            // the course holds few of its weeks: only those can be compared
            foreach (var week in local.CoursesLocalData.Get(course).WeeksLocalData.Weeks)
            {
                if (course.Weeks.GetValueOrDefault(week.Id) is { IsEmpty: false, Count: > 0 } lessons)
                    week.Compare(lessons);
            }
        }
        ChildChanged?.Invoke();
    }

    private UserLocalData Read(int id)
    {
        var fresh = NewUser(id);
        try
        {
            if (JsonFile.Read<UserLocalData>(PathOf(fresh)) is not { } read || read.Id != id)
                return fresh;
            read.Initialize(_folder);
            return read;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException(e); // the lessons are found on the device again when they are next prepared
            return fresh;
        }
    }

    private UserLocalData NewUser(int id)
    {
        var user = new UserLocalData { Id = id };
        user.Initialize(_folder);
        return user;
    }

    private static string PathOf(UserLocalData user) => Path.Combine(user.DirectoryPath, $"{user.Id}.json");
}
