using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.Home;

/// <summary>A new password on another device ends the session here, in the middle of a lesson.</summary>
public sealed class EndedSessionTests
{
    [Fact]
    public Task WhatAChildDoesThenIsSentAfterTheNextSignIn() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            var kid = new Kid(home);
            var lesson = home.Course.Weeks[1][0]!;
            await home.Api.Logout();

            await kid.Play(lesson, 0);
            await kid.Progress.StoreWatchedVideo(lesson);
            kid.Pop(2);
            Assert.Equal(TestProgramme.Tickets + 2, home.Child.Tickets);
            Assert.Empty(home.Screens.Messages);

            home.Get<AutoLogInService>().ClearSavedAuthState();
            Assert.True((await home.Session.LogIn(Household.EMail, Household.Password)).Success);
            Assert.True((await home.Session.GetProfile()).Success);
            await home.OpenChild(home.User.Children[0]);

            var known = (await home.Api.SetCurrentChild(home.Child.ID))!.Data!;
            var first = known.Courses.Single(course => course.Main).Weeks[0].Lessons[0];
            Assert.True(((MiniGameStatus)first!.GamesCompleted[0]).IsCompleted);
            Assert.True(first.VideoPlayed);
            Assert.Equal(TestProgramme.Tickets + 2, known.TicketsCount);
            Assert.Equal(known.TicketsCount, home.Child.Tickets);
        });
}
