namespace Zorvishek.School.Core;

/// <summary>
/// Points at what the program is working on: the account, its current child, the child's course, its lesson and game.
/// It owns none of them and remembers nothing, so its answers are never stale.
/// </summary>
public class CurrentCore(CrashReports crashReports)
    : ISingleUserHolder,
        IStandaloneGame,
        ICurrentCoreGetter<IUser>,
        ICurrentCoreGetter<IChild>,
        ICurrentCoreGetter<ICourse>,
        ICurrentCoreGetter<ILesson>,
        ICurrentCoreGetter<IMiniGame>
{
    private IUser? _currentUser;
    private IMiniGame? _standaloneMiniGame;
    private Action? _userChanged;
    private Action? _childChanged;
    private Action? _courseChanged;
    private Action? _lessonChanged;

    event Action? ICurrentCoreGetter<IUser>.ValueChanged
    {
        add => _userChanged += value;
        remove => _userChanged -= value;
    }

    event Action? ICurrentCoreGetter<IChild>.ValueChanged
    {
        add => _childChanged += value;
        remove => _childChanged -= value;
    }

    event Action? ICurrentCoreGetter<ICourse>.ValueChanged
    {
        add => _courseChanged += value;
        remove => _courseChanged -= value;
    }

    event Action? ICurrentCoreGetter<ILesson>.ValueChanged
    {
        add => _lessonChanged += value;
        remove => _lessonChanged -= value;
    }

    /// <summary>Never raised: a game's screen lives no longer than the game.</summary>
    event Action? ICurrentCoreGetter<IMiniGame>.ValueChanged
    {
        add { }
        remove { }
    }

    IUser? ICurrentCoreGetter<IUser>.Value => _currentUser;
    IChild? ICurrentCoreGetter<IChild>.Value => GetChild();
    ICourse? ICurrentCoreGetter<ICourse>.Value => GetCourse();
    ILesson? ICurrentCoreGetter<ILesson>.Value => GetLesson();
    IMiniGame? ICurrentCoreGetter<IMiniGame>.Value => GetMiniGame();

    public void ChangeUser(IUser newUser)
    {
        _currentUser = newUser;
        newUser.CurrentChildChanged -= ChildChangedHandler;
        newUser.CurrentChildChanged += ChildChangedHandler;
        crashReports.UserId = $"{newUser.ID}_null";
        _userChanged?.Invoke();
    }

    public void SetStandAloneGame(IMiniGame? game) => _standaloneMiniGame = game;

    protected virtual IChild? GetChild() => _currentUser?.CurrentChild;

    protected virtual ICourse? GetCourse() => GetChild()?.CurrentCourse;

    protected virtual ILesson? GetLesson() => GetCourse()?.CurrentLesson;

    protected virtual IMiniGame? GetMiniGame() => _standaloneMiniGame ?? GetLesson()?.CurrentMiniGame;

    // each level listens to the next one before it tells of its own change: the listeners may change that one at once

    private void ChildChangedHandler()
    {
        if (GetChild() is not { } child)
        {
            crashReports.Breadcrumb($"Попытка сменить ребенка которого не существует - user = {_currentUser?.ID}");
            return;
        }

        child.CourseChanged -= CourseChangedHandler;
        child.CourseChanged += CourseChangedHandler;
        _childChanged?.Invoke();
        crashReports.UserId = $"{_currentUser?.ID}_{child.ID}";
    }

    private void CourseChangedHandler()
    {
        if (GetCourse() is { } course)
        {
            course.LessonChanged -= LessonChangedHandler;
            course.LessonChanged += LessonChangedHandler;
        }
        _courseChanged?.Invoke();
    }

    private void LessonChangedHandler() => _lessonChanged?.Invoke();
}
