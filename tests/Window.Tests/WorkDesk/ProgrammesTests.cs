/*
 * Plays the additional programmes through the screen as a child would: opening the list, taking
 * the road of one, playing its lessons and tests, and coming back to the main road. Most of this
 * runs in PlayedDesk with its prepared school. The test about pages uses DeskVisit instead and
 * writes its own programmes with WriteProgramme straight into the server's database, also while
 * the server runs. Count measures listeners, widgets and live textures partly by reflection, so it
 * depends on private fields of CurrentCore and of the graphics device.
 */
using System.Collections;
using System.Reflection;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

/// <summary>The additional programmes: their list, the road of each and its lessons.</summary>
public sealed class ProgrammesTests
{
    /// <summary>Of the last programme in a school that has seven.</summary>
    private const int Lesson = 9017;

    /// <summary>Each window has its own way back there.</summary>
    private static readonly Point s_back = new(66, 60);

    /// <summary>
    /// Plays the same round 3 times and compares the last count with the first. The state before
    /// the first round is not measured, so what is loaded once and kept does no harm, while
    /// anything added by each round shows as growth.
    /// </summary>
    [Fact]
    public Task RoundsThereAndBackLeaveNothingBehind() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var rounds = Enumerable.Range(1, 3).Select(_ => Round()).ToList();

                Assert.Equal(rounds[0].Listeners, rounds[^1].Listeners);
                Assert.Equal(rounds[0].Widgets, rounds[^1].Widgets);
                Assert.InRange(rounds[^1].Textures, 0, rounds[0].Textures);
                Assert.True(desk.Child.CurrentCourse!.IsMain);
                Assert.True(desk.TicketsOnServer() > 0);
                Assert.Equal(desk.TicketsOnServer(), desk.Child.Tickets);

