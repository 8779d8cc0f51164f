using Dapper;
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

/// <summary>One account on two devices: what happens on one is on the other after its next choice of a child.</summary>
public sealed class TwoDevicesTests
{
    [Fact]
    public Task AChosenChildIsAsTheOtherDeviceHasLeftIt() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn("Маша");
            await using var laptop = home.NewDevice();
            await laptop.SignIn();
            await laptop.OpenChild(laptop.User.Children[0]);
            var kid = new Kid(laptop);
            var lesson = laptop.Course.Weeks[1][0]!;
            await kid.Play(lesson, 0);
            await kid.Play(lesson, 1);
            await laptop.Child.UpdateInfo(laptop.Child.Info with { Name = "Мария", StudyMode = StudyMode.Serial });
            (await laptop.Api.ChildChangeProgram(home.Child.ID, (int)AgeGroup.age2_3)).ThrowIfRefused();

            Assert.True(await home.Course.FetchWeek(3)); // the road on the screen leads on
            Assert.All(home.Course.Weeks[3], l => Assert.Equal(home.Course.ID, l!.AgeGroupId));
            await home.Course.SetCurrentWeekAndLesson(home.Course.Weeks[3][0]!);
            Assert.Empty(home.Screens.Messages);

            Assert.True(await home.User.SetCurrentChild(home.Child.ID));

            Assert.Equal((AgeGroup.age2_3, (int)AgeGroup.age2_3), (home.Child.AgeGroup, home.Course.ID));
            Assert.Equal(("Мария", StudyMode.Serial), (home.Child.Name, home.Child.Study_mode));
            Assert.Equal((2, laptop.Child.Tickets), (home.Child.Stars, home.Child.Tickets));
            Assert.True(home.Child.Tickets > 0);
        });

    /// <summary>Only a test can be failed after it was passed, and the last answers count.</summary>
    [Fact]
    public Task ATestIsAsItWasLastTaken() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            await using var laptop = home.NewDevice();
            await laptop.SignIn();
            await laptop.OpenChild(laptop.User.Children[0]);
            home.Network.IsAvailable = false;
            for (var times = 0; times < 2; times++)
                await new Kid(home).Play(home.Course.Weeks[1][5]!, 0);
            home.Network.IsAvailable = true;
            await home.OpenChild(home.Child); // sends it
            await new Kid(laptop).Play(laptop.Course.Weeks[1][5]!, 0, isWin: false);

            await home.OpenChild(home.Child);

            Assert.Equal(laptop.Course.Weeks[1][5]!.CompletedGames, home.Course.Weeks[1][5]!.CompletedGames);
        });

    /// <summary>The laptop's total knows of the win, its road does not.</summary>
    [Fact]
    public Task AGameWonOnBothPaysOnce() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            await using var laptop = home.NewDevice();
            await laptop.SignIn();
            await laptop.OpenChild(laptop.User.Children[0]);
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            new Kid(laptop).Pop(2);
            await Household.Until(() => laptop.Child.Tickets == TestProgramme.Tickets + 2);

            await new Kid(laptop).Play(laptop.Course.Weeks[1][0]!, 0);

            await Household.Until(() => laptop.Child.Tickets == TestProgramme.Tickets + 2);
        });

    /// <summary>A busy school may do what nobody waits for any more: the device has chosen another child since.</summary>
    [Fact]
    public Task AChoiceThatArrivesLateGivesNothingToTheSibling() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn("Маша");
            await home.AddChild("Миша");
            var (sister, brother) = (home.User.Children[0], home.User.Children[1]);
            await home.OpenChild(brother);
            await home.Api.AddTickets(100, child: brother.ID);
            using var school = home.OpenSchool();
            await school.ExecuteAsync("UPDATE tokens SET child_id = @ID", new { sister.ID });

            (await home.Api.CheckDailyAwards()).ThrowIfRefused();
            var thing = (await home.Api.RoomGetItems(brother.ID)).First(thing => thing.TicketsCount is > 0 and < 100);
            await home.Api.RoomItemBuy(brother.ID, thing.Id, thing.TicketsCount);
            var room = new ChildRoom(home, brother);
            room.PutSomething();
            await room.Send();

            Assert.Equal(
                [brother.ID],
                await school.QueryAsync<int>(
                    """
                    SELECT child_id FROM child_bonuses UNION SELECT child_id FROM child_purchases
                    UNION SELECT child_id FROM rooms
                    """
                )
            );
        });
}
