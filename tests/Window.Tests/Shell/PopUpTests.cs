/*
 * Covers the shell's message box: its answers by button and key, its lifetime and its spoken
 * phrase. Each test takes the one PopUp of the run, shows a PopUpMessage and steps the clock
 * before it presses anything. Answers are callbacks on the message, and a callback may itself show
 * the next message. Closing takes some time, during which IsActive stays true although the answer
 * is already given.
 */
using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.Window.Tests;

public class PopUpTests
{
    [Fact]
    public void AnAnswerMayOpenTheNextMessage() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var popUp = screen.Run.Get<PopUp>();
                var answers = 0;
                popUp.Show(
                    new("Ошибка", "  ")
                    {
                        OnButton = () =>
                        {
                            answers++;
                            popUp.Show(new("Ещё раз", "Проверьте адрес."));
                        },
                    }
                );
                screen.Step(seconds: 0.3);
                Assert.Equal("Текст не загружен!", screen.Find<TextLabel>("_messageText").Text);

                // Kept as a point, so that the later clicks hit the same spot whichever message is
                // there or going away.
                var button = screen.PlaceOf("_greenButton");
                screen.Click(button);
                screen.Step(seconds: 1);
                Assert.Equal("Ещё раз", screen.Find<TextLabel>("_titleText").Text);
                Assert.True(popUp.IsActive);

                screen.Click(button);
                Assert.True(popUp.IsActive); // the room must not take the same tap for its own
                // The second message has no callback, so this extra click would show only if it
                // reached the first message's answer again and raised the count to 2.
                screen.Click(button); // once too often, while the message goes away
                screen.Step(seconds: 0.2);
                Assert.False(popUp.IsActive);
                Assert.False(screen.Shows("_messageText"));
                Assert.Equal(1, answers);
            }
        );

    [Fact]
    public void EnterAndEscapeAnswerTheLatestMessage() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var popUp = screen.Run.Get<PopUp>();
                var given = "";
                popUp.Show(
                    new("Удаление", "Удалить?")
                    {
                        OnButton = () =>
                        {
                            given += "да ";
                            // This message gives its main button no callback, so "нет" can only
                            // come from Escape choosing the additional button.
                            popUp.Show(
                                new("Точно?", "Удалить?") { Additional = new("Нет", OnClick: () => given += "нет") }
                            );
                        },
                    }
                );
                screen.Step(seconds: 0.3);
                screen.Key(Keys.Enter);
                screen.Step(seconds: 0.3);
                screen.Key(Keys.Escape);
                Assert.Equal("да нет", given);
            }
        );

    [Fact]
    public void TwoAnswersLeaveNoCross() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var given = "";
                screen
                    .Run.Get<PopUp>()
                    .Show(
                        new("Удаление", "Удалить аккаунт?")
                        {
                            Button = "Удалить",
                            Color = ButtonColor.orange,
                            OnButton = () => given = "Удалить",
                            Additional = new("Оставить", OnClick: () => given = "Оставить"),
                        }
                    );
                screen.Step(seconds: 0.3);
                // With two answers offered, the user has to pick one of them; a cross would close
                // the message without either callback.
                Assert.False(screen.Shows("_closeButton"));
                Assert.True(screen.Shows("_orangeButton"));

                screen.Click("_greenButtonAdditional");
                Assert.Equal("Оставить", given);
            }
        );

    /// <summary>A message to a child in a game that is left in the middle must not block the room afterwards.</summary>
    [Fact]
    public void LeavingTheProgramTakesTheMessageAway() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var popUp = screen.Run.Get<PopUp>();
                popUp.Show(new("Урок", "Урок закрыт."));
                screen.Step(seconds: 0.3);
                screen.Run.Pause();
                screen.Run.Resume();
                // Checked without a step in between: the message is gone at once, with no closing
                // time.
                Assert.False(popUp.IsActive);
                screen.Click("RabbitButton"); // reachable again
                Assert.True(popUp.IsActive);
            }
        );

    /// <summary>Else a child hears in its next game that its tickets are too few.</summary>
    [Fact]
    public void AMessageIsSpokenOnlyWhileItIsThere() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var (popUp, narrator) = (screen.Run.Get<PopUp>(), screen.Run.Get<IChannelDictor>());
                var tooFew = new PopUpMessage("Билетики", "Не хватает.") { Phrase = AudioDictors.Modal_Less_Tickets };
                narrator.Play(AudioDictors.Modal_2, breakCurrentDictor: false); // two seconds
                popUp.Show(tooFew);
                // The narrator's first phrase is over after two seconds, so what is heard at four
                // is the message's own.
                screen.Step(seconds: 4);
                Assert.True(narrator.IsPlaying); // it has waited for its turn
                screen.Click("_greenButton");
                screen.Step(seconds: 1);
                Assert.False(narrator.IsPlaying);

                narrator.Play(AudioDictors.Modal_2, breakCurrentDictor: false);
                popUp.Show(tooFew);
                screen.Step(seconds: 0.5);
                // Half a second in, the first phrase still runs and the message's own has not had
                // its turn. Closing the message must also drop a phrase that is only waiting.
                screen.Click("_greenButton");
                screen.Step(seconds: 0.5);
                narrator.Play(AudioDictors.Modal_2, breakCurrentDictor: false);
                // Even two runs of the two-second phrase, one after the other, would be over by
                // now; a phrase left waiting would still be heard.
                screen.Step(seconds: 4);
                Assert.False(narrator.IsPlaying);
            }
        );
}
