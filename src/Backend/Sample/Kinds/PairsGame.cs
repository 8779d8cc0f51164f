using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>"пары" takes pictures of the lesson's theme, "пары: кот, дом, мяч" these.</summary>
public sealed class PairsGame : IGameKind
{
    public int Type => 10;
    public IReadOnlyList<string> Words => ["пары"];

    public SampleGame Make(GameLine line)
    {
        var count = line.Age switch
        {
            <= 2 => 3,
            3 => 4,
            4 => 6,
            _ => 8,
        };
        var pictures =
            line.Text == ""
                ? line.Shuffle(line.Pictures.Theme(line.Theme, line.Age, count)).Take(count).ToList()
                : [.. line.Text.Split(", ").Select(line.Pictures.Word)];
        return new SampleGame(
            "MiniGames.Memory.Memory",
            "Найди пару",
            "Найди одинаковые картинки!",
            pictures[0],
            game =>
            {
                game.AddRecord("BackSideCard", null); // the program's own back
                game.AddRecord("FrontSideCard", null);
                game.AddRecords("Pictures", pictures.Select(line.RecordOf));
                game.Add("GapSize", 20f);
                game.Add("OpenTime", 1f);
                game.Add(
                    "indent",
                    new GraphObject("MiniGames.MovingObjects.Vector2store") { { "_x", 50f }, { "_y", 50f } }
                );
            }
        );
    }
}
