using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

public sealed class LearnedTests
{
    [Fact]
    public Task PlayedGamesAndTakenTestsAreFoundAgain() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.OpenLesson(5);
                desk.TapGame(0);
                var games = desk.Lesson.MiniGames.Select(game => game.ID).ToArray();
                foreach (var (game, right) in new[] { true, true, false }.Index())
                {
                    desk.WaitForGame(game);
                    desk.Answer(right);
                    Assert.True(screen.Shows("_overallTickets"));
                    desk.Child.AddTickets(7); // they came from another device
                    Assert.Equal($"{desk.Child.Tickets}", screen.Find<TextLabel>("_overallTickets").Text);
                    screen.Click(game < 2 ? "_nextButton" : "_closeButton");
                }
                desk.Pass(() => screen.Shows("LearnedButton"));
                screen.Step(seconds: 1);
                var stored = desk.Server.RequestLog.Of((int)ApiMethodType.COMPLETED_GAME_STORE).Count;

                screen.Click("LearnedButton");
                screen.Step(seconds: 0.5);
                screen.Click("GamesButton");
                desk.Pass(AreListed);
                Assert.Equal([2, 1, 0], InOrder());

                screen.Click($"played-{games[0]}");
                desk.Pass(() => screen.Run.Scenes.All.Count == 2);
                screen.Step(seconds: 1.5);
                screen.Click("RightAnswer");
                desk.Pass(() => screen.Shows("_nextButton"));
                screen.Step(seconds: 0.5);
                Assert.False(screen.Shows("_overallTickets")); // there are none to win
                screen.Click("_nextButton");
                desk.Pass(() => screen.Run.Scenes.All.Count == 1 && AreListed());
                Assert.Equal([0, 2, 1], InOrder());
                Assert.Equal(stored, desk.Server.RequestLog.Of((int)ApiMethodType.COMPLETED_GAME_STORE).Count);

                screen.Click("BackButton");
                screen.Step(seconds: 0.5);
                screen.Click("TestsButton");
                screen.Step(seconds: 0.5);
                screen.Click($"test-{desk.Child.CurrentCourse!.Weeks[1][5]!.ID}");
                screen.Step(seconds: 0.5);
                string[] figures = ["TotalTasksCountText", "RightTasksCountText", "WrongTasksCountText"];
                Assert.Equal(["3", "2", "1"], figures.Select(id => screen.Find<TextLabel>(id).Text));

                bool AreListed() => Array.TrueForAll(games, game => screen.Shows($"played-{game}"));

                int[] InOrder() => [.. new[] { 0, 1, 2 }.OrderBy(game => screen.PlaceOf($"played-{games[game]}").X)];
            }
        );

    [Fact]
    public Task FilmsStandWithTheirSubject() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var weeks = desk.Child.CurrentCourse!.Weeks;
                var (early, late, other) = (weeks[1][0]!, weeks[2][0]!, weeks[1][1]!);
                var progress = screen.Run.Get<IProgressManagerService>();
                var stored = Task.WhenAll(new[] { late, other, early }.Select(progress.StoreWatchedVideo));
                screen.Until(() => stored.IsCompletedSuccessfully);

                screen.Click("LearnedButton");
                screen.Step(seconds: 0.5);
                screen.Click("VideosButton");
                desk.Pass(() => screen.Shows($"film-{late.ID}"));
                Assert.True(screen.PlaceOf($"film-{early.ID}").X < screen.PlaceOf($"film-{late.ID}").X);
                Assert.False(screen.Shows($"film-{other.ID}"));

                screen.Click($"subject-{other.LessonType}");
                screen.Step(seconds: 0.5);
                Assert.True(screen.CanClick($"film-{other.ID}"));
                Assert.Single(screen.Buttons(), button => button.Id == "VideoTile"); // no empty cards beside it

                screen.Click($"subject-{weeks[1][2]!.LessonType}");
                screen.Step(seconds: 0.5);
                Assert.True(screen.Shows("_nothingText"));
                Assert.False(screen.Shows($"film-{other.ID}"));
            }
        );

    [Fact]
    public void APictureThatComesTooLateIsNotShown() =>
        ScreenTest.Run(
            new EmptyScene(),
            screen =>
            {
                var content = new SlowContent();
                var card = new GameLessonItem(new SceneLife(), content, null!, screen.Clock);
                screen.Run.Scenes.All[0].Layer.Widgets.Add(card.Content);

                card.Load(1, previewId: 10);
                card.Load(2, previewId: 20);
                content.Bring(20, width: 2);
                content.Bring(10, width: 1);
                screen.Until(() => screen.Shows("_image"));
                screen.Step(seconds: 0.5);
                Assert.Equal(2, screen.Find<PictureBox>("_image").Picture?.Width);

                card.Load(3, previewId: 30);
                card.Clear(); // the list is left
                content.Bring(30, width: 3);
                screen.Step(seconds: 0.5);
                Assert.False(screen.Shows("_image"));
            }
        );

    private sealed class SlowContent : IContentLoader
    {
        private readonly Dictionary<int, TaskCompletionSource<ContentData?>> _asked = [];

        public Task<ContentData?> Load(int id, params IReadOnlyList<Type> typesToIgnore) => (_asked[id] = new()).Task;

        public void Bring(int id, int width) =>
            _asked[id]
                .SetResult(new TextureData { ID = id, data = new Pixels(width, 1, new Color[width]).EncodePng() });
    }

    private sealed class EmptyScene : Autofac.Module;
}
