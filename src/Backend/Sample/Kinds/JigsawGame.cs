namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>"пазл: Собери лес!" cuts one of the scenes in jigsaws.csv into as many pieces as suit the children's age.</summary>
public sealed class JigsawGame : IGameKind
{
    public int Type => 9;
    public IReadOnlyList<string> Words => ["пазл"];

    public SampleGame Make(GameLine line)
    {
        var task = line.Tasks.Find("jigsaws", line.Text);
        var scene = $"scenes/{task.Columns[0]}";
        // as large as the pieces on both sides leave room for
        var (across, down, width) = line.Age switch
        {
            <= 2 => (2, 2, 800),
            3 => (3, 2, 680),
            4 => (3, 3, 660),
            _ => (4, 3, 800),
        };
        return new SampleGame(
            "MiniGames.MovingObjects.CollectPuzzle",
            "Пазл",
            task.Spoken,
            [new("картина", [GameLine.Drawn(scene, task.Text)])],
            game =>
            {
                game.AddRecord("Cutter", null); // the program's own
                game.AddRecord("Image", line.RecordOfDrawing(scene));
                game.Add("PictureSize", BoardGame.Place(width, width * 0.75f));
                game.Add("SizeInQuad", BoardGame.Place(across, down));
                game.Add("ItemPlaces", BoardGame.Places([]));
            }
        )
        {
            Tile = GameLine.Drawn(scene, task.Text),
            Steps = across * down,
        };
    }
}
