using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Sorts pictures into boxes: "разложи: Что едет, что летит, а что плывёт?" as sorting.csv tells, "разложи: кошка, мяч"
/// each to its like.
/// </summary>
public sealed class SortingGame : IGameKind
{
    // on a screen of 1920 x 1080, its middle at 0, 0
    private const float BoxY = 60;
    private const float StartY = -390;
    private const float Screen = 1760;
    private const float BoxSize = 440;
    private const float LargestItem = 180;

    /// <summary>So high a picture looks out of its box.</summary>
    private const float InBoxY = 76;

    public int Type => 7;
    public IReadOnlyList<string> Words => ["разложи"];

    public SampleGame Make(GameLine line)
    {
        var (task, boxes) = Read(line);
        var count = boxes.Sum(box => box.Things.Length);
        var step = Math.Min(280, Screen / count);
        var item = Math.Min(LargestItem, step * 0.9f);
        return new SampleGame(
            "MiniGames.MovingObjects.MovingObjects",
            "Разложи по местам",
            task,
            [.. boxes.Select(box => new Part(box.Label, box.Things))],
            game =>
            {
                // only the oldest may leave a mistake and find it themselves
                game.Add("AllowWrongPlace", line.Age >= 5);
                game.Add("BoxSize", Factor(BoxSize, pixels: 512));
                game.Add("ItemSize", Factor(item, pixels: 256));
                game.AddBoard(
                    [
                        new(null, null, 0, 0, []),
                        .. boxes.Select(
                            (box, i) =>
                                new BoardGame.Box(
                                    line.RecordOfDrawing("короб"),
                                    line.RecordOfDrawing($"короб {box.Label}"),
                                    Across(i, boxes.Count, Math.Min(800, Screen / boxes.Count)),
                                    BoxY,
                                    [.. box.Things.Select(line.RecordOf)]
                                )
                        ),
                    ],
                    Enumerable.Range(0, count).Select(i => BoardGame.Place(Across(i, count, step), StartY))
                );
                game.Add("InBoxPlaces", InBoxPlaces([.. boxes.Select(box => box.Things.Length)]));
            }
        )
        {
            Steps = count,
        };
    }

    private static (string Task, List<(string Label, Picture[] Things)> Boxes) Read(GameLine line)
    {
        if (!line.Text.EndsWith('!') && !line.Text.EndsWith('?'))
        {
            var labels = Tasks.Words(line.Text).Select(line.PictureOf).ToList();
            return (
                "Положи каждую картинку к такой же!",
                labels.ConvertAll(label =>
                    (label.Drawing, (Picture[])[label.Sized("больш"), label.Sized("средн"), label.Sized("маленьк")])
                )
            );
        }
        var task = line.Tasks.Find("sorting", line.Text);
        return (
            task.Spoken,
            [
                .. task
                    .Columns.Take(3)
                    .Where(column => column != "")
                    .Select(column => column.Split(" = "))
                    .Select(parts => (parts[0], Tasks.Words(parts[1]).Select(line.Named).ToArray())),
            ]
        );
    }

    /// <summary>For each box a place for each picture: whatever lies in a box lies side by side.</summary>
    private static GraphMap InBoxPlaces(int[] things)
    {
        var places = new GraphMap(GraphType.Of<int>(), GraphType.List(BoardGame.PlaceClass));
        var inBox = things.SelectMany(count => Enumerable.Range(0, count).Select(i => Across(i, count, 110))).ToList();
        for (var box = 1; box <= things.Length; box++)
            places.Add(box, BoardGame.Places(inBox.Select(x => BoardGame.Place(x, InBoxY))));
        return places;
    }

    private static float Across(int index, int count, float step) => (index - (count - 1) / 2f) * step;

    /// <summary>At 100 a picture is shown at half its pixels.</summary>
    private static GraphObject Factor(float size, int pixels) =>
        BoardGame.Place(size * 200 / pixels, size * 200 / pixels);
}
