using Autofac;
using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.Home;

/// <summary>The lists of what a child has done, filled up with what was done on other devices.</summary>
public sealed class HistoryTests
{
    [Fact]
    public Task WhatWasDoneElsewhereAppears() =>
        Household.Play(
            async home =>
            {
                const int gone = 4321; // its lesson has other games by now
                await home.MoveIn();
                var lesson = home.Course.Weeks[1][0]!;
                await new Kid(home).Play(lesson, 0); // here
                await home.Api.StoreCompletedGame(0, 1, lesson.ID, 1u << 24, home.Child.ID, true, "");
                await home.Api.StoreCompletedVideo(0, 1, home.Child.ID, lesson.ID);
                await home.OpenChild(home.Child);
                home.Course.CompletedGames.Add(gone);
                var progress = home.Get<ProgressManagerService>();

                await progress.DownloadGamesProgressData();
                await progress.DownloadVideoProgressData();

                var (games, order) = progress.GetCompletedGames();
                var (here, there) = (TestProgramme.Game(lesson.ID, 0), TestProgramme.Game(lesson.ID, 1));
                Assert.Equal([gone, there, here], order);
                const int fromLesson = 1;
                const int fromGame = 7;
                Assert.Equal(
                    [(here, fromLesson, true), (there, fromLesson, true), (gone, fromGame, true)],
                    games.Select(g => (g.ID, g.PreviewID, g.WasRewarded))
                );
                Assert.Equal("Урок 10", progress.GetWatchedVideos().Single().Title);

                progress.UpdateGamePosition(here);
                Assert.Equal([here, gone, there], progress.GetCompletedGames().Order);
            },
            builder => builder.RegisterInstance(new Content()).As<IContentLoader>()
        );

    /// <summary>The file goes with the weeks that were taken along, the video's own place stays.</summary>
    [Fact]
    public Task AVideoWatchedWithoutANetworkCanBeSeenLater() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var progress = home.Get<ProgressManagerService>();
            home.Network.IsAvailable = false;
            home.Course.Weeks[1][0]!.UseFiles("file:///video.mp4", "file:///preview.png");
            await progress.StoreWatchedVideo(home.Course.Weeks[1][0]!);
            home.Network.IsAvailable = true;
            await home.OpenChild(home.Child);
            home.Course.Weeks[1][0]!.VideoLink = "https://videos.test/1";

            await progress.DownloadVideoProgressData();

            Assert.Equal("https://videos.test/1", progress.GetWatchedVideos().Single().VideoLink);
        });

    private sealed class Content : IContentLoader
    {
        public Task<ContentData?> Load(int id, params IReadOnlyList<Type> typesToIgnore) =>
            Task.FromResult<ContentData?>(
                id < 100 ? new Lesson(id) { Name = "Урок" } : new MiniGame(id) { PreviewTexture = new() { ID = 7 } }
            );
    }
}
