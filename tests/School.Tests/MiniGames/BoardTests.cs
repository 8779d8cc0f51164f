using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>The board of the games in which pictures are dragged: how it is stored, and who wins.</summary>
public sealed class BoardTests
{
    private static readonly RecordCodec s_codec = new(new RecordClasses(typeof(MiniGame).Assembly));

    [Fact]
    public void ABoardComesBackFromItsRecordAsItWas()
    {
        var random = new Random(7);
        for (var round = 0; round < 200; round++)
        {
            var game = new MovingObjects(5) { Boxes = [.. Enumerable.Range(0, random.Next(1, 6)).Select(_ => Box())] };
            var boxes = game.Boxes.Select(Describe).ToList();
            boxes[0] = Describe(new() { Items = game.Boxes[0].Items }); // of the start area only the pictures are kept
            for (var time = 0; time < 2; time++)
            {
                game.BoxesToStore();
                game = Read(game);
                game.BoxesFromStore();
                game.BoxesFromStore(); // two taps on the tile
                Assert.Equal(boxes, game.Boxes.Select(Describe));
            }
        }

        BoxData Box() =>
            new()
            {
                BackImage = Picture(),
                FrontImage = Picture(),
                Place = new(random.Next(900), random.Next(500)),
                Items =
                [
                    .. Enumerable.Range(0, random.Next(4)).Select(_ => new TextureData { ID = random.Next(1, 99) }),
                ],
            };

        TextureData Picture() => new() { ID = random.Next(3) * random.Next(1, 99) };
    }

    [Fact]
    public void TheBoardIsStoredFromItsLastBoxToTheStartArea()
    {
        var game = new MovingObjects(5) { Boxes = [Of(9), Of(1, 2), Of(3)] };

        game.BoxesToStore();

        Assert.Equal([3, 1, 2, 9], game.BoxesItems.Select(picture => picture!.ID));
        Assert.Equal(
            ["0: 0", "1: 1 2", "2: 3"],
            game.BoxesItemsRef.Select(b => $"{b.Key}: {string.Join(' ', b.Value)}")
        );
        Assert.Equal([2, 1, 0], game.BoxFrontSkip!);
        Assert.Equal([2], game.BoxBackSkip!);
    }

    [Fact]
    public void AnOlderRecordBeginsWithItsStartArea()
    {
        var game = new MovingObjects(5)
        {
            BoxesItems = [new() { ID = 1 }, new() { ID = 2 }, null],
            BoxesItemsRef = new()
            {
                [0] = [0],
                [1] = [1],
                [2] = [2],
            },
            BoxPlaces = [new(10, 0), new(20, 0)],
        };

        game.BoxesFromStore();

        Assert.Equal([1, 2, 0], game.Boxes.Select(box => box.Items[0].ID));
        Assert.Equal([0, 10, 20], game.Boxes.Select(box => box.Place.X));
    }

    // pictures 0 and 1 belong in box 1, picture 2 in box 2, picture 3 nowhere; "0>1" drops picture 0 on box 1
    [Theory]
    [InlineData(true, false, "0>1 1>1 2>2", "win 0", "")]
    [InlineData(true, false, "0>1 1>1 2>1", "", "")] // lost, and two attempts are left
    [InlineData(true, false, "0>1 1>1 3>2", "", "")] // as many as belong there, yet one is a stranger
    [InlineData(false, false, "0>2 0>1 1>1 2>1 2>2", "win 0", "0 2")]
    [InlineData(false, false, "3>0 3> 0>1", "", "3 3")]
    [InlineData(true, true, "0>1 1>1 2>2", "", "")] // the button judges
    [InlineData(true, true, "0>1 1>1 2>2 check", "win 0", "")]
    [InlineData(true, false, "0>3", "", "0")] // a box without a back is not in play
    public void PicturesAreSorted(bool staysWrong, bool byButton, string drops, string stored, string cameBack)
    {
        var game = new MovingObjects(11)
        {
            AllowWrongPlace = staysWrong,
            showReady = byButton,
            Boxes = [Of(4), Of(1, 2), Of(3), new()],
        };

        Assert.Equal((stored, cameBack), Play(game, drops, [1, 1, 2, 0]));
    }

