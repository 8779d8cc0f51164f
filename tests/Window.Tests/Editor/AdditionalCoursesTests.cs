using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Editor;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>Additional programmes and tests, in the real editor on the real server.</summary>
public sealed class AdditionalCoursesTests(EditorSchool school) : EditorVisit(school)
{
    private const string Editor = "AdminPanel";

    [Fact]
    public void AProgrammeIsMadeOnceAndPublishedForGood() =>
        Visit(
            screen =>
            {
                OpenProgrammes(screen);
                var before = Ask<int>("SELECT count(*) FROM additional_courses");
                Server.Faults.Add(new() { Key = (int)ApiMethodType.CREATE_ADDITIONAL_COURSE, Status = 500 });
                screen.Click("AddButton");
                screen.Until(() => screen.Shows("_details"));
                screen.Click("ApplyButton");
                Server.Faults.Clear();
                Assert.True(screen.Shows("_programmes"));

                Server.Faults.Add(
                    new() { Key = (int)ApiMethodType.CREATE_ADDITIONAL_COURSE, Delay = TimeSpan.FromSeconds(0.5) }
                );
                var add = screen.PlaceOf("AddButton");
                screen.Click(add);
                screen.Click(add); // impatient
                screen.Until(() => screen.Shows("TitleInput"));
                Assert.Equal(before + 1, Ask<int>("SELECT count(*) FROM additional_courses"));

                screen.Find<TextFieldView>("TitleInput").TextInput.Text = "";
                screen.Type("TitleInput", "Кружок");
                var toggle = screen.PlaceOf("PublishedToggle");
                screen.Click(toggle);
                screen.Until(() => screen.Shows("_message"));
                screen.Click("ApplyButton"); // it has no lessons yet
                Assert.False(screen.Find<CheckButton>("PublishedToggle").IsChecked);
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("_programmes"));

                Filter(screen, "Проба");
                screen.Click("Cell0");
                screen.Until(() => screen.Shows("TitleInput"));
                screen.Find<TextFieldView>("TitleInput").TextInput.Text = "";
                screen.Click(toggle);
                screen.Until(() => screen.Shows("CancelButton"));
                screen.Click("ApplyButton");
                screen.Click("SaveButton");
                Assert.Contains("название", screen.Find<TextLabel>("_message").Text, StringComparison.Ordinal);
                screen.Click("ApplyButton");
                screen.Click("BackButton");
                screen.Click("CancelButton");

                screen.Until(() => screen.Shows("_programmes"));
                screen.Click("Cell0");
                screen.Until(() => screen.Shows("TitleInput"));
                screen.Click(toggle);
                screen.Until(() => screen.Shows("CancelButton"));
                screen.Click("CancelButton");
                Assert.False(screen.Find<CheckButton>("PublishedToggle").IsChecked);
                screen.Click(toggle);
                screen.Click(toggle); // meets the question's veil, or is too early for it
                screen.Until(() => screen.Shows("CancelButton"));
                screen.Click("ApplyButton");
                screen.Click(toggle);
                Assert.True(screen.Find<CheckButton>("PublishedToggle").IsChecked);
                Assert.False(screen.Find<PressButton>("DeleteButton").Enabled);
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("_programmes"));
                Assert.Equal(1, Ask<int>("SELECT active FROM additional_courses WHERE name = 'Проба'"));
            },
            Editor
        );

    [Fact]
    public void NobodyPublishesAProgrammeBeforeHeIsAsked() =>
        Visit(
            screen =>
            {
                const string active = "SELECT active FROM additional_courses WHERE name = 'Мастерская'";
                Assert.Equal(0, Ask<int>($"UPDATE additional_courses SET active = 0 WHERE id = 102; {active}"));
                OpenProgrammes(screen);
                Filter(screen, "Мастерская");
                screen.Click("Cell0");
                screen.Until(() => screen.Shows("TitleInput"));
                var isLate = new TaskCompletionSource();
                Server.Faults.Add(new() { Key = (int)ApiMethodType.GET_COURSE_BY_TOPIC, Until = isLate.Task });
                screen.Click("PublishedToggle");
                screen.Key(Keys.LeftControl, Keys.S);
                isLate.SetResult();
                UntilAllIsAnswered(screen);
                Assert.Equal(0, Ask<int>(active));
            },
            Editor
        );

    [Fact]
    public void ALatePictureStaysWithItsProgramme() =>
        Visit(
            screen =>
            {
                const string all = "SELECT group_concat(game_data_id || course_preview) FROM additional_courses";
                OpenProgrammes(screen);
                var before = Ask<string>(all);
                var isLate = new TaskCompletionSource();
                Server.Faults.Add(
                    new()
                    {
                        Key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW,
                        Until = isLate.Task,
                        Times = 1,
                    }
                );
                foreach (var name in (string[])["Зоопарк", "Мастерская"])
                {
                    Filter(screen, name);
                    screen.Click("Cell0");
                    if (name == "Зоопарк")
                        screen.Click("BackButton");
                    screen.Until(() => screen.Shows(name == "Зоопарк" ? "_programmes" : "TitleInput"));
                }
                isLate.SetResult();
                UntilAllIsAnswered(screen);
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("_programmes"));
                Assert.Equal(before, Ask<string>(all));
            },
            Editor
        );

    [Fact]
    public void LessonsFallIntoTheFirstWeekWithRoom() =>
        Visit(
            screen =>
            {
                OpenProgrammes(screen);
                Filter(screen, "Мастерская");
                var course = "additional_program_id = 102 AND NOT is_test AND deleted_at IS NULL";
                var count = Ask<int>($"SELECT count(*) FROM lessons WHERE {course}");
                Assert.InRange(count, 1, 6);
                screen.Click("Cell2");
                for (; count < 8; count++)
                {
                    screen.Until(() => screen.Shows("_lessons") && Rows(screen) == count);
                    screen.Click("AddButton");
                    screen.Until(() => screen.Shows("NameInput"));
                    Assert.Equal(
                        (count / 6 + 1, count % 6),
                        Ask<(int, int)>($"SELECT week, number_in_week FROM lessons WHERE {course} ORDER BY id DESC")
                    );
                    screen.Click("PublishedToggle"); // nobody has written anything in it
                    Assert.Contains("название", screen.Find<TextLabel>("_message").Text, StringComparison.Ordinal);
                    screen.Click("ApplyButton");
                    screen.Click("BackButton");
                }

                // out of the programme, and for no child in the main one
                screen.Until(() => screen.Shows("_lessons") && Rows(screen) == count);
                var name = Ask<string>($"SELECT name FROM lessons WHERE {course} ORDER BY week, number_in_week");
                Filter(screen, name);
                screen.Click("ToggleDeleteMode");
                var before = Ask<(int, int?, int, int)>(Place(name));
                screen.Click("Cell2");
                screen.Click("CloseButton"); // only looked
                Assert.Equal(before, Ask<(int, int?, int, int)>(Place(name)));
                screen.Click("Cell2");
                screen.Click("ApplyButton");
                screen.Until(() => Rows(screen) == 0 && screen.CanClick("PutBackButton"));
                Assert.Equal((0, null), Ask<(int, int?)>(Place(name)));

                // somebody thinks better of it
                screen.Click("PutBackButton");
                screen.Until(() => Rows(screen) == 1);
                Assert.Equal(before, Ask<(int, int?, int, int)>(Place(name)));

                static string Place(string name) =>
                    $"""
                        SELECT is_public, additional_program_id, week, number_in_week FROM lessons
                        WHERE name = '{name}' AND deleted_at IS NULL
                        """;
            },
            Editor
        );

    [Fact]
    public void ATestIsPublishedOnlyWithAGame() =>
        Visit(
            screen =>
            {
                OpenProgrammes(screen);
                Filter(screen, "Сказки");
                Server.Faults.Add(new() { Key = (int)ApiMethodType.LESSONS_CREATE, Status = 500 });
                screen.Click("Cell3");
                screen.Until(() => screen.Shows("_details"));
                screen.Click("ApplyButton");
                Server.Faults.Clear();
                Assert.True(screen.Shows("_programmes"));

                for (var visit = 0; visit < 2; visit++) // it is made once
                {
                    screen.Click("Cell3");
                    screen.Until(() => screen.Shows("NameInput"));
                    Assert.False(screen.Find<CheckButton>("PublishedToggle").Enabled);
                    screen.Click("BackButton");
                    screen.Until(() => screen.Shows("_programmes"));
                }
                Assert.Equal(1, Ask<int>("SELECT count(*) FROM lessons WHERE additional_program_id = 103 AND is_test"));

                screen.Click("Тесты");
                screen.Click("3-4 года");
                screen.Click("Сезонные");
                screen.Until(() =>
                    screen.Shows("_tests") && screen.Find<TableView>("_tests").MyTable?.FilteredIntCells.Count == 4
                );
                screen.Click("Cell1");
                screen.Until(() => screen.Shows("NameInput"));
                screen.Type("NameInput", "!");
                screen.Click("BackButton");
                screen.Click("ApplyButton");
                screen.Until(() => screen.Shows("_tests"));
                Assert.EndsWith(
                    "!",
                    Ask<string>(
                        "SELECT name FROM lessons WHERE is_test AND is_seasonal AND age_group_id = 2 AND week = 9"
                    )
                );
            },
            Editor
        );

    [Fact]
    public void ATestWithoutGamesIsWithdrawnAtOnce() =>
        Visit(
            screen =>
            {
                const string test =
                    "FROM lessons WHERE is_test AND age_group_id = 4 AND week = 9 AND additional_program_id IS NULL";
                SignIn(screen);
                screen.Click("Тесты");
                screen.Click("5-7 лет");
                screen.Click("Сезонные");
                screen.Until(() => screen.Shows("_tests") && screen.Shows("Cell1"));
                screen.Click("Cell1");
                screen.Until(() => screen.Shows("NameInput"));
                for (var left = 4; left >= 0; left--)
                {
                    Assert.Equal(1, Ask<int>($"SELECT is_public {test}"));
                    screen.Click("_removeButton");
                    Assert.Equal(left == 0, screen.Find<TextLabel>("_message").Text!.Contains("снят с публикации"));
                    screen.Click("ApplyButton");
                    screen.Until(() =>
                        Ask<int>($"SELECT count(*) FROM lesson_games WHERE lesson_id = (SELECT id {test})") == left
                    );
                    screen.Until(() => screen.CanClick("BackButton"));
                }
                Assert.Equal(0, Ask<int>($"SELECT is_public {test}"));
                screen.Click("BackButton"); // nothing is left to be saved
                screen.Until(() => screen.Shows("_tests"));
            },
            Editor
        );

    private static void OpenProgrammes(ScreenDriver screen)
    {
        SignIn(screen);
        screen.Click("Дополнительные программы");
        screen.Until(() => screen.Shows("Cell0"));
    }

    private static void Filter(ScreenDriver screen, string name)
    {
        screen.Find<FilterFieldView>("NameFilterField").Value = "";
        screen.Type("NameFilterField", name);
        screen.Key(Keys.Enter);
        screen.Step();
    }

    private static int Rows(ScreenDriver screen) =>
        screen.Find<TableView>("_lessons").MyTable?.FilteredIntCells.Count ?? 0;

    private T Ask<T>(string sql)
    {
        using var database = new SqliteConnection($"Data Source={School.File}");
        return database.QueryFirst<T>(sql);
    }
}
