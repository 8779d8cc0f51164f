using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;
using Zorvishek.School.MiniGames;

namespace Zorvishek.Window.Tests;

public sealed class MemoryTests
{
    [Theory]
    [InlineData(1280, 800)]
    [InlineData(1100, 500)]
    public void AllPairsAreFound(int width, int height) =>
        PlayedGame.Run(
            MemoryConfig.GetMiniGame(),
            (screen, play) =>
            {
                screen.Resize(new(width, height)); // the dealt cards must stay in sight
                screen.Step();
                screen.Step();
                var field = screen.Get<GameFrame>().Field;
                Assert.All(Cards(play), card => Assert.True(Covers(field, card)));
                foreach (var pair in Cards(play).GroupBy(card => card.Picture))
                    Open(screen, play, [.. pair]);
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
                Assert.Equal(["win 0", "lesson"], play.Around.Progress.Stored);
            }
        );

    [Fact]
    public void APictureThatWasChosenTwiceMakesPairsAsItComes()
    {
        var game = MemoryConfig.GetMiniGame();
        game.Pictures[0].ID = 7;
        game.Pictures[1] = game.Pictures[0];
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                var equal = Cards(play).GroupBy(card => card.Picture).Single(cards => cards.Count() == 4);
                foreach (var pair in equal.Chunk(2))
                    Open(screen, play, pair);
                screen.Step(seconds: 4);
                Assert.All(equal, card => Assert.True(card.IsOpen));
            }
        );
    }

    [Fact]
    public void TheCheckButtonLosesWhileCardsAreLeft() =>
        PlayedGame.Run(
            ByButton(),
            (screen, play) =>
            {
                for (var attempt = 1; attempt <= 3; attempt++)
                {
                    Open(screen, play, Cards(play)[0]);
                    screen.Click("CheckResultButton");
                    Assert.False(screen.Find<PressButton>("BackButton").Enabled);
                    play.LetNarratorEnd();
                }

                Assert.Equal([false], play.Ended);
                Assert.Equal(["loss 0", "lesson"], play.Around.Progress.Stored);
            }
        );

    [Fact]
    public void DifferentCardsAreLookedAtAndTurnBack() =>
        PlayedGame.Run(
            MemoryConfig.GetMiniGame(),
            (screen, play) =>
            {
                var cards = Cards(play);
                var other = cards.First(card => card.Picture != cards[0].Picture);
                Open(screen, play, cards[0], other);
                var third = cards.First(card => card != cards[0] && card != other);
                Open(screen, play, third); // too early
                Assert.Equal((true, true, false), (cards[0].IsOpen, other.IsOpen, third.IsOpen));

                screen.Step(seconds: 3);
                Assert.DoesNotContain(cards, card => card.IsOpen);
                Open(screen, play, third);
                Assert.True(third.IsOpen);
            }
        );

    [Fact]
    public void WhoLeftWithACardOpenFindsANewDeal() =>
        PlayedGame.Run(
            MemoryConfig.GetMiniGame(),
            (screen, play) =>
            {
                Open(screen, play, Cards(play)[0]);
                screen.Click("BackButton");
                screen.Step();
                play.Open();

                var cards = Cards(play);
                Open(screen, play, cards[0]);
                screen.Step(seconds: 4);
                Assert.True(cards[0].IsOpen); // the first of a new pair, not the second of the old one
            }
        );

    private static bool Covers(Node field, Node card) =>
        MathF.Abs(card.WorldPlace.Y - field.WorldPlace.Y) + card.Size.Y / 2 <= field.Size.Y / 2
        && MathF.Abs(card.WorldPlace.X - field.WorldPlace.X) + card.Size.X / 2 <= field.Size.X / 2;

    private static Memory ByButton()
    {
        var game = MemoryConfig.GetMiniGame();
        game.showReady = true;
        game.Pictures[0] = null!; // could not be loaded
        return game;
    }

    private static List<Card> Cards(PlayedGame play) => [.. play.Stage.Root.All<Card>()];

    private static void Open(ScreenDriver screen, PlayedGame play, params Card[] cards)
    {
        foreach (var card in cards)
        {
            play.Tap(card);
            screen.Step(seconds: 0.4);
        }
    }
}
