using Xunit;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class DailyAwardTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task TodaysTicketsAreGivenOnceWhoeverLeaves(bool leavesInTheMiddle) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.Pass(() => screen.Shows("TakeAwardButton"));
                screen.Click("TakeAwardButton");
                screen.Step(seconds: 0.5);
                screen.Click("day-2"); // tomorrow's
                var box = screen.PlaceOf("day-1");
                screen.Click(box);
                screen.Click(box);
                desk.Pass(() => screen.Shows("_dayViewPanel"));
                Assert.Equal(0, desk.Child.Tickets);

                if (leavesInTheMiddle)
                    _ = screen.Run.Scenes.Load("Start");
                desk.Pass(() => desk.Child.Tickets > 0);
                screen.Step(seconds: 1);

                Assert.Equal(desk.TicketsOnServer(), desk.Child.Tickets);
                Assert.Single(desk.Server.RequestLog.Of((int)ApiMethodType.GET_CHECK_DAILY_BONUS));
                Assert.False(screen.Shows("TakeAwardButton"));
            }
        );

    [Fact]
    public Task TheNextDaysGiftComesToADeskThatStayedOpen() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.Pass(() => screen.Shows("TakeAwardButton"));
                screen.Click("TakeAwardButton");
                screen.Step(seconds: 0.5);
                screen.Click("day-1");
                desk.Pass(() => desk.Child.Tickets > 0);
                screen.Step(seconds: 1);
                desk.PassNight();
                desk.Pass(() => screen.Shows("TakeAwardButton"));

                // the school fails just when the child comes
                desk.Server.Faults.Add(new() { Key = (int)ApiMethodType.GET_BONUSES, Status = 500 });
                screen.Run.Pause();
                screen.Run.Resume();
                desk.ChooseChild();
                Assert.False(screen.Shows("TakeAwardButton"));
                desk.Server.Faults.Clear();
                desk.Pass(() => screen.Shows("TakeAwardButton"));
            }
        );

    [Fact]
    public Task AGiftIsNotLeftToTheNextChild() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.Pass(() => screen.Shows("TakeAwardButton"));
                screen.Click("TakeAwardButton");
                screen.Step(seconds: 0.5);
                screen.Run.Pause();
                screen.Run.Resume();
                desk.ChooseChild(1);
                Assert.False(screen.Shows("_daysPanel"));

                // the box is open, and its tickets have not landed yet
                screen.Click("TakeAwardButton");
                screen.Step(seconds: 0.5);
                screen.Click("day-1");
                desk.Pass(() => screen.Shows("_dayViewPanel"));
                var child = desk.Child;
                screen.Run.Pause();
                screen.Run.Resume();
                desk.ChooseChild(0);
                Assert.Equal((0, 5), (desk.Child.Tickets, child.Tickets));
                Assert.True(screen.Shows("TakeAwardButton"));
            }
        );

    [Fact]
    public Task ABoxTakenElsewhereIsNotOfferedHereAndItsTicketsAreSeen() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.Pass(() => screen.Shows("TakeAwardButton"));
                desk.Wait(screen.Run.Get<ApiService>().CheckDailyAwards()); // on another device
                screen.Click("TakeAwardButton");
                screen.Step(seconds: 0.5);
                screen.Click("day-1");
                desk.Pass(() => screen.Shows("_greenButton"));
                screen.Step(seconds: 1);
                screen.Click("_greenButton");
                screen.Step(seconds: 0.5);

                desk.Pass(() => desk.Child.Tickets > 0);
                Assert.Equal(desk.TicketsOnServer(), desk.Child.Tickets);
                Assert.False(screen.Shows("_daysPanel"));
                Assert.False(screen.Shows("TakeAwardButton"));
            }
        );
}
