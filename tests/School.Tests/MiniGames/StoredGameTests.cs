using System.Formats.Nrbf;
using Xunit;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>What a game is called in a stored record, and what of it, is known to every record on the server.</summary>
public sealed class StoredGameTests
{
    private const string OfEveryGame =
        "Description DescriptionColorData Title PreviewTexture BackgroundTexture SoundHint showExample ExampleImage "
        + "ExampleVideoLink CongratulationsPause TicketsToAchieve IsLocked GameCodeID CompletionStatus ID Name tags";

    private const string OfEveryBoard =
        "BoxesFront BoxesBack BoxesItemsRef BoxesItems BoxPlaces BoxFrontSkip BoxBackSkip ItemPlaces IsVerticalPlaced "
        + OfEveryGame;

    private const string OfColoring =
        "showReady IsNeedCheckWin IsNeedAutoCheckWin IsNeedAutoFill AnyColorDrawMode CanDrawOnBackgroung "
        + "HasRainbowColor AutofillTreshold MaxBackgroundTreshold BackgroundColor MaskColor Colors MaskImage "
        + "CorrectImage ColoredMaskImage";

    private static readonly string OfLetters =
        $"CantDrawPoints {OfEveryGame.Replace(" ExampleImage", "").Replace(" tags", "")} "
        + "MinFieldStatus MinCorrectFieldsFilling MinWideImagePointsFilling _gameType tags";

    private static readonly RecordCodec s_codec = new(new RecordClasses(typeof(MiniGame).Assembly));

    public static TheoryData<ContentData, string, string> Records =>
        new()
        {
            {
                new School.MiniGames.Memory(5),
                "MiniGames.Memory.Memory",
                $"showReady BackSideCard FrontSideCard Pictures GapSize OpenTime indent {OfEveryGame}"
            },
            {
                new ChooseRightItems(5),
                "MiniGames.ChooseRightItems.ChooseRightItems",
                "TargetImage targetName ItemsData ItemsNames CorrectIDs Use_Two_Rows "
                    + OfEveryGame.Replace("showExample", "showExample showReady")
            },
            {
                new MovingObjects(5),
                "MiniGames.MovingObjects.MovingObjects",
                $"AllowWrongPlace BoxSize ItemSize showReady {OfEveryBoard.Replace(" tags", " InBoxPlaces tags")}"
            },
            {
                new CollectWord(5),
                "MiniGames.MovingObjects.CollectWord",
                "ItemSize showReady AllowWrongPlace BoxSize ItemCount TargetPlaceTexture "
                    + OfEveryBoard.Replace(" tags", " indent distance tags")
            },
            {
                new RestoreCards(5),
                "MiniGames.MovingObjects.RestoreCards",
                "showReady ShowTime ItemSize AllowWrongPlace BoxSize ItemCount TargetPlaceTexture "
                    + OfEveryBoard.Replace(" tags", " indent distance tags")
            },
            {
                new Balloons(5),
                "MiniGames.Balloons.Balloons",
                OfEveryGame
                    .Replace("showExample", "showExample showReady")
                    .Replace(
                        " tags",
                        " rightBalloons balloons verticalSpeed horizontalSpeed horizontalShift textureBalloons tags"
                    )
            },
            {
                new DrawLine(5),
                "MiniGames.DrawLine.DrawLine",
                "TopItemsData BottomItemsData TextureDatas "
                    + OfEveryGame.Replace("showExample", "showExample showReady").Replace(" tags", " BlockGame tags")
            },
            {
                new Karaoke(5),
                "MiniGames.Karaoke.Karaoke",
                $"showReady KarNodes TextColor PlayedTextColor Images TextAreas FontSize Bold {OfEveryGame}"
            },
            {
                new BuildConstruct(5),
                "MiniGames.BuildConstruct.BuildConstruct",
                $"showReady {OfEveryGame}".Replace(
                    " tags",
                    " Background Elements TargetPlaces Order SnappingRange ElementScale SnapToBack tags"
                )
            },
            {
                new Coloring(5),
                "MiniGames.Coloring.Coloring",
                $"{OfColoring} ExampleImage CantDrawPoints ColoringDrawTools {OfEveryGame.Replace(" ExampleImage", "")}"
            },
            {
                new DrawLetter(5),
                "MiniGames.DrawLetter.DrawLetter",
                $"ColoringDrawTools AdditionalCorrectImages ExampleImage {OfColoring} {OfLetters}"
            },
            {
                new PaintLetter(5),
                "MiniGames.PaintLetter.PaintLetter",
                "BorderImage AdditionalWideImages AdditionalBorderImages ColoringDrawTools AdditionalCorrectImages "
                    + $"ExampleImage {OfColoring} {OfLetters}"
            },
            {
                new SamplesInWords(5),
                "MiniGames.SamplesInWords.SamplesInWords",
                $"ColoringDrawTools AdditionalCorrectImages ExampleImage {OfColoring} {OfLetters}"
            },
            {
                new Lesson(5),
                "Core.Lesson",
                "IsAdditional Description IsTest IsSeasonal IsPublic IsCompleted LessonType VideoPlayed CompletedGames "
                    + "IsLockedByProgress GamesPreviews MiniGames CurrentMiniGameID MiniGamesPreviews ID Name tags"
            },
        };

    [Theory]
    [MemberData(nameof(Records))]
    public void ARecordKeepsItsNamesAndTheirOrder(ContentData record, string name, string members)
    {
        var stored = GraphWriter.ToBytes(s_codec.ToGraph(record));

        var read = NrbfDecoder.DecodeClassRecord(new MemoryStream(stored));

        Assert.Equal(name, read.TypeName.FullName);
        Assert.Equal(members, string.Join(' ', read.MemberNames));
    }

    [Fact]
    public void AChoiceKeepsItsAnswersAndDropsWhatIsMissing()
    {
        var game = new ChooseRightItems(5)
        {
            ItemsData = [new() { ID = 3 }, new() { ID = 4 }],
            ItemsNames = [new() { Name = "лиса", ImageId = 4 }],
            CorrectIDs = [4, 0],
            Use_Two_Rows = true,
        };

        var read = (ChooseRightItems)s_codec.Read(GraphWriter.ToBytes(s_codec.ToGraph(game)), 5).Record;

        Assert.Equal([4], read.CorrectIDs);
        Assert.Equal([3, 4], read.ItemsData.Select(picture => picture!.ID));
        Assert.Equal(("лиса", 4, true), (read.ItemsNames![0].Name, read.ItemsNames[0].ImageId, read.Use_Two_Rows));
    }

    [Fact]
    public void APictureToColourKeepsItsPaletteToolsAndBlockedPoints()
    {
        var game = new Coloring(5)
        {
            Colors = [new() { ColorHex = "#F25C69FF" }],
            ColoringDrawTools = [DrawTools.Fill, DrawTools.Pencil],
            CantDrawPoints = new[,]
            {
                { false, true, false },
            },
        };

        var read = (Coloring)s_codec.Read(GraphWriter.ToBytes(s_codec.ToGraph(game)), 5).Record;

        Assert.Equal(["#F25C69FF"], read.Colors!.Select(color => color.ColorHex));
        Assert.Equal([DrawTools.Fill, DrawTools.Pencil], read.ColoringDrawTools);
        Assert.Equal(
            (1, 3, true),
            (read.CantDrawPoints!.GetLength(0), read.CantDrawPoints.GetLength(1), read.CantDrawPoints[0, 1])
        );
    }
}
