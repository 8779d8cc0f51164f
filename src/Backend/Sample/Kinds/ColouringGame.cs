using System.Globalization;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// "раскрась: яблоко" gives the colours of the sample beside the sheet, as colouring.csv tells; "разукрась: бабочка" all
/// colours and a rainbow, and each is right.
/// </summary>
public sealed class ColouringGame : IGameKind
{
    private const string AllColours =
        "#F25C69 #FF9A3C #FFCF3A #8CD76A #2EA04F #6FCDFF #2878E0 #A98DFF #FFB0C0 #A66B3F #FFE0BD";

    /// <summary>How much may be painted by mistake, next to the fields.</summary>
    private const float ForgivenShare = 0.05f;

    public int Type => 8;
    public IReadOnlyList<string> Words => ["раскрась", "разукрась"];

    public SampleGame Make(GameLine line)
    {
        var row =
            line.Tasks.Table("tasks/colouring").Find(cells => cells[3] == line.Text)
            ?? throw new InvalidDataException($"colouring.csv has no «{line.Text}».");
        var (picture, isFree) = ($"colouring/{row[2]}", line.Word == "разукрась");
        var fields = int.Parse(row[5], CultureInfo.InvariantCulture) / 100f;
        var end = row[1].IndexOf('!', StringComparison.Ordinal);
        return new SampleGame(
            "MiniGames.Coloring.Coloring",
            "Раскраска",
            row[1].Insert(end, isFree ? ", как хочешь" : ", как на картинке"),
            [new("рисунок", [GameLine.Drawn($"{picture}/sample", row[3])])],
            game =>
            {
                game.AddDrawing(
                    new DrawingSetup(
                        // the youngest need no choice of pens
                        Tools: line.Age < 3
                            ? [DrawingSetup.Brush, DrawingSetup.Fill, DrawingSetup.Eraser]
                            : [.. Enumerable.Range(0, 5)],
                        Colours: (isFree ? AllColours : row[4]).Split(' '),
                        MaskColour: "#35265E",
                        FieldShare: isFree ? 0.3f : 0.6f,
                        // else a picture that leaves little free would forgive nothing
                        BackgroundShare: ForgivenShare * fields / (1 - fields)
                    )
                    {
                        IsFree = isFree,
                    }
                );
                game.AddRecord("MaskImage", line.RecordOfDrawing($"{picture}/outline"));
                game.AddRecord("CorrectImage", line.RecordOfDrawing($"{picture}/correct"));
                game.AddRecord("ColoredMaskImage", isFree ? null : line.RecordOfDrawing($"{picture}/sample"));
            }
        )
        {
            Tile = GameLine.Drawn($"{picture}/tile", row[3]),
            Steps = row[4].Split(' ').Length,
        };
    }
}
