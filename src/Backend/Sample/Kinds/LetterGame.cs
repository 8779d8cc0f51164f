/*
 * Builds the data of a writing game for one line of a lesson. Make has Read turn the line into a
 * spoken task, the strings to write and the tile, then describes the game with a callback that
 * fills its fields from layered drawings under "letters/". A whole word is a single entry in that
 * array, while separate letters are an entry each, and titles, layers and step counts all follow
 * from this. The constructor's values decide which of the games an instance makes.
 */
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Writing: "обведи: А" traces a letter, "обведи: А, О" two side by side, "закрась: А" paints between its borders,
/// "образец: дом" traces a word, "образец: Обведи круг!" what words.csv names.
/// </summary>
public sealed class LetterGame(string word, int type, string className, string title) : IGameKind
{
    private const string Pen = "#F25C69";

    public int Type => type;
    public IReadOnlyList<string> Words => [word];

    public SampleGame Make(GameLine line)
    {
        var (task, letters, tile) = Read(line);
        return new SampleGame(
            $"MiniGames.{className}.{className}",
            Title(letters),
            task,
            [new("обвести", [.. letters.Select(letter => GameLine.Drawn($"letters/{letter}/dots", letter))])],
            game =>
            {
                game.AddDrawing(new([DrawingSetup.Brush], [Pen], Pen, FieldShare: 0, BackgroundShare: 0.15f));
                // The first entry has a field of its own and the others go into the list beside
                // it, so the layers must keep the order of the letters.
                game.AddRecord("CorrectImage", Layers("dots")[0]);
                game.AddRecords("AdditionalCorrectImages", Layers("dots").Skip(1));
                game.AddRecord("MaskImage", IsPainted ? Layers("wide")[0] : null);
                game.AddRecord("ColoredMaskImage", null);
                if (IsPainted)
                {
                    game.AddRecord("BorderImage", Layers("border")[0]);
                    game.AddRecords("AdditionalWideImages", Layers("wide").Skip(1));
                    game.AddRecords("AdditionalBorderImages", Layers("border").Skip(1));
                }
                game.Add("MinFieldStatus", 0.2f);
                game.Add("MinCorrectFieldsFilling", 0.8f);
                game.Add("MinWideImagePointsFilling", 0.3f);
                game.Add("_gameType", new GraphEnum("Core.GameType", type == 15 ? 15 : 2));
            }
        )
        {
            // Steps go by entry: "ДОМ" is all capitals and counts 3, one for each letter. A digit
            // is no capital, so "2" counts 2 in type 15 and otherwise 1.
            Tile = GameLine.Drawn(tile, letters[0]),
            Steps = letters.Sum(letter =>
                letter.All(char.IsUpper) ? letter.Length
                : type == 15 ? 2
                : 1
            ),
        };

        // One record number for each entry, in the order of the array. It is called within the
        // callback, so drawings are looked up only when that runs.
        List<int> Layers(string layer) =>
            [.. letters.Select(letter => line.RecordOfDrawing($"letters/{letter}/{layer}"))];
    }

    private bool IsPainted => className == "PaintLetter";

    private (string Task, string[] Letters, string Tile) Read(GameLine line)
    {
        // Without a "!" the text is itself the word to trace: "дом" becomes the one entry "ДОМ",
        // and its tile is the picture named "дом".
        if (word == "образец" && !line.Text.EndsWith('!'))
            return ($"Обведи слово «{line.Text}»!", [line.Text.ToUpperInvariant()], line.Text);
        // With a "!" the text is a key into the table: column 0 is what to trace, column 1 the
        // picture for the tile.
        if (word == "образец")
        {
            var task = line.Tasks.Find("words", line.Text);
            return (task.Spoken, [task.Columns[0]], task.Columns[1]);
        }
        var letters = Tasks.Words(line.Text);
        return ($"{Title(letters)} {Spoken.List(letters)}!", letters, $"буква {letters[0]}");
    }

    /// <summary>
    /// Fits the noun in the title to what is written: "2, 3" turns «букву» into «цифры». The first
    /// character of the first entry decides between letter and digit, and a title without «букву»
    /// stays as it is.
    /// </summary>
    private string Title(string[] letters)
    {
        var what = (char.IsDigit(letters[0][0]), letters.Length) switch
        {
            (true, 1) => "цифру",
            (true, _) => "цифры",
            (_, 1) => "букву",
            _ => "буквы",
        };
        return title.Replace("букву", what, StringComparison.Ordinal);
    }
}
