using Xunit;
using Zorvishek.School.MiniGames;

namespace Zorvishek.Window.Tests;

public sealed class ChooseRightItemsTests
{
    [Theory]
    [InlineData(1280, 800, true)]
    [InlineData(1100, 500, false)]
    public void AllRightPicturesWin(int width, int height, bool twoRows)
    {
        var game = ChooseRightItemsDebugConfig.GetMiniGame();
        game.Use_Two_Rows = twoRows;
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                screen.Resize(new(width, height));
                foreach (var id in ((ChooseRightItems)play.Game).CorrectIDs)
                    play.Tap(Item(play, id));
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
                Assert.Equal(["win 0", "lesson"], play.Around.Progress.Stored);
            }
        );
    }

    [Fact]
    public void TheThirdWrongPictureLoses() =>
        PlayedGame.Run(
            ChooseRightItemsDebugConfig.GetMiniGame(),
            (_, play) =>
            {
                var game = (ChooseRightItems)play.Game;
                var wrong = game.ItemsData.First(picture => !game.CorrectIDs.Contains(picture!.ID))!.ID;
                for (var attempt = 1; attempt <= 3; attempt++)
                {
                    Assert.Empty(play.Ended);
                    play.Tap(Item(play, wrong));
                    play.Tap(Item(play, game.CorrectIDs[0])); // the attempt is over
                    play.LetNarratorEnd();
                }

                Assert.Equal([false], play.Ended);
                Assert.Equal(["loss 0", "lesson"], play.Around.Progress.Stored);
            }
        );

    [Fact]
    public void WhoTapsOnWhileNewPicturesComeChoosesNone() =>
        PlayedGame.Run(
            ChooseRightItemsDebugConfig.GetMiniGame(),
            (screen, play) =>
            {
                var game = (ChooseRightItems)play.Game;
                game.CorrectIDs = [game.CorrectIDs[0]]; // nearly all are wrong
                game.Reset();
                var wrong = Item(play, game.ItemsData.First(picture => !game.CorrectIDs.Contains(picture!.ID))!.ID);
                var place = play.Stage.ToScreen(wrong.WorldPlace).ToPoint();
                screen.Click(place);
                play.Around.Narrator.End();
                for (var i = 0; i < 4; i++)
                {
                    screen.Step(seconds: 0.2f);
                    screen.Click(place);
                }
                Assert.Equal(1, game.AttemptsCount);

                screen.Step(seconds: 0.6f);
                play.Tap(Item(play, game.CorrectIDs[0]));
                play.LetNarratorEnd();
                Assert.Equal([true], play.Ended);
            }
        );

    internal static ChooseRightItem Item(PlayedGame play, int id) =>
        play.Stage.Root.All<ChooseRightItem>().Single(item => item.ID == id);
}
