using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>"шарики: Лопни красные шарики!" lets balloons fly, as balloons.csv tells.</summary>
public sealed class BalloonsGame : IGameKind
{
    private const string BalloonClass = "MiniGames.Balloons.Balloon";

    public int Type => 14;
    public IReadOnlyList<string> Words => ["шарики"];

    public SampleGame Make(GameLine line)
    {
        var task = line.Tasks.Find("balloons", line.Text);
        var (right, wrong) = (Tasks.Words(task.Columns[0]), Tasks.Words(task.Columns[1]));
        var pictures = line.Shuffle(
            right.Select(name => (Name: name, IsRight: true)).Concat(wrong.Select(name => (Name: name, IsRight: false)))
        );
        return new SampleGame(
            "MiniGames.Balloons.Balloons",
            "Шарики",
            task.Spoken,
            line.TilesOf(right.Select(name => name.Replace("шар ", "", StringComparison.Ordinal))),
            game =>
            {
                // the right ones are the same objects in both lists
                var balloons = pictures
                    .Select(picture => (picture.IsRight, Balloon: Balloon(picture.IsRight)))
                    .ToList();
                game.Add("balloons", List(balloons.Select(balloon => balloon.Balloon)));
                game.Add(
                    "rightBalloons",
                    List(balloons.Where(balloon => balloon.IsRight).Select(balloon => balloon.Balloon))
                );
                game.AddRecords("textureBalloons", pictures.Select(picture => line.RecordOfName(picture.Name)));
                game.Add("verticalSpeed", line.Age <= 3 ? 2f : 3f);
                game.Add("horizontalSpeed", 1f);
                game.Add("horizontalShift", 70f);
            }
        );
    }

    private static GraphObject Balloon(bool isRight) =>
        new(BalloonClass)
        {
            { "size", 4f },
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
