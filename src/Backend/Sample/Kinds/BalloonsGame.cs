using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Lets balloons fly: "шарики: Лопни красные шарики!" as balloons.csv tells, "шарики: кошка" with cats among others.
/// </summary>
public sealed class BalloonsGame : IGameKind
{
    private const string BalloonClass = "MiniGames.Balloons.Balloon";

    /// <summary>What a balloon's picture is called that has no colour of its own: «шар кошка».</summary>
    public const string Colourless = "шар ";

    /// <summary>In which balloons are drawn.</summary>
    public static IReadOnlyList<string> Colours { get; } = ["красный", "жёлтый", "зелёный", "синий"];

    public int Type => 14;
    public IReadOnlyList<string> Words => ["шарики"];

    public SampleGame Make(GameLine line)
    {
        var (task, right, wrong) = Read(line);
        (right, wrong) = (Coloured(right), Coloured(wrong));
        var pictures = line.Shuffle(
            right
                .Select(picture => (Picture: picture, IsRight: true))
                .Concat(wrong.Select(picture => (Picture: picture, IsRight: false)))
        );
        return new SampleGame(
            "MiniGames.Balloons.Balloons",
            "Шарики",
            task,
            [new(Part.Right, right), new(Part.Wrong, wrong)],
            game =>
            {
                // the right ones are the same objects in both lists
                var balloons = pictures
                    .Select(picture => (picture.IsRight, Balloon: Balloon(picture.IsRight, line.Age)))
                    .ToList();
                game.Add("balloons", List(balloons.Select(balloon => balloon.Balloon)));
                game.Add(
                    "rightBalloons",
                    List(balloons.Where(balloon => balloon.IsRight).Select(balloon => balloon.Balloon))
                );
                game.AddRecords("textureBalloons", pictures.Select(picture => line.RecordOf(picture.Picture)));
                game.Add("verticalSpeed", line.Age <= 3 ? 2f : 3f);
                game.Add("horizontalSpeed", 1f);
                game.Add("horizontalShift", 70f);
            }
        )
        {
            Steps = right.Count,
        };
    }

    private static (string Task, IReadOnlyList<Picture> Right, IReadOnlyList<Picture> Wrong) Read(GameLine line)
    {
        if (line.Text.EndsWith('!'))
        {
            var task = line.Tasks.Find("balloons", line.Text);
            return (
                task.Spoken,
                [.. Tasks.Words(task.Columns[0]).Select(line.Named)],
                [.. Tasks.Words(task.Columns[1]).Select(line.Named)]
            );
        }
        var thing = line.PictureOf(line.Text);
        var others = line.Shuffle(line.Pictures.Strangers([thing], line.Age)).Take(line.Age < 4 ? 2 : 4);
        return (
            $"Лопни шарики, на которых {thing.Asked}!",
            [.. Enumerable.Repeat(On(thing), line.Age < 4 ? 3 : 4)],
            [.. others.Select(On)]
        );

        static Picture On(Picture picture) => GameLine.Drawn($"шар {picture.Drawing}", picture.Word);
    }

    /// <summary>Right and wrong ones have the same colours: only the picture tells which is which.</summary>
    private static IReadOnlyList<Picture> Coloured(IReadOnlyList<Picture> pictures) =>
        [
            .. pictures.Select(
                (picture, i) =>
                    picture.Drawing.StartsWith(Colourless, StringComparison.Ordinal)
                        ? GameLine.Drawn($"{Colours[i % Colours.Count]} {picture.Drawing}", picture.Word)
                        : picture
            ),
        ];

    /// <summary>The youngest see and hit large ones.</summary>
    private static GraphObject Balloon(bool isRight, int age) =>
        new(BalloonClass)
        {
            { "size", age <= 3 ? 6f : 5f },
            { "content", "" },
            { "right", isRight },
            { "r", 1f }, // the pictures have their colours
            { "g", 1f },
            { "b", 1f },
            { "a", 1f },
            { "horizontalStartPosition", 0f },
            { "verticalStartPosition", 0f },
        };

    private static GraphList List(IEnumerable<GraphObject> balloons)
    {
        var list = new GraphList(BalloonClass);
        list.AddRange(balloons);
        return list;
    }
}
