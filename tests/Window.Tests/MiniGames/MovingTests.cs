using Autofac;
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;
using Zorvishek.School.MiniGames;

namespace Zorvishek.Window.Tests;

/// <summary>Games in which pictures are dragged to their places, played by the pointer.</summary>
public sealed class MovingTests
{
    [Theory]
    [InlineData("MovingObjects")]
    [InlineData("CollectWord")]
    [InlineData("RestoreRow")]
    [InlineData("RestoreCards")]
    public void EachIsWonByDragging(string scene) =>
        PlayedGame.Run(
            Sample(scene),
            (screen, play) =>
            {
                screen.Step(seconds: 7); // a row is looked at first
                foreach (var item in Items(play).Where(item => item.BoxId > 0))
                    Drop(screen, play, item, item.BoxId);
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
                Assert.Equal(["win 0", "lesson"], play.Around.Progress.Stored);
            }
        );

    [Fact]
    public void ARowThatIsWrongThreeTimesIsLostOnce() =>
        PlayedGame.Run(
            Sample("CollectWord"),
            (screen, play) =>
            {
                for (var attempt = 0; attempt < 3; attempt++)
                {
                    var items = Items(play);
                    Drop(screen, play, items[0], items[0].BoxId);
                    foreach (var item in items.Skip(1))
                        Drop(screen, play, item, item.BoxId % items.Count + (item == items[^1] ? 2 : 1));
                    screen.Step(seconds: 1);
                    Assert.Equal(items.Skip(1), items.Where(item => item.All<PlateNode>().Any())); // marked as wrong
                    play.LetNarratorEnd();
                }

                Assert.Equal([false], play.Ended);
                Assert.Equal(["loss 0", "lesson"], play.Around.Progress.Stored);
            }
        );

