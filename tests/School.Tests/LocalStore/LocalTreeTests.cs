using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.LocalStore;

/// <summary>The tree of what lies on the device, without a server.</summary>
public sealed class LocalTreeTests : IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("tree").FullName);
    private readonly SynchronizationContext? _before = SynchronizationContext.Current;
    private readonly MainThread _mainThread = new();
    private readonly CurrentCore _current = new(new CrashReports());
    private readonly Settings _settings;
    private readonly VideoProgressSaveLoadService _videos;
    private readonly UsersContentLocalDataSaveLoader _tree;

    public LocalTreeTests()
    {
        _mainThread.Adopt();
        _settings = new(_folder);
        _videos = new(_settings);
        _tree = new(_folder, _settings, _current, _current, _videos);
    }

    [Fact]
    public void EachAccountFindsItsOwn()
    {
        var chance = new Random(3);
        for (var i = 0; i < 200; i++)
        {
            var (account, child) = (chance.Next(1, 4), chance.Next(1, 3));
            SignIn(account, account * 10 + child);
            _mainThread.RunQueued();
            if (chance.Next(2) == 0)
                continue; // and on to the next at once

            var course = _tree.GetCourseLocalData(Course())!;
            Assert.Contains($"User{account}/Children/Child{account * 10 + child}/", course.DirectoryPath);
            Assert.All(course.WeeksLocalData.Weeks, week => Assert.Equal(account * 10 + child, week.Id));
            course.WeeksLocalData.Get(account * 10 + child);
            _tree.Update();
        }

        SignIn(1, 11);
        Assert.Equal([11, 12], _tree.CurrentUser!.ChildrenLocalData.Children.Select(c => c.Id).Order());
    }

    [Theory]
    [InlineData("1 2 3 4", 4, "1 2 3 4")]
    [InlineData("1 2 3 4 5", 5, "2 3 4 5")]
    [InlineData("3 4 5 6 7", 3, "3 5 6 7")] // not the one that has just come
    [InlineData("1 2 3 4 5 6 7", 7, "2 3 4 5 6 7")] // one at a time
    [InlineData("1! 2 3 4 5", 5, "1 2 3 4 5")]
    [InlineData("1! 2! 3 4 5 6 7", 7, "1 2 4 5 6 7")] // those taken along stay
    public void OldWeeksMakeRoom(string before, int current, string after)
    {
        SignIn(1, 11);
        var weeks = _tree.GetCourseLocalData(Course())!.WeeksLocalData;
        var positions = _videos.LoadProgressOrCreateNew(11);
        foreach (var week in before.Split(' '))
        {
            var number = week[0] - '0';
            var lesson = weeks.Get(number).LessonsLocalData.Get(Lesson(number * 100));
            lesson.IsOffline = week.EndsWith('!');
            weeks.Get(number).SetOffline(lesson.IsOffline);
            Directory.CreateDirectory(lesson.DirectoryPath);
            positions.AddOrUpdateProgress(lesson.Id, 0.5f);
        }
        _videos.SaveProgress(positions);

        _tree.TryToDeleteOldWeeks(Course(), weeks.Get(current));

        Assert.Equal(after, string.Join(' ', weeks.Weeks.Select(week => week.Id)));
        Assert.Equal(weeks.Weeks.Count, Directory.GetDirectories(weeks.DirectoryPath).Length);
        var kept = new VideoProgressSaveLoadService(_settings).LoadProgress(11)!;
        Assert.Equal(weeks.Weeks.Select(w => w.Id * 100), kept.VideosProgress.Select(v => v.LessonId));
    }

    [Fact]
    public void AChangedProgrammeOrNameIsNoticed()
    {
        var week = new WeekLessons { WeekNum = 2 };
        week.AddRange(Enumerable.Range(1, 6).Select(Lesson));
        var course = Course(week);
        SignIn(1, 11, "Маша", course);
        var local = _tree.GetWeekLocalData(course, 2)!;
        week.ForEach(lesson => local.LessonsLocalData.Get(lesson!).SetPreloaded(lesson));
        local.SetPreloaded(true);
        _tree.CurrentChild!.VoicesLocalData.CreateVoiceLocalItemData(1, NameVariants.Main, "Маша", 1, 1, 1);

        SignIn(1, 11, "Маша", Course()); // the course holds other weeks now
        Assert.True(local.IsPreloaded);
        Assert.Single(_tree.CurrentChild!.VoicesLocalData.SoundsLocalData);

        week[3] = Lesson(7);
        SignIn(1, 11, "Мария", course);
        Assert.False(local.IsPreloaded);
        Assert.Equal([1, 2, 3, 5, 6], local.LessonsLocalData.Lessons.Select(l => l.Id));
        Assert.Empty(_tree.CurrentChild!.VoicesLocalData.SoundsLocalData);
    }

    public void Dispose()
    {
        _tree.Dispose();
        _settings.Dispose();
        TestFolder.Delete(_folder.FullPath);
        SynchronizationContext.SetSynchronizationContext(_before);
    }

    private static ICourse Course(params IEnumerable<WeekLessons> weeks) =>
        Stub.Of<ICourse>(
            ("ID", 3),
            ("IsMain", true),
            ("Weeks", new SortedDictionary<int, WeekLessons>(weeks.ToDictionary(w => w.WeekNum)))
        );

    private static ILesson Lesson(int id) => Stub.Of<ILesson>(("ID", id), ("MiniGames", Array.Empty<IMiniGame>()));

    private void SignIn(int account, int childId, string name = "Маша", params List<ICourse> courses)
    {
        var child = Stub.Of<IChild>(("ID", childId), ("Name", name), ("Courses", courses));
        var user = Stub.Of<IUser>(("ID", account), ("CurrentChild", child));
        _current.ChangeUser(user);
        Stub.Raise(user, nameof(user.CurrentChildChanged));
    }
}
