/*
 * Makes the games in which pictures go into a row of places. Read finds the task and the pictures
 * in their right order, and Make gives each picture a box of its own on the board, so the order of
 * that list is the solution. One class serves several games, which differ by the constructor's
 * values and by the line's first word.
 */
namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Fills a row, as rows.csv tells: "ряд: Запомни птиц и верни их на места!" shows it before, "порядок: …" asks for an order
/// that follows from the pictures. No line there need "ряд: кошка, утка, мяч", "рост: мяч" (from small to large),
/// "узор: кошка, мяч" (by turns) and "слово: дом".
/// </summary>
public sealed class RowGame(string[] words, int type, string className, string title) : IGameKind
{
    private const float Row = 1720;
    private const float Cell = 270;
    private const float Gap = 20;

    public int Type => type;
    public IReadOnlyList<string> Words => words;

    public SampleGame Make(GameLine line)
    {
        var (task, pictures) = Read(line);
        return new SampleGame(
            $"MiniGames.MovingObjects.{className}",
            title,
            task,
            [new(line.Word, pictures)],
            game =>
            {
                // "ряд" with three pictures gets 7, and the other words get 0. CollectWord isn't
                // given the field at all.
                if (className != "CollectWord")
                    game.Add("ShowTime", line.Word == "ряд" ? 4f + pictures.Count : 0f);
                game.AddRecord("TargetPlaceTexture", null); // the program's own
                // The more pictures, the smaller the indent: three give 1720 - 3 * 290 = 850, five
                // give 270. Six would give -20, so 50 is the least.
                game.Add("indent", BoardGame.Place(Math.Max(50, Row - pictures.Count * (Cell + Gap)), 50));
                game.Add("distance", Gap);
                // An empty box comes first, so the picture at index 0 lies in box 1.
                game.AddBoard(
                    [
                        new(null, null, 0, 0, []),
                        .. pictures.Select(picture => new BoardGame.Box(null, null, 0, 0, [line.RecordOf(picture)])),
                    ],
                    []
                );
            }
        )
        {
            Steps = pictures.Count,
        };
    }

    private static (string Task, IReadOnlyList<Picture> Pictures) Read(GameLine line)
    {
        // This comes before the switch, so a text ending in "!" or "?" is looked up in the table
        // whatever its first word is. Column 1 lists the pictures in order.
        if (line.Text.EndsWith('!') || line.Text.EndsWith('?'))
        {
            var task = line.Tasks.Find("rows", line.Text);
            return (task.Spoken, [.. Tasks.Words(task.Columns[1]).Select(line.Named)]);
        }
        switch (line.Word)
        {
            // One picture for each letter, repeated letters included: "дом" gives "буква Д",
            // "буква О", "буква М".
            case "слово":
                return (
                    $"Собери слово «{line.Text}»!",
                    [.. line.Text.Select(letter => line.Named($"буква {char.ToUpperInvariant(letter)}"))]
                );
            case "рост":
                var thing = line.PictureOf(line.Text);
                return ("Разложи от маленького к большому!", [.. Sizes.Select(size => thing.Sized(size))]);
            case "узор":
                var turns = Tasks.Words(line.Text).Select(line.PictureOf).ToList();
                // The remainder starts the pictures over: "кошка, мяч" gives cat, ball, cat below
                // the age of three, and a second ball from three on.
                var row = Enumerable.Range(0, line.Age < 3 ? 3 : 4).Select(i => turns[i % turns.Count]).ToList();
                var said = string.Join(", ", row.Select(picture => picture.Say));
                return ($"{Spoken.Capital(said)}! Собери такой ряд!", row);
            // Words without a case of their own end here, with three pictures below the age of
            // four and otherwise four.
            default:
                return ("Запомни картинки и верни их на мест+а!", line.Own(line.Age < 4 ? 3 : 4));
        }
    }

    /// <summary>
    /// From small to large, which is the order in which "рост" wants them.
    /// </summary>
    private static readonly string[] Sizes = ["маленьк", "средн", "больш"];
}
