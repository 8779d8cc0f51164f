/*
 * Pins down how RecordCodec turns a content record into a graph and back. Other records are stored
 * as ids: ToGraph replaces them, FromGraph returns the record with a list of nested members, and
 * the caller then either fills these from a lookup or notes them as left out. Further tests cover
 * damaged or outdated members, shared objects, refused classes, the memory used for a large
 * picture and the text form of a colour. Most tests start from the bare graph made by Graph() and
 * add only the members they are about.
 */
using Xunit;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests;

public sealed class RecordCodecTests
{
    private static readonly RecordCodec _codec = new(new RecordClasses(typeof(SampleGame).Assembly));

    [Fact]
    public void OtherRecordsAreStoredByTheirIds()
    {
        // Id 0 and null both mean that there is no record, while a negative id counts. The list
        // drops its null, and graph.Records gathers the remaining ids in member order with
        // repeats: -4, then 5, 7, 5.
        var game = new SampleGame
        {
            ID = 12,
            Picture = new() { ID = 0 },
            SamePicture = new() { ID = -4 },
            Pictures = [new() { ID = 5 }, null, new() { ID = 7 }, new() { ID = 5 }],
        };

        var graph = _codec.ToGraph(game);

        Assert.Null(graph["Picture"]);
        Assert.Equal(-4, graph["SamePicture"]);
        Assert.Equal([5, 7, 5], (GraphList)graph["Pictures"]!);
        Assert.Equal([-4, 5, 7, 5], graph.Records);
    }

    [Fact]
    public void FetchedRecordsTakeTheirPlaces()
    {
        var graph = Graph();
        graph.AddRecord("Picture", 9);
        graph.AddRecords("Pictures", [5, 0, 7, 8]);

        var (record, nested) = _codec.FromGraph(graph, 30);
        var game = (SampleGame)record;
        Assert.Equal(30, game.ID);
        Assert.Equal([5, 0, 7, 8], game.Pictures!.Select(p => p!.ID)); // placeholders until they come

        var seven = new TextureData { ID = 7 };
        // Traced per id: 9 and 5 aren't found and become null, 0 keeps its placeholder, 7 gets the
        // fetched object itself, and 8 is found as a sound, which doesn't fit a list of pictures,
        // so it becomes null as well.
        foreach (var member in nested)
            member.Fill(id =>
                id switch
                {
                    7 => seven,
                    8 => new SoundData { ID = 8 },
                    _ => null,
                }
            );

        Assert.Null(game.Picture);
        Assert.Equal([null, 0, 7, null], game.Pictures!.Select(p => p?.ID));
        Assert.Same(seven, game.Pictures![2]);
    }

    [Fact]
    public void RecordsLeftOutAreNotedByTheirFirstMember()
    {
        var graph = Graph();
        graph.AddRecord("Picture", 9);
        graph.AddRecord("SamePicture", 9);

        var (record, nested) = _codec.FromGraph(graph, 1);
        // Both members refer to record 9, but SerializationMembers holds one name per id, and the
        // first, Picture, must not be overwritten by SamePicture.
        foreach (var member in nested)
            member.Note();

        Assert.Equal("Picture", record.SerializationMembers[9]);
        Assert.Null(((SampleGame)record).SamePicture);
    }

