/*
 * Drives the program with random taps and checks that ordinary buttons still lead back to the
 * road. PlayMoments gives each numbered moment a RandomChild whose random source is seeded with
 * that number, and the number is reported when a moment fails. A moment first goes somewhere, then
 * taps about, and ends by pressing the usual ways back until the road is reached. The moments of
 * one test share a desk, so a later one begins with what the earlier ones left behind.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.Window.Tests;

/// <summary>
/// A child that taps, slips and turns back wherever it likes, while the network comes and goes and the server is slow or
/// broken. It begins at another door of its desk each time. After each quiet moment some button leads on.
/// <c>RANDOM_CHILD=7-60</c> plays the moments of those numbers.
/// </summary>
public sealed class RandomChildTests
{
    private const int TapsInAMoment = 25;

    /// <summary>To the room, the programmes, the book and the gift. There is also the road.</summary>
    private static readonly string[] s_doors =
    [
        "RoomButton",
        "Go_To_Additional_Course_Button",
        "LearnedButton",
        "TakeAwardButton",
    ];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public Task WhateverAChildDoesSomeButtonLeadsOn(bool hints) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                using var faults = new ServerFaults();
                PlayMoments(
                    screen,
                    desk,
                    5,
                    (child, moment) =>
                    {
                        // With 4 doors the remainder runs from 0 to 4: moments 1 to 3 take the
                        // doors at 1 to 3, moment 4 falls past the end, gets null and stays on the
                        // road, and moment 5 takes the room.
                        child.Enter(s_doors.ElementAtOrDefault(moment % (s_doors.Length + 1)));
                        child.Play();
                        child.LeadOn();
                    }
                );
            },
            hints
        );

    /// <summary>
    /// After the first star a hint leads on to the room. Just then the child taps its picture, closed lessons, the book and
    /// the gift, and a parent goes to the door.
    /// </summary>
    [Fact]
    public Task WhoeverHurriesPastAHintFindsAWayBack() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                desk.Wait(desk.Child.UpdateInfo(desk.Child.Info with { StudyMode = StudyMode.Serial }));
                desk.OpenLesson(0);
                desk.Pass(() => screen.Shows("hint-OpenGame"));
                desk.TapGame(0);
                desk.WaitForGame(0);
                desk.Answer(right: true);
                screen.Click("_closeButton");
                screen.Until(() => screen.Run.Scenes.All.Count == 1 && screen.CanClick("BackButton"));
                screen.Click("BackButton");
                PlayMoments(screen, desk, 4, (child, moment) => child.Hurry(moment));
            },
            hints: true
        );

    private static void PlayMoments(ScreenDriver screen, PlayedDesk desk, int count, Action<RandomChild, int> play)
    {
        // 7-60 gives 7 to 60, and 12-12 gives a single moment. Unset, or without exactly two
        // numbers, the moments are 1 to count; a part that is not a number throws.
        var asked = Environment.GetEnvironmentVariable("RANDOM_CHILD")?.Split('-').Select(int.Parse).ToArray();
        var (first, last) = asked is [var from, var to] ? (from, to) : (1, count);
        for (var moment = first; moment <= last; moment++)
        {
            // The same number gives the same draws. What they lead to also depends on the screen
            // at that time, so a moment replayed alone may differ from one that came after others.
            var child = new RandomChild(screen, desk, new Random(moment));
            try
            {
                play(child, moment);
            }
            catch (Exception e)
            {
                throw new InvalidOperationException(
                    $"Moment {moment} ended with no way on, after: {string.Join(", ", child.Done)}.",
                    e
                );
            }
        }
    }

    private sealed class RandomChild(ScreenDriver screen, PlayedDesk desk, Random random)
    {
        public List<string> Done { get; } = [];

        /// <summary>
        /// A door that can't be pressed just now is passed over, and the moment goes on from where
        /// the child is.
        /// </summary>
        public void Enter(string? door)
        {
            if (door is null || !screen.CanClick(door))
                return;
            Do($"enter {door}", () => screen.Click(door));
            screen.Step(seconds: 3);
            screen.Until(() => !screen.Shows("basePanel"));
        }

        public void Play()
        {
            for (var tap = 0; tap < TapsInAMoment; tap++)
            {
                // Cases are tried from the top, so 6 belongs to the network and slips get only 7
                // to 9. While a message is shown, 7 to 9 go on to the nodes, and with no node in
                // reach to the buttons, as 14 to 19 always do. Adding or moving a draw changes
                // what each moment number replays.
                switch (random.Next(20))
                {
                    case 0 or 6:
                        Do("network", () => desk.Network.CutOff = !desk.Network.CutOff);
                        break;
                    case 1:
                        // Faults add up from tap to tap until 3 or 4 is drawn or LeadOn clears
                        // them.
                        Do("slow server", () => desk.Server.Faults.Add(new() { Delay = TimeSpan.FromSeconds(0.4) }));
                        break;
                    case 2 when random.Next(3) == 0:
                        Do("cut answers", () => desk.Server.Faults.Add(new() { CutAfter = 9, Times = 4 }));
                        break;
                    case 2:
                        Do("broken server", () => desk.Server.Faults.Add(new() { Status = 500 }));
                        break;
                    case 3 or 4:
                        Do("good server", desk.Server.Faults.Clear);
                        break;
                    case 5:
                        Do(
                            "leave and return",
                            () =>
                            {
                                screen.Run.Pause();
                                screen.Step(seconds: 0.3);
                                screen.Run.Resume();
                            }
                        );
                        break;
                    case < 10 when !IsMessageShown:
                        var place = new Point(random.Next(1280), random.Next(800));
                        Do(
                            $"slip at {place}",
                            () => screen.Drag(place, place + new Point(random.Next(-60, 60), random.Next(-60, 60)))
                        );
                        break;
                    case < 14 when Nodes().ToList() is { Count: > 0 } nodes:
                        var node = nodes[random.Next(nodes.Count)];
                        Do($"tap {node.Name}", () => screen.Click(ScreenDriver.PlaceOf(node)));
                        break;
                    default:
                        if (Buttons().ToList() is { Count: > 0 } buttons)
                        {
                            var button = buttons[random.Next(buttons.Count)];
                            Do($"tap {button.Id}", () => screen.Click(screen.PlaceOf(button)));
                        }
                        break;
                }
                // One time in three up to 4 seconds pass, which gives things time to settle; else
                // the next tap comes 0.1 second later, in the middle of whatever moves.
                screen.Step(random.Next(3) == 0 ? random.NextDouble() * 4 : 0.1);
            }
        }

        /// <summary>Comes from its lesson and is elsewhere before it has looked at the road.</summary>
        /// <param name="first">Each number begins with another thing to tap.</param>
        public void Hurry(int first)
        {
            screen.Click("ChangeChildButton");
            screen.Until(() => screen.CanClick($"child-{desk.Child.ID}"));
            screen.Step(seconds: 0.5);
            screen.Click($"child-{desk.Child.ID}");
            screen.Until(() => screen.CanClick(desk.Stop(0)));
            desk.OpenLesson(0);
            screen.Click("BackButton");
            for (var tap = 0; tap < 4; tap++)
            {
                screen.Step(random.NextDouble() * 0.9);
                string[] doors = ["ChangeChildButton", "GameSettingsButton", "LearnedButton", "TakeAwardButton"];
                // Looked up afresh for each tap, because the tap before may have opened or covered
                // something.
                List<(string Name, Point Place)> ways =
                [
                    .. doors.Where(screen.CanClick).Select(door => (door, screen.PlaceOf(door))),
                ];
                var closed = desk.Stop(random.Next(1, 6));
                if (screen.CanClick(closed))
                    ways.Add(("a closed lesson", ScreenDriver.PlaceOf(closed)));
                if (ways.Count == 0)
                    continue;
                // The first tap is set by the moment's number, the others are drawn. With 5 ways
                // moments 1 to 4 begin with the ways at 1 to 4; with 4 ways moment 4 begins with
                // the one at 0.
                var (name, place) = ways[tap == 0 ? first % ways.Count : random.Next(ways.Count)];
                Do($"tap {name}", () => screen.Click(place));
            }
            ReturnUntil(() => screen.CanClick("ChangeChildButton"));
        }

        /// <summary>Until the road can be played again, and plays there.</summary>
        public void LeadOn()
        {
            // Faults end first, so that if there is still no way back, it is the program that is
            // stuck and not the network.
            desk.Network.CutOff = false;
            desk.Server.Faults.Clear();
            ReturnUntil(() => screen.Run.Scenes.All is [{ Name: "ZazoDuvaZado" }] && screen.CanClick(desk.Stop(0)));
            desk.OpenLesson(0);
            screen.Click("BackButton");
        }

        /// <summary>Presses what a person would.</summary>
        private void ReturnUntil(Func<bool> isThere)
        {
            // The order is the rank: of all these buttons in sight the one named earliest is
            // pressed, so RoomButton is tried only when no other way is there.
            string[] ways =
            [
                "_bigGreenButtonAdditional",
                "_orangeButton",
                "_greenButton",
                "myButton",
                "Go_To_Rabbit_Week_Button",
                "CloseExampleButton",
                "_closeButton",
                "_nextButton",
                "BackButton",
                "GateBackButton",
                "backButton",
                "Go_To_Main_Course",
                "ExitButton",
                "RoomButton", // when a hint leads there
            ];
            for (var tap = 0; tap < 20; tap++)
            {
                screen.Step(seconds: 3);
                screen.Until(() => !screen.Shows("basePanel") && !screen.Shows("_left"));
                screen.Step(seconds: 0.2); // a scene may have been waiting for that, too
                if (isThere())
                    return;
                // Makes one entry for each way, null where its button is missing; OfType drops the
                // nulls, so the first one left has the highest rank. With none in sight the round
                // only lets time pass.
                var there = ways.Select(way => Buttons().FirstOrDefault(button => IsWay(button, way)));
                if (there.OfType<PressButton>().FirstOrDefault() is { } next)
                    Do($"[{next.Id}]", () => screen.Click(screen.PlaceOf(next)));
            }
            Assert.Fail("The road did not come back.");

            // programmes and their lessons are pictures to tap, too, like the children
            bool IsWay(PressButton button, string way) =>
                button.Id == way && (way != "myButton" || screen.Shows("_childsParent"));
        }

        private bool IsMessageShown => screen.Shows("_titleText");

        private bool IsAtDesk => screen.Run.Scenes.All is [{ Name: "ZazoDuvaZado" }, ..];

        /// <summary>All that can be pressed, but for what ends the program.</summary>
        private IEnumerable<PressButton> Buttons()
        {
            // The button _closeButton ends the program only in the message of this title, so it is
            // left out just while that one is shown.
            var endsProgram = screen.TryFind<TextLabel>("_titleText") is { Text: "Ошибка сети" } && IsMessageShown;
            return screen
                .Buttons()
                .Where(button => button.Text != "Закрыть приложение" && !(endsProgram && button.Id == "_closeButton"));
        }

        /// <summary>
        /// The 6 stops are the 5 lessons and the test of the first week. Away from the desk none is
        /// asked for, as Stop reads them from the desk's scene. The names from the games come in
        /// only where such a node is found and can be clicked.
        /// </summary>
        private IEnumerable<Node> Nodes() =>
            Enumerable
                .Range(0, IsAtDesk ? 6 : 0)
                .Select(Node (place) => desk.Stop(place))
                .Concat(
                    new[] { "RightAnswer", "WrongAnswer", "balloon" }.Select(screen.TryFindNode<Node>).OfType<Node>()
                )
                .Where(screen.CanClick);

        /// <summary>
        /// Noted before it is done, so that a step that throws is on the list too.
        /// </summary>
        private void Do(string what, Action action)
        {
            Done.Add(what);
            action();
        }
    }
}
