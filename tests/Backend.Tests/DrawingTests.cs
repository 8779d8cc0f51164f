using System.Globalization;
using SkiaSharp;
using Xunit;
using Zorvishek.Backend.Sample;
using Zorvishek.Backend.Sample.Drawings;
using Zorvishek.Backend.Storage;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Tests;

public sealed class DrawingTests
{
    private static readonly string s_sample = new BackendOptions { DataFolder = "" }.SampleFolder;
    private static readonly Art s_art = new(s_sample);

    [Theory]
    [InlineData("letters/МАМА/wide")]
    [InlineData("figures/house/roof")]
    [InlineData("figures/house")]
    [InlineData("короб яблоко")]
    [InlineData("scenes/birthday")]
    [InlineData("большой мяч")]
    [InlineData("тень слон")]
    [InlineData("красный круг")]
    [InlineData("синий шар кошка")]
    [InlineData("точки*5")]
    [InlineData("слог МА")]
    [InlineData("радость")]
    public void EveryKindOfPictureIsDrawn(string name)
    {
        CultureInfo.CurrentCulture = new CultureInfo("ru-RU"); // writes 0,5
        using var picture = SKBitmap.Decode(s_art.Draw(name));
        Assert.True(picture.Pixels.Distinct().Take(2).Count() == 2, "It is all of one colour.");
    }

    [Fact]
    public void EverySongHasAPictureOfItsOwn() =>
        Assert.All(
            Directory.GetFiles(Path.Combine(s_sample, "songs"), "*.txt").Select(Path.GetFileNameWithoutExtension),
            song => Assert.NotEmpty(s_art.Draw($"scenes/song-{song}"))
        );

    [Fact]
    public void TheTableOfFiguresFitsTheirDrawings()
    {
        var folder = Path.Combine(new BackendOptions { DataFolder = "" }.SampleFolder, "drawings", "figures");
        var figures = Directory.GetFiles(folder, "*.svg").Select(Path.GetFileNameWithoutExtension).Order();

        Assert.Equal(
            figures.SelectMany(figure => s_art.PlacesIn(figure!)),
            File.ReadLines(Path.Combine(folder, "places.csv")).Skip(1)
        );
    }

    private static readonly string[][] s_shades =
    [
        ["#6FCDFF", "#2878E0"],
        ["#8CD76A", "#2EA04F"],
        ["#A98DFF", "#B9B1CE"],
    ];

    [Fact]
    public void EveryPictureToColourHasOnlyColoursOfItsPalette() =>
        Parallel.ForEach(
            new Tasks(s_sample).Table("tasks/colouring"),
            cells =>
            {
                using var correct = SKBitmap.Decode(s_art.Draw($"colouring/{cells[2]}/correct"));
                using var outline = SKBitmap.Decode(s_art.Draw($"colouring/{cells[2]}/outline"));
                var palette = cells[4]
                    .Split(' ')
                    .Append("#35265E")
                    .Select(SKColor.Parse)
                    .OrderBy(colour => (uint)colour)
                    .ToList();
                var painted = correct.Pixels.Where(pixel => pixel.Alpha > 0).Distinct().OrderBy(colour => (uint)colour);
                Assert.Equal((cells[2], string.Join(' ', palette)), (cells[2], string.Join(' ', painted)));
                // nor can a child tell which of two blues is meant
                Assert.All(s_shades, shades => Assert.InRange(shades.Count(cells[4].Contains), 0, 1));
                // it can't paint on lines, so none may lie in a field
                Assert.DoesNotContain(
                    outline.Pixels.Zip(correct.Pixels),
                    pair => pair.First.Alpha > 0 && pair.Second != SKColor.Parse("#35265E")
                );
                var fields = correct.Pixels.Count(pixel => pixel.Alpha > 0 && pixel != SKColor.Parse("#35265E"));
                Assert.Equal(
                    (cells[2], cells[5]),
                    (cells[2], FormattableString.Invariant($"{100f * fields / correct.Pixels.Length:0}"))
                );
            }
        );

    [Fact]
    public async Task APictureIsDrawnWhenAClientAsksForIt()
    {
        await using var school = await TestSchool.Open();
        using var database = new Database(Path.Combine(school.Folder, "school.db"));
        var id = Put();
        var parent = await school.Parent();
        var record = await Fetch("");
        var picture = GraphReader.Read(Convert.FromBase64String(record!));
        Assert.Equal((id, "Буква А"), (picture["ID"], picture["Name"]));
        Assert.Equal(s_art.Draw("буква А"), picture["data"]);

        Assert.Equal(id, Put()); // the sample has changed, yet not this letter
        Assert.Null(await Fetch(Storage.RecordHash.Of(System.Text.Encoding.ASCII.GetBytes(record!))));

        int Put() => database.Write(c => new SampleRecords(c).PutDrawing("буква А", "Буква А", [], ["TextureData"]));

        async Task<string?> Fetch(string hash) =>
            (await parent.Send(210, $$"""{"game_data_ids":[{{id}}],"hashes":["{{hash}}"]}"""))
                .At("data.0.binary")
                ?.GetString();
    }
}