    [Fact]
    public void AMemberThatIsAbsentOrOfAnotherTypeIsEmptyAndCostsNothingElse()
    {
        var graph = Graph();
        // Each value here has a type that its member can't take, and LongGone has no member at
        // all. Name is set last to show that a good member still gets through after the bad ones.
        graph["ShowReady"] = "да";
        graph["Tools"] = GraphList.Of("Brush");
        graph["Places"] = new GraphList("Tests.SampleGame") { Graph() };
        graph["Tool"] = new GraphEnum("Tests.Tool", "Brush");
        graph["Pictures"] = new GraphList(GraphType.Of<int>()) { 5, null };
        graph["LongGone"] = 5;
        graph["Name"] = "Пары";

        var game = (SampleGame)_codec.FromGraph(graph, 1).Record;

        Assert.Equal("Пары", game.Name);
        // Absent members end up at the default of their type and not at their initial value:
        // ShowReady starts as true, Number as 3 and Limit as 4, yet false, 0 and null are
        // expected. Title is the exception, because its setter throws on null, so the initial text
        // stays.
        Assert.False(game.ShowReady);
        Assert.Null(game.Tools);
        Assert.Equal(Tool.Pencil, game.Tool);
        Assert.Null(game.Places);
        Assert.Equal(0, game.Number);
        Assert.Null(game.Limit);
        Assert.Null(game.Text);
        Assert.Equal("Игра", game.Title);
        Assert.Empty(game.Pictures!);
    }

    [Fact]
    public void OneObjectInTwoPlacesStaysOne()
    {
        var place = new Place(1, 2);
        var game = new SampleGame
        {
            Places = [place, place],
            Size = place,
            SameSize = place,
        };

        // The graph goes through bytes here, so identity has to survive in the stored form and not
        // just in memory.
        var read = (SampleGame)_codec.Read(GraphWriter.ToBytes(_codec.ToGraph(game)), 1).Record;

        Assert.Equal(1, read.Size!.X);
        Assert.All([read.SameSize, .. read.Places!], same => Assert.Same(read.Size, same));
    }

    public static TheoryData<GraphObject> Strangers =>
        [
            new GraphObject("Tests.Unknown") { { "ID", 1 } },
            new GraphObject("Tests.SamplePlace") { { "_x", 1f } }, // known, yet no content record
            new GraphObject("Tests.SampleGame") { { "Gone", new GraphObject("System.Diagnostics.Process") } },
            new GraphObject(GraphType.Tuple(GraphType.Of<int>(), GraphType.Of<int>())) { { "Item1", 1 } },
        ];

    [Theory]
    [MemberData(nameof(Strangers))]
    public void ForeignClassesRefuseTheRecord(GraphObject graph) =>
        Assert.Throws<GraphFormatException>(() => _codec.Read(GraphWriter.ToBytes(graph), 1));

    [Fact]
    public void ALargePictureIsHardlyCopied()
    {
        const int size = 1 << 20;
        var picture = new TextureData { ID = 1, data = new byte[size] };
        var text = GraphWriter.ToBase64(_codec.ToGraph(picture));

        // The result itself takes about one size, which is subtracted, so the limit leaves 1.2
        // sizes for the rest: room for one more copy of the picture, but not for two. In the
        // reading case the decoded Base64 bytes are counted as well, as the decoding runs inside
        // the measured work.
        Assert.InRange(Allocated(() => GraphWriter.ToBytes(_codec.ToGraph(picture))) - size, 0, size * 1.2);
        Assert.InRange(Allocated(() => _codec.Read(Convert.FromBase64String(text), 1)) - size, 0, size * 1.2);

        static long Allocated(Func<object> work)
        {
            // The counter covers the current thread only, so the work must run synchronously on it
            // to be measured.
            var before = GC.GetAllocatedBytesForCurrentThread();
            GC.KeepAlive(work());
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void AColourIsKeptAsText()
    {
        var color = new ColorData(new(1, 0.5f, 0, 1));

        // Two digits per channel with alpha last. 0.5 * 255 is 127.5, stored as 80 in hexadecimal,
        // or 128, so the colour reads back as 128 / 255 and not as exactly 0.5. Text that isn't a
        // colour gives the default one.
        Assert.Equal("#FF8000FF", color.ColorHex);
        Assert.Equal(new(1, 128 / 255f, 0, 1), color.Color);
        Assert.Equal(default, new ColorData { ColorHex = "красный" }.Color);
    }

    private static GraphObject Graph() => new("Tests.SampleGame");
}
