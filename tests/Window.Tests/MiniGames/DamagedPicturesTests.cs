using Xunit;
using Zorvishek.Engine.Stage;
using Zorvishek.Records;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.Window.Tests;

/// <summary>Pictures that have arrived, yet can't be decoded: no child can see them, so none may need them.</summary>
public sealed class DamagedPicturesTests
{
    /// <param name="pictures">That such a game needs at least.</param>
    public static TheoryData<string> Kinds(int pictures) =>
        [
            .. GamesInstaller
                .Kinds.Where(kind => PicturesOf(kind.Sample()).Count() >= pictures)
                .Select(kind => kind.SceneName),
        ];

    [Theory]
    [MemberData(nameof(Kinds), 2)]
    public void TheRestIsWonWithoutOneOfThem(string scene)
    {
        var game = GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample();
        Damage(PicturesOf(game).First());
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                Assert.All(play.Stage.Root.All<Card>(), card => Assert.NotNull(card.Picture));
                Assert.All(
                    play.Stage.Root.All<FramedTile>(),
                    tile => Assert.Contains(tile.All<PictureNode>(), picture => picture.Sprite is not null)
                );
                foreach (var _ in ChangingWindowTests.Play(screen, play)) { }
                if (game.showReady)
                    screen.Click("CheckResultButton");
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
                Assert.Empty(play.Around.Messages.Shown);
            }
        );
    }

    [Theory]
    [MemberData(nameof(Kinds), 1)]
    public void WithoutAllOfThemTheGameIsGivenAsWon(string scene) =>
        WinWithoutPictures(scene, (_, messages) => messages.Button!());

    [Fact]
    public void WhoClosesTheMessageHasWonToo() => WinWithoutPictures("Coloring", (_, messages) => messages.Close!());

    /// <summary>Messages go with a window that is minimised.</summary>
    [Fact]
    public void WhoLosesTheMessageGetsItAgainUntilTheGameIsWon() =>
        WinWithoutPictures(
            "Memory",
            (screen, messages) =>
            {
                Return(screen);
                Assert.Equal(2, messages.Shown.Count);
                messages.Button!();
                Return(screen);
                Assert.Equal(2, messages.Shown.Count);
            }
        );

    private static void Return(ScreenDriver screen)
    {
        screen.Run.Pause();
        screen.Step();
        screen.Run.Resume();
    }

    private static void WinWithoutPictures(string scene, Action<ScreenDriver, PlayedLesson.Messages> answer)
    {
        var game = GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample();
        foreach (var picture in PicturesOf(game))
            Damage(picture);
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                Assert.Single(play.Around.Messages.Shown);
                answer(screen, play.Around.Messages);
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
            }
        );
    }

    /// <summary>Those without which a game could not be won.</summary>
    private static IEnumerable<TextureData> PicturesOf(MiniGame game) => Needed(game).OfType<TextureData>();

    private static IEnumerable<TextureData?> Needed(MiniGame game) =>
        game switch
        {
            Memory pairs => pairs.Pictures,
            ChooseRightItems choice => choice.ItemsData.Where(item => choice.CorrectIDs.Contains(item!.ID)),
            DrawLine lines => lines.TopItemsData.Select(item => item.TextureData),
            Balloons balloons => balloons.rightBalloons.Select(balloon => balloon.texture),
            BuildConstruct figure => figure.Elements,
            CollectPuzzle jigsaw => [jigsaw.Image],
            MiniGameMovingBase board => board.Boxes.Skip(1).SelectMany(box => box.Items),
            Coloring coloring => [coloring.CorrectImage],
            _ => [],
        };

    private static void Damage(TextureData picture)
    {
        picture.TryDestroyTexture();
        picture.data = [1, 2, 3];
    }
}
