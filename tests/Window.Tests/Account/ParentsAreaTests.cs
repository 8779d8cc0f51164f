using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>A parent behind the gate, with the real server.</summary>
public sealed class ParentsAreaTests
{
    private const string Area = "GameSettings";
    private const string Desk = "ZazoDuvaZado";

    [Fact]
    public Task OnlyTheRightNumberOpensTheGate() =>
        DeskVisit.Play(
            ["Маша", "Петя"],
            desk =>
            {
                var screen = desk.Screen;
                desk.Open();
                screen.Until(() => screen.Shows("GameSettingsButton"));
                screen.Click("GameSettingsButton");
                var before = Number(screen);
                Type(screen, before == "111" ? "222" : "111");
                screen.Click("Num5"); // nothing but another number helps
                Assert.False(screen.Shows("_tryCorrectBtn"));
                screen.Click("_resetBtn");
                screen.Click("_tryCorrectBtn"); // too soon
                Assert.True(screen.Shows("_warningText"));

                screen.Click("GateBackButton");
                Assert.True(screen.Shows("_childsParent"));
                Enter(desk);
                screen.Click("backButton");
                WaitFor(screen, Desk);
            }
        );

    [Fact]
    public Task WhatTheServerRefusesStaysAsItWas() =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                var screen = desk.Screen;
                desk.Open();
                desk.UntilRoad();
                screen.Click("ChangeChildButton");
                Enter(desk);
                var child = desk.User.Children[0];
                screen.Click($"child-{child.ID}");
                screen.Until(() => screen.Shows("StudentInfo"));

                var before = child.Info;
                desk.Server.Faults.Add(new() { Key = (int)ApiMethodType.CHILD_UPDATE, Status = 422 });
                screen.Click("ChangeModeButton");
                screen.Click("_serialToggle");
                Refuse("ConfirmButton");
                screen.Click("EditAlertButton");
                screen.Click("Main_Notification_Toggle");
                screen.Click("day2");
                Refuse("ConfirmButton");
                screen.Click("EditChildInfoButton");
                screen.Click("wolf");
                Refuse("SaveButton");
                Assert.Equal(before, child.Info);

                desk.Server.Faults.Clear();
                screen.Click("EditChildInfoButton");
                screen.Click("wolf");
                screen.Click("SaveButton");
                screen.Until(() => !screen.Shows("SaveButton"));
                Assert.Equal(AvatarType.wolf, child.Avatar);

                void Refuse(string button)
                {
                    screen.Click(button);
                    screen.Until(() => screen.Shows("PopUp") && !screen.Shows("basePanel"));
                    screen.Click("_greenButton");
                    screen.Step(seconds: 1);
                    Assert.True(screen.Shows(button)); // the parent can try again
                    screen.Click("CloseButton");
                }
            }
        );

    [Fact]
    public Task ThreeChildrenAreTheMost() =>
        DeskVisit.Play(
            ["Маша", "Петя"],
            desk =>
            {
                var screen = desk.Screen;
                desk.Open();
                screen.Until(() => screen.Shows("GameSettingsButton"));
                Enter(desk);
                screen.Click("AddChildButton");
                screen.TypeOn("Ёжик");
                screen.Click("RemindersButton");
                screen.Click("day1");
                screen.Click("ConfirmButton");
                Assert.Equal("Ёжик", screen.Find<UniversalInputField>("_nameField").Text);
                screen.Click("AddNewChildButton");
                screen.Until(() => screen.Shows("Students") && !screen.Shows("basePanel"));

                var added = desk.User.Children[2];
                Assert.Equal([1, 6], added.Notifications.Days);
                Assert.True(screen.Shows($"child-{added.ID}"));
                Assert.False(screen.Shows("AddChildButton"));

                // a return to the program may well be a child's
                screen.Run.Pause();
                screen.Run.Resume();
                WaitFor(screen, Desk);
                screen.Until(() => screen.Shows($"child-{added.ID}"));
            }
        );

    /// <summary>Through the gate, from the choice of a child.</summary>
    private static void Enter(DeskVisit desk)
    {
        desk.Screen.Click("GameSettingsButton");
        Type(desk.Screen, Number(desk.Screen));
        desk.Screen.Click("_tryCorrectBtn");
        WaitFor(desk.Screen, Area);
        desk.Screen.Until(() => desk.Screen.Shows("Students"));
    }

    private static void Type(ScreenDriver screen, string digits)
    {
        foreach (var digit in digits)
            screen.Click($"Num{digit}");
    }

    /// <summary>What stands at the gate in words.</summary>
    private static string Number(ScreenDriver screen)
    {
        var words = screen.Find<TextLabel>("_titleText").Text;
        return $"{Enumerable.Range(1, 9).SelectMany(a => Enumerable.Range(2, 8).SelectMany(b => Enumerable.Range(1, 9).Select(c => 100 * a + 10 * b + c))).Single(n => NumberInWords.Of(n) == words)}";
    }

    private static void WaitFor(ScreenDriver screen, string scene)
    {
        screen.Until(() => screen.Run.Scenes.ActiveName == scene);
        screen.Step(seconds: 2); // the curtain
    }
}
