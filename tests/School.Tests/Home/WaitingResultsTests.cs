using Xunit;
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Home;

/// <summary>Results that wait on the device go up with the next course that loads, whichever that is.</summary>
public sealed class WaitingResultsTests
{
    [Fact]
    public Task AResultNeedsNeitherItsChildNorItsCourseToBeSent() =>
        Household.PlaySample(async home =>
        {
            await home.MoveIn();
            await home.AddChild("Петя");
            await home.OpenChild(home.User.Children[1]);
            var (masha, petya) = (home.User.Children[0], home.Child);
            await petya.SetCurrentCourse(isMain: false, petya.GetAdditionalCourses()[0].ID);

            home.Network.IsAvailable = false;
            var won = await Win(home);
            await home.OpenChild(masha);
            won += await Win(home);
            home.Network.IsAvailable = true;

            const AgeGroup next = AgeGroup.age5_7;
            Assert.True((await home.Api.ChildChangeProgram(masha.ID, (int)next))!.Success);
            masha.SetAgeGroup(next);
            await home.User.SetCurrentChild(masha.ID, isProgramChanging: true);

            var known = (await home.Api.GetUser())!.Data!.Children;
            Assert.Equal(won, known.Sum(child => child.TicketsCount));
            Assert.Equal(known.Select(child => child.TicketsCount), home.User.Children.Select(child => child.Tickets));
        });

    private static async Task<int> Win(Household home)
    {
        var lesson = home.Course.Weeks.Values.First()[0]!;
        await new Kid(home).Play(lesson, 0);
        Assert.True(lesson.MiniGames[0].TicketsToAchieve > 0);
        return lesson.MiniGames[0].TicketsToAchieve;
    }
}
