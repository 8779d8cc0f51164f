using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

public sealed class ChildChoiceTests
{
    private const int SetCurrentChild = 30;
    private const int ViewTutorial = 240;

    [Fact]
    public Task AnOnlyChildIsNeverAsked() =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                desk.Open();
                desk.UntilRoad();
                Assert.Equal("Маша", desk.Screen.Find<TextLabel>("Name").Text);
                Assert.False(desk.Screen.Shows("_childsParent"));

                desk.Screen.Run.Pause();
                desk.Screen.Run.Resume();
                desk.UntilRoad();
                Assert.False(desk.Screen.Shows("_childsParent"));
            }
        );

    [Fact]
    public Task AServerThatFailsLeavesNoEmptyDesk() =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                desk.Server.Faults.Add(new() { Key = SetCurrentChild, Status = 500 });
                desk.Open();
                desk.Screen.Until(() => desk.Screen.Shows("_childsParent"));
                desk.Screen.Until(() => !desk.Screen.Shows("basePanel"));
                desk.Server.Faults.Clear();
                desk.CloseMessage();
                desk.Choose("Маша");

                desk.Server.Faults.Add(new() { Key = SetCurrentChild, Status = 500 });
                desk.Screen.Run.Pause();
                desk.Screen.Run.Resume();
                desk.Screen.Until(() => !desk.Screen.Shows("ChangeChildButton"));
                desk.Screen.Until(() => desk.Screen.Shows("ChangeChildButton"));
            }
        );

    [Fact]
    public Task AFamilyWithoutChildrenIsLedToAddOne() =>
        DeskVisit.Play(
            [],
            desk =>
            {
                desk.Open();
                desk.Screen.Until(() => desk.Screen.Run.Scenes.ActiveName == "MainMenu");
                desk.Screen.Until(() => desk.Screen.Shows("AddNewChildButton"));
            }
        );

    [Fact]
    public Task AChildThatCannotBeBroughtCanBeTappedAgain() =>
        DeskVisit.Play(
            ["Маша", "Миша"],
            desk =>
            {
                desk.Open();
                desk.Choose("Маша");
                desk.Server.Faults.Add(new() { Key = SetCurrentChild, Status = 500 });
                desk.Screen.Click("ChangeChildButton");
                desk.Screen.Step(seconds: 0.5);
                var other = $"child-{desk.User.Children[1].ID}";
                desk.Screen.Click(other);
                desk.Screen.Step(seconds: 0.5);
                desk.Screen.Until(() => !desk.Screen.Shows("basePanel"));
                Assert.True(desk.Screen.Shows(other));

                desk.Server.Faults.Clear();
                desk.CloseMessage();
                desk.Choose("Миша");
                Assert.Equal("Миша", desk.Screen.Find<TextLabel>("Name").Text);
                Assert.False(desk.Screen.Shows(other));
            }
        );

    /// <summary>Small fingers tap twice. The second tap is not for the lesson that lies behind the picture.</summary>
    [Fact]
    public Task TheSecondTapOnAPictureOpensNothing() =>
        DeskVisit.Play(
            ["Маша", "Миша"],
            desk =>
            {
                desk.Open();
                desk.Choose("Маша");
                var stop = ScreenDriver.PlaceOf(desk.Pager.Strip.PageOf(1).Stops[2]);
                desk.Screen.Click("ChangeChildButton");
                desk.Screen.Step(seconds: 0.5);
                for (var tap = 0; tap < 4; tap++)
                {
                    desk.Screen.Click(stop); // a picture lies over it
                    desk.Screen.Step(seconds: 0.2);
                }
                desk.Screen.Until(() => !desk.Screen.Shows("_childsParent"));
                desk.Screen.Step(seconds: 2);
                Assert.False(desk.Screen.Get<LessonsRoadView>().isLessonOpened);
            }
        );

    [Fact]
    public Task TryingAgainLeadsBackToTheDesk() =>
        DeskVisit.Play(
            ["Маша", "Миша"],
            desk =>
            {
                desk.Open();
                desk.Choose("Маша");
                desk.Network.CutOff = true;
                desk.Screen.Step(seconds: 0.5);
                desk.Screen.Click("_bigGreenButtonAdditional");
                desk.Screen.Step(seconds: 1);
                Assert.True(desk.Screen.Shows("ChangeChildButton") && desk.Screen.Shows("basePanel")); // no bare land

                desk.Network.CutOff = false;
                desk.Screen.Step(seconds: 5);
                desk.Choose("Миша");
            }
        );

    [Fact]
    public Task AnEndedSessionLeadsToTheSignIn() =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                using var faults = new ServerFaults();
                desk.Open();
                desk.UntilRoad();
                desk.Wait(desk.Screen.Run.Get<ApiService>().Logout()); // as from another device

                desk.Screen.Click(ScreenDriver.PlaceOf(desk.Pager.Strip.PageOf(1).Stops[0]));
                desk.Screen.Until(() => !desk.Screen.Shows("basePanel") && desk.Screen.Shows("_messageText"));
                desk.Screen.Until(() =>
                {
                    desk.Screen.Step(seconds: 0.5);
                    if (desk.Screen.CanClick("_greenButton"))
                        desk.Screen.Click("_greenButton"); // the lesson has a message, too
                    return desk.Screen.Run.Scenes.ActiveName == "MainMenu";
                });
            }
        );

    [Fact]
    public Task TheNetworkGoesAndComesBackWithoutLosingTheRoad() =>
        DeskVisit.Play(
            ["Маша", "Миша"],
            desk =>
            {
                desk.Open();
                desk.Choose("Маша");
                desk.Network.CutOff = true;
                desk.Screen.Step(seconds: 0.5);
                Assert.Equal("Ошибка сети", desk.Screen.Find<TextLabel>("_titleText").Text);

                desk.Network.CutOff = false;
                desk.Screen.Step(seconds: 0.5);
                Assert.False(desk.Screen.Shows("_titleText"));
                desk.Choose("Маша"); // the desk has begun anew
                Assert.Equal(1, desk.Pager.CurrentWeekNum);
            }
        );

    [Fact]
    public Task TheFirstVisitShowsThePagesOnce() =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                desk.Open();
                desk.Screen.Until(() => desk.Screen.Shows("NextButton"));
                desk.Screen.Key(Keys.Tab);
                desk.Screen.Key(Keys.Enter);
                Assert.False(desk.Screen.Shows("customButtons")); // a programme's, on the page that waits beside this one
                string[] pages = ["Первая", "Программы обучения", "Вторая", "Третья"];
                Assert.Equal(pages.Length, desk.Screen.Find<PageDots>("dots").Widgets.Count);
                foreach (var page in pages)
                {
                    Assert.Equal(page, desk.Screen.Find<TextLabel>("HeaderText").Text);
                    desk.Screen.Click("NextButton");
                    desk.Screen.Step(seconds: 0.7);
                }
                desk.UntilRoad();
                Assert.Single(desk.Server.RequestLog.Of(ViewTutorial));

                desk.Open();
                desk.UntilRoad();
                Assert.False(desk.Screen.Shows("scrollSnap"));
                Assert.Single(desk.Server.RequestLog.Of(ViewTutorial));
            },
            prepare: school =>
            {
                using var file = new SqliteConnection($"Data Source={Path.Combine(school, "school.db")}");
                file.Execute(
                    "INSERT INTO tutorials (title, position, game_data_id) VALUES ('Третья', 3, 1), ('Первая', 1, 1), ('Вторая', 2, 1)"
                );
            }
        );
}