                (int Listeners, int Widgets, int Textures) Round()
                {
                    desk.Pass(() => screen.Shows("Go_To_Additional_Course_Button"));
                    screen.Click("Go_To_Additional_Course_Button");
                    desk.Pass(() => screen.Shows("programme-103"));
                    Assert.False(screen.Shows("weekID"));
                    screen.Click("programme-103");
                    desk.Pass(() => desk.Child.CurrentCourse is { IsMain: false, ID: 103 });
                    var lesson = $"lesson-{desk.Child.CurrentCourse!.Weeks[1][0]!.ID}";
                    desk.Pass(() => screen.CanClick(lesson));
                    screen.Click(lesson);
                    desk.Pass(() => screen.Shows("_courseName"));
                    screen.Step(seconds: 0.5);
                    desk.TapGame(0);
                    desk.WaitForGame(0);
                    desk.Answer(right: true);
                    screen.Click("_nextButton");
                    desk.WaitForGame(1);
                    screen.Click("BackButton");
                    desk.Pass(() => screen.Run.Scenes.All.Count == 1 && screen.Shows("_courseName"));
                    screen.Step(seconds: 0.5);
                    screen.Click(s_back); // the lesson's
                    screen.Step(seconds: 0.5);
                    screen.Click(s_back); // the road's
                    screen.Step(seconds: 0.5);
                    screen.Click("Go_To_Main_Course");
                    desk.Pass(() => screen.Shows("weekID"));
                    screen.Step(seconds: 2);
                    return Count(screen);
                }
            }
        );

    /// <summary>To its test, or to its last lesson if it has none.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public Task EveryProgrammeIsPlayedToItsEnd(int child) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                // Has to be asked before the child is changed, as the list is the current child's.
                // If the first has 101 and 102 and the second 102 and 104, the second child plays
                // only 104.
                var known = child == 0 ? [] : Listed(); // the first child plays those
                screen.Click("ChangeChildButton");
                desk.ChooseChild(child);
                screen.Click("Go_To_Additional_Course_Button");
                var programmes = Listed().Except(known).ToList();
                Assert.NotEmpty(programmes);
                foreach (var programme in programmes)
                {
                    desk.Pass(() => known.Concat(programmes).Any(one => screen.CanClick($"programme-{one}")));
                    // Turn goes one way only, so the list is turned back before the programme is
                    // searched for forwards.
                    Turn("previousPage", until: "programme-");
                    Turn("nextPage", until: $"programme-{programme}");
                    screen.Click($"programme-{programme}");
                    desk.Pass(() => desk.Child.CurrentCourse?.ID == programme);
                    var lessons = desk.Child.CurrentCourse!.Weeks.Values.SelectMany(week => week).ToList();
                    // For a lesson, a test and another lesson this is the test, though it is not
                    // the last. Without a test it is the last lesson of the last week in Weeks.
                    var last = lessons.FindLast(lesson => lesson!.IsTest) ?? lessons[^1]!;
                    desk.Pass(() => lessons.Exists(lesson => screen.CanClick($"lesson-{lesson!.ID}")));
                    screen.Step(seconds: 0.5);
                    Turn("nextPage", until: $"lesson-{last.ID}");
                    screen.Click($"lesson-{last.ID}");
                    desk.Pass(() => screen.Shows("_courseName"));
                    screen.Step(seconds: 0.5);
                    if (last.IsTest)
                        TakeTest();
                    // in a test there is no mark after a pause: the answers of before would be missing
                    var end = desk.Lesson.MiniGames.Count - 1;
                    desk.TapGame(end);
                    desk.WaitForGame(end);
                    desk.Answer(right: true);
                    Assert.Equal("", screen.Find<TextLabel>("_textLineScore").Text);
                    Close();
                    screen.Click(s_back);
                    screen.Step(seconds: 0.5);
                    screen.Click(s_back);
                    screen.Step(seconds: 0.5);
                }

                List<int> Listed() =>
                    desk.Wait(screen.Run.Get<ApiService>().GetAllAdditionalPrograms())!
                        .Data!.Select(one => one.Id)
                        .ToList();

                // Takes the test twice in a row. Only the very first game is opened by a tap; the
                // next button leads from game to game, and the restart button leads to game 0
                // again. With 3 games that makes 6 answers, 4 taps on next and 1 restart.
                void TakeTest()
                {
                    desk.TapGame(0);
                    for (var round = 0; round < 2; round++)
                    {
                        for (var game = 0; game < desk.Lesson.MiniGames.Count; game++)
                        {
                            if (game > 0)
                                screen.Click("_nextButton");
                            desk.WaitForGame(game);
                            desk.Answer(right: true);
                        }
                        Assert.Equal("100 из 100", screen.Find<TextLabel>("_textLineScore").Text);
                        if (round == 0)
                            screen.Click("_restartButton");
                    }
                    Close();
                }

                void Close()
                {
                    screen.Click("_closeButton");
                    desk.Pass(() => screen.Run.Scenes.All.Count == 1 && screen.Shows("_courseName"));
                    screen.Step(seconds: 0.5);
                }

                // Ends when the target can be clicked or when the button is no longer shown, and
                // doesn't say which. A target that can be clicked already costs no tap.
                void Turn(string button, string until)
                {
                    while (screen.Shows(button) && !screen.CanClick(until))
                    {
                        screen.Click(button);
                        screen.Step(seconds: 1);
                    }
                }
            }
        );

    [Fact]
    public Task WhoeverIsChosenBeginsOnTheMainRoadWithItsHints() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var hints = screen.Run.Scenes.All[0].Get<HintsManager>();
                hints.HideAllHints();
                hints.SetHintsShowed(); // to the first child
                screen.Click("Go_To_Additional_Course_Button");
                desk.Pass(() => screen.Shows("programme-103"));
                screen.Step(seconds: 0.5);
                screen.Click("programme-103");
                desk.Pass(() => desk.Child.CurrentCourse is { IsMain: false });
                screen.Step(seconds: 3);
                // Not LeaveTheProgramAndReturn, because that chooses the first child again and
                // this test needs the second.
                screen.Run.Pause();
                screen.Run.Resume();
                desk.ChooseChild(1);
                Assert.False(screen.Shows("programme-103"));
                Assert.True(screen.Shows("weekID"));
                desk.Pass(() => screen.Shows("hint-OpenLesson"));

                hints.HideAllHints(); // it has not followed it yet
                screen.Click("Go_To_Additional_Course_Button");
                desk.Pass(() => screen.Shows("programme-103"));
                screen.Step(seconds: 0.5);
                screen.Click("Go_To_Main_Course");
                // Hidden is not the same as followed: without SetHintsShowed the hint is due again
                // when the main road returns.
                desk.Pass(() => screen.Shows("hint-OpenLesson"));
            },
            hints: true
        );

    [Fact]
    public Task ProgrammesMakeTwoPagesWhateverHappensMeanwhile()
    {
        var file = "";
        return DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                var screen = desk.Screen;
                desk.Open();
                desk.UntilRoad();
                // Answers take 0.3 seconds and the loads start 0.2 apart, so a load begins while
                // the one before is still on its way.
                desk.Server.Faults.Add(new() { Delay = TimeSpan.FromSeconds(0.3) });
                for (var load = 0; load < 3; load++) // children who are chosen one after the other
                {
                    screen.Get<AdditionalCoursesController>().GetAllAdditionalPrograms();
                    screen.Step(seconds: 0.2);
                }
                desk.Server.Faults.Clear();
                // Ids 11 to 17 make 7. Three overlapping loads must not add up to 14 or 21.
                screen.Until(() => screen.Get<ProgrammesDoor>().NotViewed == 7);
                WriteProgramme(file, 18); // staff publish one more
                screen.Click("Go_To_Additional_Course_Button");
                screen.Until(() =>
                    screen.Find<PageScroll>("pages").Widgets is [.., var last] && last.GetChildren().Count() == 2
                );
                screen.Step(seconds: 0.5);
                // A page takes 6, so 8 programmes, the new one included, make pages of 6 and 2.
                // Programme 17 is the seventh and stands on the second page, out of reach until
                // the page is turned.
                Assert.Equal(
                    [6, 2],
                    screen.Find<PageScroll>("pages").Widgets.Select(page => page.GetChildren().Count())
                );
                Assert.False(screen.CanClick("programme-17"));
                screen.Click("nextPage");
                screen.Step(seconds: 1);

                // The first tap fails at the server and must end in a message, not in a stuck
                // list: once the fault is gone, the same tap has to open the road.
                desk.Server.Faults.Add(new() { Key = (int)ApiMethodType.SET_CURRENT_COURSE, Status = 500 });
                screen.Click("programme-17");
                screen.Until(() => screen.Shows("_orangeButton"));
                desk.CloseMessage();
                desk.Server.Faults.Clear();
                screen.Click("programme-17");
                screen.Until(() => screen.Shows($"lesson-{Lesson}"));
                screen.Step(seconds: 2);
                Assert.True(screen.CanClick($"lesson-{Lesson}"));
            },
            school =>
            {
                file = Path.Combine(school, "school.db");
                for (var id = 11; id < 18; id++)
                    WriteProgramme(file, id);
            }
        );
    }

    /// <summary>With one lesson.</summary>
    private static void WriteProgramme(string file, int id)
    {
        // Without pooling the file is really closed at the end of the method instead of being kept
        // open for the next connection.
        using var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        // The lesson's id is 9000 + id: programme 11 gets lesson 9011, and 17 gets 9017, which is
        // the constant Lesson. The aggregate min(id) gives a single row, so each lesson has one
        // game, the one with the lowest id.
        connection.Execute(
            """
            INSERT INTO additional_courses (id, name, description, short_description, is_sequential, game_data_id,
                course_preview, age_group_ids, active)
            VALUES (@id, 'Программа ' || @id, '', '', 0, 1, '', '[3]', 1);
            INSERT INTO lessons (id, name, description, age_group_id, topic_id, week, number_in_week, is_public,
                games_count, additional_program_id, created_at, updated_at)
            VALUES (@Lesson - 17 + @id, 'Урок', '', 1, 1, 1, 0, 1, 0, @id, '2026-01-01 00:00:00',
                '2026-01-01 00:00:00');
            INSERT INTO lesson_games SELECT @Lesson - 17 + @id, 0, min(id), 1 FROM games;
            """,
            new { id, Lesson }
        );
        var changes = connection.ExecuteScalar<int>("PRAGMA user_version");
        connection.Execute($"PRAGMA user_version = {changes + 1}"); // the school reads them anew
    }

    private static (int Listeners, int Widgets, int Textures) Count(ScreenDriver screen)
    {
        // The device holds its textures by weak references, so those nobody uses must be collected
        // first, or they would be counted as kept.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        screen.Step(seconds: 0.1); // dropped textures are freed between frames
        const BindingFlags hidden = BindingFlags.NonPublic | BindingFlags.Instance;
        var selection = screen.Run.Get<ICurrentCoreGetter<ICourse>>();
        // Adds up the handlers in CurrentCore's private Action fields. Fields that are null drop
        // out in OfType: with 3 handlers, 1 handler and a null the sum is 4. Fields of a generic
        // Action type are not counted.
        var listeners = typeof(CurrentCore)
            .GetFields(hidden)
            .Select(field => field.GetValue(selection))
            .OfType<Action>()
            .Sum(action => action.GetInvocationList().Length);
        // A private field found by its name: if the library renames it, GetField gives null and
        // this line throws rather than counting nothing.
        var resources = (IEnumerable)
            typeof(GraphicsDevice).GetField("_resources", hidden)!.GetValue(MyraEnvironment.GraphicsDevice)!;
        return (
            listeners,
            screen.Run.Scenes.All[0].Layer.GetChildren(recursive: true).Count(),
            resources.Cast<WeakReference>().Count(resource => resource.Target is Texture { IsDisposed: false })
        );
    }
}
