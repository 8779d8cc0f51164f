/*
 * Drives the editor's general behaviour through its screen: sign-in, lists that fail to load,
 * unsaved text, closing the window, popups, keyboard focus and storing a lesson. Each test runs
 * inside Visit and steers the server's answers through Server.Faults, then reads the outcome from
 * the widgets shown or from the request log. The tests about unsaved work begin with OpenNote,
 * which leaves a typed but unsaved text on the note page. Where a save runs, the test steps 2.1
 * seconds to get past its end.
 */
using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class EditorTests(EditorSchool school) : EditorVisit(school)
{
    private const string OtherPage = "Другая страница";

    [Fact]
    public void OnlyStaffComeIn() =>
        Visit(screen =>
        {
            TryToSignIn("staff@example.test", "wrong", "Неверная почта или пароль.");
            TryToSignIn("parent@example.test", "zorvishek", "Этот вход только для сотрудников школы.");

            // refused in an answer that looks well
            Fail(status: 200, "Нет доступа.");
            // The status is 200, so the refusal has to be recognised by the answer's text, which
            // is shown to the user as it is.
            TryToSignIn("staff@example.test", "zorvishek-staff", "Нет доступа.");
            Fail(status: 500, "");
            // With status 500 and no text the client falls back on its own general message.
            TryToSignIn("staff@example.test", "zorvishek-staff", "Неудачная попытка входа");
            Server.Faults.Clear();

            screen.TypeOn("zorvishek-staff"); // in place of what was refused
            screen.Key(Keys.Enter);
            screen.Until(() => !screen.Shows("EditorSignIn"));
            Assert.True(screen.CanClick("Заметки"));

            // Expects a refusal: the reason appears, Enter closes it, and a second later the
            // sign-in form must still be there for the next attempt.
            void TryToSignIn(string email, string password, string reason)
            {
                screen.Find<InputBox>("_email").Text = email;
                screen.Find<InputBox>("_password").Text = password;
                screen.Click("SignInButton");
                screen.Until(() => screen.Shows("_messageText"));
                Assert.Equal(reason, screen.Find<TextLabel>("_messageText").Text);
                screen.Key(Keys.Enter);
                screen.Step(seconds: 1);
                Assert.True(screen.Shows("EditorSignIn"));
            }

            void Fail(int status, string text)
            {
                // Replaces the previous fault, so one answer at a time is in force for the sign-in
                // request.
                Server.Faults.Clear();
                Server.Faults.Add(
                    new()
                    {
                        Key = (int)ApiMethodType.LOGIN_ADMIN,
                        Status = status,
                        Text = text,
                    }
                );
            }
        });

    [Fact]
    public void AListThatCantBeHadSaysSo() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                screen.Until(() => screen.CanClick("2-3 года"));
                // Added once the age groups can be clicked, because it names no request type and
                // would otherwise hit the loading that comes before the menus.
                Server.Faults.Add(new() { Status = 500 });
                Check("Уроки", "2-3 года", "Окружающий мир");
                Check("Программы", "Дополнительные программы");
                Check("Тесты", "Тесты", "2-3 года", "Сезонные");
                Check("Цены", "Элементы комнаты");
                Check("Имена", "Имена игроков");
                Check("Картинки", "Добавление контента", "Картинки");
                // Pictures and sounds share one menu, so one step back leads to the sounds and
                // another to the main menu.
                screen.Click("BackButton");
                Check("Звуки", "Звуки");
                screen.Click("BackButton");
                Check("Обучающие экраны", "Обучающие экраны");

                // Clicks the way in order and expects a message that begins with the list's name.
                // For the first call it clicks "2-3 года", then "Окружающий мир", and the text
                // must start with "Уроки не ".
                void Check(string list, params string[] way)
                {
                    Array.ForEach(way, screen.Click);
                    screen.Until(() => screen.Shows("_details"));
                    Assert.StartsWith($"{list} не ", screen.Find<TextLabel>("_message").Text, StringComparison.Ordinal);
                    screen.Key(Keys.Enter);
                }
            },
            "AdminPanel"
        );

    [Fact]
    public void WhatWasTypedSurvivesEveryFailure() =>
        Visit(screen =>
        {
            OpenNote(screen);
            // Leaving with unsaved text raises the question instead of changing the page.
            screen.Click(OtherPage);
            Assert.True(screen.Shows("ApplyButton"));
            screen.Key(Keys.Escape); // stay
            Assert.Equal("Привет", Text(screen));

            // Switches the page to refusing its saves; the second click below switches it back, so
            // that the last save can succeed.
            screen.Click("_refuses");
            screen.Click(OtherPage);
            screen.Click("ApplyButton"); // save and go
            screen.Step(seconds: 2.1);
            Assert.Equal("Сервер не отвечает.", screen.Find<TextLabel>("_details").Text);
            // Closes the error message; the page is still open with its text.
            screen.Click("ApplyButton");
            Assert.Equal("Привет", Text(screen));
            screen.Click("_refuses");

            // the server forgets the session
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_TAGS_GET_ALL,
                    Status = 401,
                    Text = "Unauthenticated",
                }
            );
            // The result is dropped: the call is made for its 401 answer, which brings up the
            // sign-in form over the page.
            _ = screen.Get<ContentDataRepository>().GetAllTags();
            screen.Until(() => screen.Shows("EditorSignIn"));
            Assert.Equal("Привет", Text(screen));
            // The password alone is typed, and the note below must outlast the new sign-in.
            screen.TypeOn("zorvishek-staff");
            screen.Click("SignInButton");
            screen.Until(() => !screen.Shows("EditorSignIn"));

            screen.Click(OtherPage);
            screen.Click("ApplyButton");
            screen.Step(seconds: 2.1);
            // The page was left after its save; opening it again shows whether the text was really
            // kept.
            Assert.False(screen.Shows("_text"));
            screen.Click("Заметки");
            screen.Click("Письмо");
            Assert.Equal("Привет", Text(screen));
        });

    [Fact]
    public void TheWindowClosesWhenThePagesAgree()
    {
        // Nothing was typed, so the closing is not held up and Quit is not called: Quits is still
        // 0 afterwards.
        Visit(screen => Assert.True(CloseWindow(screen)));

        Visit(screen =>
        {
            OpenNote(screen);
            Assert.False(CloseWindow(screen));
            screen.Click("CancelButton"); // without saving
            // Closing was refused at first, so the program ends itself through Quit once the
            // answer is given. The count runs on over the visits of this test.
            Assert.Equal(1, Quits);
        });

        Visit(screen =>
        {
            OpenNote(screen);
            screen.Click("SaveButton");
            CloseWindow(screen); // the save is still running
            screen.Click("CancelButton"); // waits for it
            // Still the 1 from the visit before: waiting for the save has not ended the program
            // yet.
            Assert.Equal(1, Quits);
            CloseWindow(screen);
            // Closing again while the save runs asks again, now with the offer not to wait.
            Assert.Equal("Не ждать", screen.Find<PressButton>("ApplyButton").Text);
            screen.Step(seconds: 2.1); // the question goes with its reason
            Assert.Equal(2, Quits);
        });
    }

    [Fact]
    public void WhatIsTypedWhileASaveRunsIsNotSavedYet() =>
        Visit(screen =>
        {
            OpenNote(screen);
            // The save starts with "Привет"; what is typed below comes after the text was handed
            // over.
            screen.Key(Keys.LeftControl, Keys.S);
            screen.Click("_text");
            // The click may put the cursor anywhere in the text, so End moves it behind the last
            // letter.
            screen.Key(Keys.End);
            screen.TypeOn(", мир");
            screen.Step(seconds: 2.1);
            Assert.Equal("Привет, мир", Text(screen));
            // The finished save covered the older text, so the page must still count as changed
            // and ask before leaving.
            screen.Click(OtherPage);
            screen.Click("ApplyButton"); // save and go

            // whoever goes on meanwhile need not wait
            screen.Click("Таблица");
            // This label tells the question about a running save from the one about unsaved text.
            Assert.Equal("Не ждать", screen.Find<PressButton>("ApplyButton").Text);
            screen.Click("ApplyButton");
            Assert.True(screen.Shows("_lessons"));
            screen.Step(seconds: 2.1); // it arrives all the same
            screen.Click("Заметки");
            screen.Click("Письмо");
            Assert.Equal("Привет, мир", Text(screen));
        });

    [Fact]
    public void EnterAnswersTheLatestQuestionAlone() =>
        Visit(screen =>
        {
            // The task completes when the question is answered, so it shows which popup took the
            // key.
            var question = screen.Get<SaveRequestPopup>().Open();
            screen.Get<SaveErrorPopup>().Show("Картинки не загружены:", "Нет сети.");
            screen.Step();
            screen.Key(Keys.Enter);
            // The first Enter closed the error that was opened last and did not reach the question
            // beneath it.
            Assert.False(question.IsCompleted);
            screen.Key(Keys.Enter);
            Assert.Equal(SaveRequestPopup.State.ApplySave, question.Result);
        });

    [Fact]
    public void TabWalksTheFieldsOfThePage() =>
        Visit(screen =>
        {
            OpenNote(screen);
            screen.Key(Keys.Tab);
            // The number field takes digits and one point: the second point, the minus and the
            // letter fall away, which leaves "12.53".
            screen.TypeOn("12.5.3-x");
            // Going back selects the whole text, so the next typing replaces it.
            screen.Key(Keys.LeftShift, Keys.Tab);
            screen.TypeOn("Пока!"); // what stood there was selected
            Assert.Equal("12.53", screen.Find<TextFieldView>("_price").TextInput.Text);
            Assert.Equal("Пока!", Text(screen));
        });

    [Fact]
    public void ALessonIsStoredAndEntered() =>
        Visit(screen =>
        {
            SignIn(screen);
            // The requests that load the tags must be over before the log is cleared, or they
            // would be counted among those of the lesson.
            screen.Until(() => screen.Get<TagsHandler>().Status == TagsHandler.State.Loaded);
            var lessons = screen.Get<ApiLessonRepository>();
            var lesson = new Lesson { Name = "Радуга", LessonType = LessonType.Math };
            Server.RequestLog.Clear();
            screen.Wait(lessons.Create(lesson, AgeGroup.age4_5, week: 5));

            var requests = Server.RequestLog.All;
            // The content is stored first, because the lesson's own entry refers to it by the ID
            // that this gives; see game_data_id below.
            Assert.Equal(
                [(int)ApiMethodType.GAME_DATA_STORE, (int)ApiMethodType.LESSONS_CREATE],
                requests.Select(request => request.Key)
            );
            // Age group, week and kind of lesson travel as tag names, in this order.
            Assert.Equal("ContentData,Lesson,Math,age4_5,Week5", requests[0].Fields["meta_tag_names"]);
            Assert.Equal($"{lesson.ID}", requests[1].Fields["game_data_id"]);
            var found = screen.Wait(lessons.GetLessons(AgeGroup.age4_5, LessonType.Math, isTest: false));
            Assert.Contains(found, known => known.ID == lesson.ID && known.WeekNum == 5);

            // entered nowhere, it is still a new one
            Server.Faults.Add(new() { Key = (int)ApiMethodType.GAMES_CREATE, Status = 422 });
            var game = new MiniGame { Name = "Игра" };
            var creating = screen.Get<ApiGameRepository>().Create(game);
            screen.Until(() => creating.IsCompleted);
            // The task wraps the failure in an AggregateException, so the real one is the inner
            // exception.
            Assert.IsType<RequestException>(creating.Exception?.InnerException);
            // A game that still counts as blank can be created again by another save.
            Assert.True(game.IsBlank);
        });

    /// <summary>
    /// Ends with "Привет" typed and not saved, which is the state that the questions about leaving
    /// depend on.
    /// </summary>
    private static void OpenNote(ScreenDriver screen)
    {
        SignIn(screen);
        screen.Click("Заметки");
        screen.Click("Письмо");
        screen.Type("_text", "Привет");
    }

    private static string? Text(ScreenDriver screen) => screen.Find<TextFieldView>("_text").TextInput.Text;
}