    // a carrot for each hare, 0 and 1, and one too many: nobody can tell which belongs to whom
    [Theory]
    [InlineData(true, "2>1 0>2", "win 0", "")]
    [InlineData(true, "1>1 0>1", "", "")] // both to the same hare
    [InlineData(false, "1>1 0>1 0>2", "win 0", "0")]
    public void EqualPicturesMayChangePlaces(bool staysWrong, string drops, string stored, string cameBack)
    {
        var game = new MovingObjects(11)
        {
            AllowWrongPlace = staysWrong,
            showReady = false,
            Boxes = [Of(7), Of(7), Of(7)],
        };

        Assert.Equal((stored, cameBack), Play(game, drops, [1, 2, 0]));
    }

    // the word МАМА: pictures 0 and 2 are one record, and so are 1 and 3
    [Theory]
    [InlineData(false, "0>3 1>4 2>1 3>2", "win 0", "")]
    [InlineData(false, "0>1 1>2 2>4 3>3", "", "")]
    [InlineData(false, "0>1 2>1 1>2 2>3 3>4", "win 0", "2")] // a taken place takes no second one
    [InlineData(true, "0>1 check 1>2 2>3 check 3>4 check", "win 0", "")] // too early decides nothing
    public void AWordIsPutTogether(bool byButton, string drops, string stored, string cameBack)
    {
        var game = new CollectWord(11) { showReady = byButton, Boxes = [new(), Of(1), Of(2), Of(1), Of(2)] };

        Assert.Equal((stored, cameBack), Play(game, drops, [1, 2, 3, 4]));
    }

    [Fact]
    public void ACopyKeepsItsBoardWhenTheOriginalChanges()
    {
        var game = new MovingObjects(5) { Boxes = [Of(9), Of(1)] };
        game.InBoxPlaces!.Add(1, [new(1, 2)]);
        game.BoxesToStore();

        var copy = (MovingObjects)game.Clone();
        game.Boxes[1].Place.X = 50;
        game.Boxes[1].Items.Clear();
        game.InBoxPlaces[1][0].X = 7;
        game.BoxSize!.X = 1;

        Assert.Equal(
            (0, 1, 1, 100),
            (copy.Boxes[1].Place.X, copy.Boxes[1].Items.Count, copy.InBoxPlaces![1][0].X, copy.BoxSize!.X)
        );
    }

    /// <returns>The stored results, and the pictures that came back.</returns>
    private static (string Stored, string CameBack) Play(MiniGameMovingBase game, string drops, int[] boxOf)
    {
        game.BoxesToStore();
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        play.Open(0).Reset();
        List<int> back = [];
        Item[] items =
        [
            .. boxOf.Select(
                (box, i) => new Item(game.Boxes[box].Items[0].ID, () => back.Add(i)) { ItemID = i, BoxId = box }
            ),
        ];
        foreach (var drop in drops.Split(' '))
        {
            if (drop == "check")
                game.CheckGameOver();
            else
                game.CheckItemInBox(drop.Length < 3 ? null : new Box(drop[2] - '0'), items[drop[0] - '0'], items);
        }
        return (string.Join(", ", play.Progress.Stored), string.Join(' ', back));
    }

    private static BoxData Of(params int[] pictures) =>
        new()
        {
            BackImage = pictures[0] == 9 ? new() : SeenPicture.Of(50),
            Items = [.. pictures.Select(SeenPicture.Of)],
        };

    private static MovingObjects Read(MovingObjects game)
    {
        var read = s_codec.Read(GraphWriter.ToBytes(s_codec.ToGraph(game)), 5);
        var copy = (MovingObjects)read.Record;
        // what the cache does with the lists of pictures
        (copy.BoxesBack, copy.BoxesFront, copy.BoxesItems) = (game.BoxesBack, game.BoxesFront, game.BoxesItems);
        return copy;
    }

    private static string Describe(BoxData box) =>
        $"{Math.Max(0, box.BackImage.ID)} {Math.Max(0, box.FrontImage.ID)} {box.Place.X},{box.Place.Y}: "
        + string.Join(' ', box.Items.Select(picture => picture.ID));

    private sealed record Box(int BoxId) : IBox
    {
        public Vector2 TakePlace(int itemId) => default;
    }

    private sealed record Item(int TextureId, Action CameBack) : IItem
    {
        public required int ItemID { get; set; }
        public required int BoxId { get; set; }
        public IBox? inBoxObj { get; set; }

        public void ToStartPlace() => CameBack();

        public void ToBoxPlace(Vector2 target, IBox box) { }

        public void ShowWrong() { }
    }
}
