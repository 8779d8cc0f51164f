using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// "пары" takes the pictures of the lesson, "пары: кошка, дом, красный круг" these. What lacks comes from their groups.
/// </summary>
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
            _ => line.IsLate ? 8 : 6,
        };
        var pictures = line.Own(count);
        return new SampleGame(
            "MiniGames.Memory.Memory",
            "Найди пару",
            "Найди одинаковые картинки!",
            [new("пары", pictures)],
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
        )
        {
            Steps = 2 * pictures.Count,
        };
    }
}
