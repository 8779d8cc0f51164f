using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Programme;

namespace Zorvishek.Window.Tests;

public sealed class StandInGameTests
{
    [Fact]
    public void ACheckThatDecidesNothingLeavesTheButtonsFree() =>
        PlayedGame.Run(
            new MiniGame { showReady = true },
            (screen, play) =>
            {
                screen.Drag(
                    play.Stage.ToScreen(play.Stage.Root.Find<Node>("RightAnswer").WorldPlace).ToPoint(),
                    new(640, 600)
                );
                screen.Click("CheckResultButton"); // such a game can't judge
                Assert.True(screen.Find<PressButton>("CheckResultButton").Enabled);

                screen.Click("BackButton");
                Assert.False(play.Game.IsPlaying());
                ScreenTest.ExpectFault("MiniGame judges no answers");
            }
        );

    [Theory]
    [InlineData("RightAnswer", true)]
    [InlineData("WrongAnswer WrongAnswer WrongAnswer", false)]
    public void ItCanBeWonAndLost(string taps, bool won) =>
        PlayedGame.Run(
            new MiniGame(),
            (_, play) =>
            {
                foreach (var answer in taps.Split(' '))
                {
                    play.Tap(play.Stage.Root.Find<Node>(answer));
                    play.LetNarratorEnd();
                }
                Assert.Equal([won], play.Ended);
            }
        );
}
