using System.Diagnostics;
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.LocalStore;

/// <summary>A week of the sample programme comes to the device; after that its lessons open from there.</summary>
public sealed class LessonsOnDeviceTests
{
    [Fact]
    public Task APreloadedLessonOpensFromTheDevice() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            var child = new Visitor(home);
            var lesson = home.Course.Weeks[1][0]!;

            await child.Open(lesson);
            var preloader = home.Get<WeekPreloadController>();
            Assert.NotNull(await child.Tap(lesson.MiniGames[0]));
            Assert.Equal(preloader.TotalSteps, preloader.LoadedSteps);
            Assert.True(home.Get<UsersContentLocalDataSaveLoader>().GetWeekLocalData(home.Course, 1)!.IsPreloaded);
            child.Leave(lesson);

            home.Server.RequestLog.Clear();
            var time = Stopwatch.StartNew();
            await child.Open(lesson);
            TestContext.Current.TestOutputHelper?.WriteLine($"opened in {time.ElapsedMilliseconds} ms");
            await child.AllGames(lesson);
            TestContext.Current.TestOutputHelper?.WriteLine($"with its games in {time.ElapsedMilliseconds} ms");
            Assert.Empty(child.Sent());
        });
}

internal sealed class Visitor(Household home)
{
    public async Task Open(ILesson lesson)
    {
        await home.Course.SetCurrentWeekAndLesson(lesson);
        Assert.Same(lesson, home.Course.CurrentLesson);
        lesson.TryLocalPreloadMiniGames();
    }

    public async Task<IMiniGame?> Tap(IMiniGame tile)
    {
        IMiniGame? game = null;
        await home.Get<WeekPreloadController>().CheckMiniGameForPreload(tile, g => game = g, showFade: true);
        return game;
    }

    public void Leave(ILesson lesson)
    {
        lesson.StopDownloadMiniGames();
        lesson.TryClearMiniGames(clearPreviews: true);
    }

    public async Task AllGames(ILesson lesson)
    {
        await Household.Until(() => lesson.DownloadingMiniGame.Count == 0);
        Assert.Equal(lesson.MiniGames.Count, lesson.LocalPreloadedMiniGamesIds.Count);
    }

    public IReadOnlyList<string> Sent() =>
        [
            .. home
                .Server.RequestLog.Of((int)ApiMethodType.GAME_DATA_GET_MANY_NEW)
                .SelectMany(r => r.Fields["sent"].Split(',', StringSplitOptions.RemoveEmptyEntries)),
        ];
}
