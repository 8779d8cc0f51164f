using System.Diagnostics;
using Xunit;
using Zorvishek.Engine.Frames;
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
            var visit = new LessonVisit(home);
            var preloader = home.Get<WeekPreloadController>();
            await visit.Open(0);
            Assert.NotNull(await visit.Tap(0));
            Assert.Equal((42, 42), (preloader.LoadedSteps, preloader.TotalSteps)); // 6 lessons of 5 games and 2 steps

            home.Restart();
            await home.Start();
            await home.OpenChild(home.User.Children[0]);
            await visit.Open(1); // the program is warm
            visit.Leave();
            home.Server.RequestLog.Clear();
            var time = Stopwatch.StartNew();
            await visit.Open(0);
            var opened = time.Elapsed;
            await visit.AssertWhole();
            TestContext.Current.TestOutputHelper!.WriteLine(
                $"Opened in {opened.TotalMilliseconds} ms, all games after {time.ElapsedMilliseconds} ms"
            );
            Assert.Empty(visit.Sent());

            // a server that takes the question and never answers
            visit.Leave();
            home.Server.Faults.Add(
                new() { Key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW, Delay = TimeSpan.FromMinutes(1) }
            );
            Assert.NotNull(await visit.Tap(0).WaitAsync(TimeSpan.FromSeconds(20)));
        });

    [Fact]
    public Task WhateverIsDamagedTheLessonOpens() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            var visit = new LessonVisit(home);
            await visit.Open(0);
            await visit.Tap(0);

            foreach (var kind in (string[])["MiniGamePreviews/*.png", "MiniGames/*.png", "*.ogg", "*.bin", "*.json"])
            {
                foreach (var damage in (Action<string>[])[File.Delete, Cut, Garble])
                {
                    var files = visit.Files(kind);
                    home.Network.IsAvailable = false;
                    await visit.StartAgain(() => files.ForEach(damage));
                    await visit.Open(0);
                    // the tree alone knows the games of a lesson that was saved without them
                    Assert.Equal(kind == "*.json" ? 0 : 5, visit.Lesson.MiniGames.Count);

                    home.Network.IsAvailable = true;
                    await visit.StartAgain();
                    await visit.Open(0);
                    await visit.Tap(0);
                    await visit.AssertWhole();
                }
            }

            home.Server.RequestLog.Clear();
            await visit.StartAgain();
            await visit.Open(0);
            await visit.AssertWhole();
            Assert.Empty(visit.Sent());
        });

    [Fact]
    public Task AFullDiskKeepsNobodyFromPlaying() =>
        Household.PlaySample(async home =>
        {
            var lessons = Path.Combine(home.Folder, "UsersLocalData");
            await home.MoveIn();
            File.WriteAllText(lessons, "Here no folder can be made.");
            var visit = new LessonVisit(home);
            await visit.Open(0);

            Assert.NotNull(await visit.Tap(0));
            Assert.False(visit.Week.IsPreloaded);

            File.Delete(lessons);
            await visit.Tap(1);
            Assert.True(visit.Week.IsPreloaded);
        });

    [Fact]
    public Task AWeekThatLacksPicturesIsNotPreloaded() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            var visit = new LessonVisit(home);
            await visit.Open(0);
            // games without their pictures: a lesson that is whole would not ask for the rest of the week again
            var key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW;
            home.Server.Faults.Add(new() { Key = key, Times = 5 });
            home.Server.Faults.Add(new() { Key = key, Status = 500 });
            await visit.Tap(0);
            Assert.False(visit.Week.IsPreloaded);

            home.Server.Faults.Clear();
            Assert.NotNull(await visit.Tap(0));
            Assert.True(visit.Week.IsPreloaded);
        });

    [Fact]
    public Task WithoutTheNetworkHalfAWeekIsDropped() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            var visit = new LessonVisit(home);
            await visit.Open(0);
            var preloader = home.Get<WeekPreloadController>();
            var failures = 0;
            preloader.WeekPreloadFailed += () => failures++;
            var key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW;
            home.Server.Faults.Add(new() { Key = key, Times = 40 });
            home.Server.Faults.Add(new() { Key = key, Until = new TaskCompletionSource().Task });

            var tap = visit.Tap(0);
            Assert.Null(await visit.Tap(1)); // one at a time
            await Household.Until(() => home.Server.RequestLog.Of(key).Count() > 40);
            home.Network.IsAvailable = false;
            ((IFixedStep)home.Api).OnFixedStep();
            Assert.Null(await tap);

            Assert.Equal((1, 0), (failures, home.Screens.Messages.Count));
            Assert.False(home.Screens.IsClosed);
            Assert.False(visit.Week.IsPreloaded);
            Assert.Empty(visit.Week.LessonsLocalData.Lessons);
        });

    [Fact]
    public Task AWholeWeekOutlivesTheNetwork() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            var visit = new LessonVisit(home);
            await visit.Open(0);
            Assert.NotNull(await visit.Tap(0));

            var tap = visit.Tap(1);
            home.Network.IsAvailable = false;
            ((IFixedStep)home.Api).OnFixedStep();
            await tap;

            Assert.True(visit.Week.IsPreloaded);
            Assert.NotNull(await visit.Tap(1)); // from its files
        });

    private static void Cut(string path)
    {
        using var file = File.OpenWrite(path);
        file.SetLength(file.Length / 2);
    }

    private static void Garble(string path)
    {
        var bytes = File.ReadAllBytes(path);
        new Random(1).NextBytes(bytes.AsSpan(bytes.Length / 3, bytes.Length / 3));
        File.WriteAllBytes(path, bytes);
    }
}
