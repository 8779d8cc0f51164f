using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// "пары" takes the pictures of the lesson, "пары: кошка, дом, мяч" these. What lacks comes from their groups.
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
        var own = (line.Text == "" ? line.Lesson : line.Text.Split(", ")).Select(line.PictureOf).Distinct().ToList();
        var groups = own.Select(picture => picture.Group).Distinct();
        Picture[] pictures =
        [
            .. own.AsEnumerable()
                .Reverse()
                .Concat(line.Shuffle(groups.SelectMany(group => line.Pictures.Theme(group, line.Age))))
                .Concat(line.Shuffle(line.Pictures.Theme(own[0].Kind, line.Age)))
                .Distinct()
                .Take(count),
        ];
        return new SampleGame(
            "MiniGames.Memory.Memory",
            "Найди пару",
            "Найди одинаковые картинки!",
            pictures,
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
