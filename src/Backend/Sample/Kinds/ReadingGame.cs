/*
 * Makes four reading games, all by way of ChooseGame.Choose, which gets the right pictures, the
 * wrong ones and, for some, a picture to go with the question. Make picks the game by the line's
 * first word. Its local functions draw the answers from the letters table, where column 0 is the
 * letter, 3 its words and 4 its syllables, or from the pictures at large. Wrong answers are
 * filtered before they are shuffled and cut to number.
 */
namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Reading by sounds, with the words of letters.csv: "буква: М" shows the letter with which a word begins, "звук: М" says
/// two words and asks what else begins so, "слог: МА" asks for a syllable, "прочти: кит" for the picture of a word.
/// </summary>
public sealed class ReadingGame : IGameKind
{
    public int Type => 4;
    public IReadOnlyList<string> Words => ["буква", "звук", "слог", "прочти"];

    public SampleGame Make(GameLine line)
    {
        // The local functions below share this table.
        var letters = line.Tasks.Table("letters");
        return line.Word switch
        {
            "буква" => Letter(),
            "звук" => Sound(),
            "слог" => ChooseGame.Choose(
                line,
                "Слоги",
                $"Найди слог «{line.Text.ToLowerInvariant()}»!",
                [Tile($"слог {line.Text}")],
                [.. line.Shuffle(Syllables()).Take(3).Select(syllable => Tile($"слог {syllable}"))],
                null
            ),
            _ => ChooseGame.Choose(
                line,
                "Прочитай",
                "Прочитай слово! Где такая картинка?",
                [line.PictureOf(line.Text)],
                [.. line.Shuffle(Short()).Take(4)],
                Tile($"слово {line.Text.ToUpperInvariant()}")
            ),
        };

        SampleGame Letter()
        {
            // Wrong letters are those that stand before the asked one in the table, filled up with
            // the first five others. For the third letter that gives rows 1, 2, 4, 5 and 6; for
            // the tenth, the nine before it. Distinct drops the rows that both halves contain.
            var others = letters
                .TakeWhile(cells => cells[0] != line.Text)
                .Concat(letters.Where(cells => cells[0] != line.Text).Take(5))
                .Select(cells => cells[0])
                .Distinct();
            // The same tile is used three times as a right answer, as the question's picture and
            // on the game's tile.
            var right = Tile($"буква {line.Text}");
            // Null if no word is listed for the letter; the task then names the letter instead of
            // a word.
            var begins = Begin(line.Text).Select(line.Pictures.Word).FirstOrDefault();
            return ChooseGame.Choose(
                line,
                $"Буква {line.Text}",
                begins is null
                    ? $"Это буква {line.Text}! Найди такие буквы!"
                    : $"Так начинается слово «{begins.Say}»! Найди такие буквы!",
                [right, right, right],
                [.. line.Shuffle(others).Take(3).Select(letter => Tile($"буква {letter}"))],
                right
            ) with
            {
                Tile = right,
                Named = line.Text,
            };
        }

        SampleGame Sound()
        {
            var words = Begin(line.Text).ConvertAll(line.Pictures.Word);
            // The words said aloud are taken from the front and the rest are the right answers: of
            // four words two are said and two remain, of three one is said and two remain. No word
            // is both said and asked for.
            var said = words.Take(words.Count > 3 ? 2 : 1).ToList();
            // Wrong answers come from the other letters' words, without those meant for older
            // children.
            var others = letters
                .Where(cells => cells[0] != line.Text && cells[3] != "")
                .SelectMany(cells => Tasks.Words(cells[3]))
                .Select(line.Pictures.Word)
                .Where(picture => picture.Age <= line.Age);
            return ChooseGame.Choose(
                line,
                "Первый звук",
                $"{Spoken.Capital(string.Join(", ", said.Select(word => word.Say)))}. Что ещё начинается так же?",
                [.. words.Skip(said.Count)],
                [.. line.Shuffle(others).Take(3)],
                Tile($"буква {line.Text}")
            );
        }

        // The letter must have a row in the table, as First throws if there is none.
        List<string> Begin(string letter) => [.. Tasks.Words(letters.First(cells => cells[0] == letter)[3])];

        // Only syllables of two letters, and not the one asked for. The comparison heeds case, so
        // the line has to write it as the table does.
        IEnumerable<string> Syllables() =>
            letters.SelectMany(cells => Tasks.Words(cells[4])).Where(other => other != line.Text && other.Length == 2);

        // Wrong pictures have words of at most five letters, so that length alone doesn't give the
        // answer away, and pictures like the right one are left out, since a child could take them
        // for it.
        IEnumerable<Picture> Short() =>
            line.Pictures.All.Where(picture =>
                picture.Word != line.Text
                && picture.Word.Length <= 5
                && picture.IsThing
                && picture.Age <= line.Age
                && !line.Pictures.AreAlike(picture, line.PictureOf(line.Text))
            );
    }

    /// <summary>
    /// The drawing's name serves as its word, too.
    /// </summary>
    private static Picture Tile(string drawing) => GameLine.Drawn(drawing, drawing);
}