    [Fact]
    public void CheckedWithAnEmptyPlaceTheGameGoesOn()
    {
        var game = Sample("CollectWord");
        game.showReady = true;
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                var items = Items(play);
                foreach (var item in items.Skip(1))
                    Drop(screen, play, item, item.BoxId);
                screen.Click("CheckResultButton");
                screen.Step(seconds: 3);
                Assert.False(screen.Shows("_checkGlow"));
                Drop(screen, play, items[0], items[0].BoxId);
                screen.Step(seconds: 3);
                Assert.True(screen.Shows("_checkGlow")); // nothing else is left to do
                screen.Click("CheckResultButton");
                play.LetNarratorEnd();

                Assert.Equal([true], play.Ended);
            }
        );
    }

    [Fact]
    public void ARowIsShownUntilSomebodyHasSeenIt()
    {
        var game = Sample("RestoreRow"); // 5 seconds
        (game.showExample, game.ExampleImage) = (true, game.Boxes[1].Items[0]);
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                screen.Step(seconds: 10);
                screen.Click("CloseExampleButton");
                screen.Step(seconds: 1);
                screen.Run.Pause();
                screen.Step(seconds: 10);
                screen.Run.Resume();
                screen.Step(seconds: 3);
                Assert.All(Items(play), item => Assert.NotEqual((Vector2)item.Start, item.Place));
                screen.Step(seconds: 4);
                Assert.All(Items(play), item => Assert.Equal((Vector2)item.Start, item.Place));
            }
        );
    }

    [Theory]
    [InlineData(2, 2, 800)]
    [InlineData(3, 2, 680)]
    [InlineData(3, 3, 660)]
    [InlineData(4, 3, 800)]
    [InlineData(5, 4, 760)]
    public void PiecesOfAJigsawLieApart(int across, int down, int width)
    {
        var game = (CollectPuzzle)Sample("CollectPuzzle");
        (game.SizeInQuad, game.PictureSize) = (new(across, down), new(width, width * 0.75f));
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                var places = Items(play).ConvertAll(AreaOf);
                Assert.Equal(across * down, places.Count);
                Assert.DoesNotContain(
                    places.Append(new Area(-width / 2, -600, width, 1200)).Index(),
                    one => places.Index().Any(other => other.Index > one.Index && other.Item.Overlaps(one.Item))
                );
                var field = screen.Get<GameFrame>().Field;
                var (low, high) = (field.ToWorld(new(0, field.Area.Bottom)).Y, field.ToWorld(new(0, field.Area.Top)).Y);
                Assert.All(
                    places,
                    place => Assert.True(place.Bottom >= low && place.Top <= high && place.Left >= -960)
                );
            }
        );

        static Area AreaOf(Item piece)
        {
            var (from, to) = (
                piece.ToWorld(new(piece.Area.Left, piece.Area.Bottom)),
                piece.ToWorld(new(piece.Area.Right, piece.Area.Top))
            );
            return new(from.X, from.Y, to.X - from.X, to.Y - from.Y);
        }
    }

    [Theory]
    [InlineData("CollectPuzzle")]
    [InlineData("CollectWord")]
    public void APictureThatCoversItsPlaceLiesThereWhereverItIsHeld(string scene) =>
        PlayedGame.Run(
            Sample(scene),
            (screen, play) =>
            {
                var item = Items(play)[0];
                var (place, beside) = (PlaceOf(play, BoxOf(play, 1)), PlaceOf(play, BoxOf(play, 2)));
                var way = (beside - place).ToVector2();
                var corner = new Vector2(0.42f * way.X, 0.25f * way.X).ToPoint();

                screen.Drag(PlaceOf(play, item) + corner, place + corner + (0.2f * way).ToPoint());

                Assert.Equal(1, item.inBoxObj?.BoxId); // though the pointer was over the second
            }
        );

    [Fact]
    public void APictureThatFindsNoBoxComesBackWhateverHappensMeanwhile() =>
        PlayedGame.Run(
            Sample("MovingObjects"),
            (screen, play) =>
            {
                var item = Items(play)[0];
                var start = item.Place;
                screen.Press(PlaceOf(play, item));
                screen.Move(new(-400, 300)); // off the window's edge
                screen.Resize(new(1100, 600));
                screen.Move(new(540, 580));
                screen.Release();
                screen.Step(seconds: 2);
                Assert.Equal(start, item.Place);

                var wrong = item.BoxId == 1 ? 2 : 1;
                Drop(screen, play, item, wrong);
                screen.Step(seconds: 2);
                Assert.Equal((start, null), (item.Place, item.inBoxObj));
                Drop(screen, play, item, wrong);
                screen.Step(seconds: 0.5); // quick hands take it as soon as it seems to rest
                Drop(screen, play, item, item.BoxId);
                Assert.Equal(item.BoxId, item.inBoxObj?.BoxId);
            }
        );

    [Fact]
    public void WhoTriedOnlyWrongBoxesIsJudgedOnce()
    {
        var game = Sample("MovingObjects"); // there wrong pictures come back
        game.showReady = true;
        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                var item = Items(play)[0];
                Drop(screen, play, item, item.BoxId == 1 ? 2 : 1);
                screen.Click("CheckResultButton");
                Assert.Equal(1, game.AttemptsCount);
                screen.Click(PlaceOf(play, Items(play)[1])); // the narrator still comforts
                play.LetNarratorEnd();
                screen.Click("CheckResultButton");
                Assert.Equal(1, game.AttemptsCount);
            }
        );
    }

    [Fact]
    public void APictureIsLetGoWhenTheWindowIsMinimised() =>
        PlayedGame.Run(
            Sample("MovingObjects"),
            (screen, play) =>
            {
                var item = Items(play)[0];
                var start = item.Place;
                screen.Press(PlaceOf(play, item));
                screen.Move(PlaceOf(play, BoxOf(play, item.BoxId)));
                screen.Run.Pause();
                screen.Run.Resume();
                screen.Move(new(640, 300));
                screen.Step(seconds: 2);
                Assert.Equal((start, null), (item.Place, item.inBoxObj)); // nobody chose that box

                screen.Release();
                Drop(screen, play, item, item.BoxId);
                Assert.Equal(item.BoxId, item.inBoxObj?.BoxId);
            }
        );

    [Fact]
    public void StaffMoveBoxesAndPlacesInTheSmallPreview()
    {
        var editor = new GameFrameTests.Editor();
        PlayedGame.Run(
            Sample("MovingObjects"),
            (screen, play) =>
            {
                var game = (MovingObjects)play.Game;
                var bridge = editor.Games.Single();
                bridge.ResizeToAdmin(new(0.4f, 0, 1 / 3f, 1));
                screen.Step(seconds: 1);
                var item = Items(play).First(item => item.BoxId == 2);
                Drop(screen, play, item, 2);
                Assert.Equal(2, item.inBoxObj?.BoxId);

                bridge.SetEditMode(true);
                screen.Step();
                var refreshed = 0;
                game.OnRefreshBox += _ => refreshed++;
                Vector2 before = game.Boxes[1].Place;
                Move(screen, play, play.Stage.Root.Find<Box>("Box 1"), new(120, -60));
                AssertNear(before + new Vector2(120, -60), game.Boxes[1].Place);
                Assert.Equal(1, refreshed);

                bridge.CustomCommand(CustomCommands.EditTarget, 1, null);
                screen.Step();
                Assert.Equal(["Box 1"], play.Stage.Root.All<Box>().Where(box => box.Active).Select(box => box.Name));
                Vector2 inBox = game.InBoxPlaces![1][5];
                Move(
                    screen,
                    play,
                    play.Stage.Root.All<PictureNode>().Last(node => node.Name == "Place 5"),
                    new(40, 20)
                );
                bridge.CustomCommand(CustomCommands.SaveTarget, 1, _ => { });
                AssertNear(inBox + new Vector2(40, 20), game.InBoxPlaces[1][5]);

                var right = play.Stage.Root.All<SideController>().Single(side => side.Side == Side.right);
                Move(screen, play, right, new(110, 70)); // half as wide again
                bridge.CustomCommand(CustomCommands.SaveTarget, 1, _ => { });
                Assert.InRange(game.InBoxPlaces[1].Max(place => place.X), 250, 270);

                bridge.SetEditMode(false);
                screen.Step(seconds: 1);
                Assert.Equal(6, Items(play).Count);
            },
            services => services.RegisterInstance(editor).As<IAdminToGameSceneManager>(),
            isAdmin: true
        );

        static void AssertNear(Vector2 expected, Vector2 place) =>
            Assert.InRange(Vector2.Distance(expected, place), 0, 5); // a pixel of the preview
    }

    private static MiniGameMovingBase Sample(string scene) =>
        (MiniGameMovingBase)GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample();

    private static List<Item> Items(PlayedGame play) => [.. play.Stage.Root.All<Item>().OrderBy(item => item.ItemID)];

    private static Point PlaceOf(PlayedGame play, Node node) => play.Stage.ToScreen(node.WorldPlace).ToPoint();

    private static Box BoxOf(PlayedGame play, int box) => play.Stage.Root.Find<Box>($"Box {box}");

    private static void Drop(ScreenDriver screen, PlayedGame play, Item item, int box)
    {
        screen.Drag(PlaceOf(play, item), PlaceOf(play, BoxOf(play, box)));
        screen.Step(seconds: 0.1);
    }

    private static void Move(ScreenDriver screen, PlayedGame play, Node node, Vector2 way) =>
        screen.Drag(PlaceOf(play, node), play.Stage.ToScreen(node.WorldPlace + way).ToPoint());
}
