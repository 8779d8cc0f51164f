using Xunit;
using Zorvishek.School.Programme;

namespace Zorvishek.Window.Tests;

public sealed class StandInGameTests
{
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
                    play.Tap(play.Stage.Root.Find<Engine.Node>(answer));
                    play.LetNarratorEnd();
                }
                Assert.Equal([won], play.Ended);
            }
        );
}
