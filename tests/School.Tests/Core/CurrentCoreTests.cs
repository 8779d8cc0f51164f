/*
 * Checks how the current user, child, course, lesson and game are held and how their changes are
 * told. Stubs play the account's objects: a test sets a property and then raises its event, as the
 * real object would. Listen notes each told level in _told, and Value reads one level through its
 * own interface.
 */
using Xunit;
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Core;

public sealed class CurrentCoreTests
{
    private readonly CrashReports _reports = new();
    private readonly List<string> _told = [];

    [Fact]
    public void EachChangeIsToldOnItsOwnLevel()
    {
        var core = new CurrentCore(_reports);
        Listen(core);
        var user = Stub.Of<IUser>(("ID", 7));
        var child = Stub.Of<IChild>(("ID", 3));
        var course = Stub.Of<ICourse>();
        var lesson = Stub.Of<ILesson>();

        core.ChangeUser(user);
        Assert.Equal("7_null", _reports.UserId);

        Stub.Set(user, ("CurrentChild", child));
        // Set alone tells nobody; the event makes the core look again, so it must come after the
        // new value is in place.
        Stub.Raise(user, nameof(user.CurrentChildChanged));
        Assert.Equal("7_3", _reports.UserId);

        Stub.Set(child, ("CurrentCourse", course));
        Stub.Raise(child, nameof(child.CourseChanged));
        Stub.Set(course, ("CurrentLesson", lesson));
        Stub.Raise(course, nameof(course.LessonChanged));

        // Four changes give four entries: a change of user or child doesn't also announce the
        // levels below it.
        Assert.Equal(["user", "child", "course", "lesson"], _told);
        Assert.Same(lesson, Value<ILesson>(core));
    }

    [Fact]
    public void AGameOutsideALessonHidesTheLessonsGame()
    {
        var core = new CurrentCore(_reports);
        Assert.Null(Value<IMiniGame>(core));

        // Two separate stubs, so that Assert.Same can tell which game is shown.
        var (inLesson, alone) = (Stub.Of<IMiniGame>(), Stub.Of<IMiniGame>());
        var lesson = Stub.Of<ILesson>(("CurrentMiniGame", inLesson));
        var child = Stub.Of<IChild>(("CurrentCourse", Stub.Of<ICourse>(("CurrentLesson", lesson))));
        core.ChangeUser(Stub.Of<IUser>(("CurrentChild", child)));

        core.SetStandAloneGame(alone);
        Assert.Same(alone, Value<IMiniGame>(core));
        // Null takes the outer game away and the lesson's own shows again.
        core.SetStandAloneGame(null);
        Assert.Same(inLesson, Value<IMiniGame>(core));
    }

    [Fact]
    public void TheEditorsChoiceHoldsWhateverTheAccountHolds()
    {
        var core = new CurrentCoreAdmin(_reports);
        Listen(core);
        var chosen = Stub.Of<ILesson>();

        core.SetLesson(chosen);

        Assert.Same(chosen, Value<ILesson>(core));
        Assert.Null(Value<IMiniGame>(core));
        // The chosen lesson is readable at once, yet none of the four events is raised for it.
        Assert.Empty(_told);
    }

    /// <summary>
    /// The core holds several values, and the type argument picks the interface to read.
    /// </summary>
    private static T? Value<T>(ICurrentCoreGetter<T> holder)
        where T : class => holder.Value;

    private void Listen(CurrentCore core)
    {
        ((ICurrentCoreGetter<IUser>)core).ValueChanged += () => _told.Add("user");
        ((ICurrentCoreGetter<IChild>)core).ValueChanged += () => _told.Add("child");
        ((ICurrentCoreGetter<ICourse>)core).ValueChanged += () => _told.Add("course");
        ((ICurrentCoreGetter<ILesson>)core).ValueChanged += () => _told.Add("lesson");
    }
}
