using Xunit;
using Zorvishek.Engine;

namespace Zorvishek.Window.Tests;

public sealed class LessonTests
{
    [Fact]
    public Task AWholeLessonIsPlayedByClicks() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.OpenLesson(0);
                desk.TapGame(0);
                for (var game = 0; game < 5; game++)
                {
                    desk.WaitForGame(game);
                    desk.Answer(right: game != 2);
                    screen.Click("_nextButton");
                    screen.Click("_nextButton");
                }

                desk.Pass(() => desk.Lesson.InWeekIndex == 1);
                screen.Step(seconds: 1);
                Assert.True(screen.Shows($"game-{desk.Lesson.MiniGames[0].ID}"));
                Assert.Equal(5, desk.Server.RequestLog.Of(71).Count);
                Assert.Equal((20, 20), (desk.Child.Tickets, desk.TicketsOnServer()));
                Assert.Equal("20", screen.Find<TextLabel>("_ticketsText").Text);
            }
        );
}
