namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Fills a row, as rows.csv tells: "ряд: Запомни птиц и верни их на места!" shows it before, "порядок: …" asks for an order
/// that follows from the pictures, "слово: …" for a word of letters.
/// </summary>
public sealed class RowGame(string word, int type, string className, string title) : IGameKind
{
    private const float Row = 1720;
    private const float Picture = 270;
    private const float Gap = 20;

    public int Type => type;
    public IReadOnlyList<string> Words => [word];

    public SampleGame Make(GameLine line)
    {
        var task = line.Tasks.Find("rows", line.Text);
        var pictures = Tasks.Words(task.Columns[1]);
        return new SampleGame(
            $"MiniGames.MovingObjects.{className}",
            title,
            task.Spoken,
            line.TilesOf(pictures),
            game =>
            {
                if (className != "CollectWord")
                    game.Add("ShowTime", word == "ряд" ? 4f + pictures.Length : 0f);
                game.AddRecord("TargetPlaceTexture", null); // the program's own
                game.Add("indent", BoardGame.Place(Math.Max(50, Row - pictures.Length * (Picture + Gap)), 50));
                game.Add("distance", Gap);
                game.AddBoard(
                    [
                        new(null, null, 0, 0, []),
                        .. pictures.Select(picture => new BoardGame.Box(
                            null,
                            null,
                            0,
                            0,
                            [line.RecordOfName(picture)]
                        )),
                    ],
                    []
                );
            }
        );
    }
}
