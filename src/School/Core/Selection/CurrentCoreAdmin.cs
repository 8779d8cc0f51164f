namespace Zorvishek.School.Core;

/// <summary>In the content editor the current objects are those that the staff has open, whatever the account holds.</summary>
public sealed class CurrentCoreAdmin(CrashReports crashReports) : CurrentCore(crashReports), ICurrentCoreAdmin
{
    private IChild? _currentChild;
    private ICourse? _currentCourse;
    private ILesson? _currentLesson;
    private IMiniGame? _currentMiniGame;

    public void SetChild(IChild? child) => _currentChild = child;

    public void SetCourse(ICourse? course) => _currentCourse = course;

    public void SetLesson(ILesson? lesson) => _currentLesson = lesson;

    public void SetMiniGame(IMiniGame? game) => _currentMiniGame = game;

    protected override IChild? GetChild() => _currentChild;

    protected override ICourse? GetCourse() => _currentCourse;

    protected override ILesson? GetLesson() => _currentLesson;

    protected override IMiniGame? GetMiniGame() => _currentMiniGame;
}
