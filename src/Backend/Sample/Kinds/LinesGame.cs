/*
 * Makes a game of two rows whose items belong together in pairs. Read turns the line into a task
 * and a list of two-picture arrays, and Make spreads these over the top and bottom rows. An item
 * knows its partner only by the pair's position in that list, and its picture only by a record
 * number, so both rows and the list of textures must be made from the same pairs.
 */
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Joins pairs by lines: "линии: Кто что любит?" as lines.csv tells, "тени: кошка, утка, мяч" things with their shadows,
/// "слова: дом, кит, жук" with their written words, "цифры: 2, 3, 4" with their numbers, "примеры: 1+1, 2+1" with the sums.
/// </summary>
public sealed class LinesGame : IGameKind
{
    private const string ItemClass = "Assets.Scripts.Common.Data.MiniGames.Game6.ItemData";

    public int Type => 6;
    public IReadOnlyList<string> Words => ["линии", "тени", "слова", "цифры", "примеры"];

    public SampleGame Make(GameLine line)
    {
        var (task, pairs) = Read(line);
        return new SampleGame(
            "MiniGames.DrawLine.DrawLine",
            "Соедини пары",
            task,
            [.. pairs.Select(pair => new Part("пара", pair))],
            game =>
            {
                game.Add("TopItemsData", Items(pair => pair[0]));
                game.Add("BottomItemsData", Items(pair => pair[1]));
                // Items name their pictures by the numbers listed here, so both come from
                // RecordOf. Distinct lists a picture once even if several pairs use it.
                game.AddRecords("TextureDatas", pairs.SelectMany(pair => pair).Select(line.RecordOf).Distinct());
                game.Add("BlockGame", false);
            }
        )
        {
            Steps = pairs.Count,
        };

        // Makes one row. The index is that of the pair, whichever side is picked, so the third
        // pair gets 2 in both rows.
        GraphList Items(Func<Picture[], Picture> side)
        {
            var items = new GraphList(ItemClass);
            items.AddRange(pairs.Select((pair, index) => Item(line.RecordOf(side(pair)), index)));
            return items;
        }
    }

    /// <summary>
    /// Gives arrays of exactly two pictures, top first: Make reads places 0 and 1 of each.
    /// </summary>
    private static (string Task, List<Picture[]> Pairs) Read(GameLine line)
    {
        switch (line.Word)
        {
            case "тени":
                // Children under four get three pairs, older ones four, and only things that have
                // a shadow are taken.
                var things = line.Own(line.Age < 4 ? 3 : 4, Pictures.HasShadow).ToList();
                return ("Найди каждому его тень!", things.ConvertAll(thing => Pair(thing, $"тень {thing.Drawing}")));
            case "слова":
                var words = line.Own(4).ToList();
                return (
                    "Прочитай слово и найди картинку!",
                    words.ConvertAll(word => Pair(word, $"слово {word.Word.ToUpperInvariant()}"))
                );
            case "цифры":
                // each number has a thing of its own, so that only the number counts
                var counted = line.Shuffle(line.Pictures.Countable);
                return (
                    "Соедини цифру с картинкой!",
                    [
                        .. Tasks
                            .Words(line.Text)
                            .Select(
                                (number, i) =>
                                    (Picture[])[line.Named($"цифра {number}"), line.Named($"{counted[i]}*{number}")]
                            ),
                    ]
                );
            case "примеры":
                // The sum is shown as a written word and its result as a number: "2+1" goes with
                // "цифра 3".
                return (
                    "Соедини пример с ответом!",
                    [
                        .. Tasks
                            .Words(line.Text)
                            .Select(sum =>
                                (Picture[])[line.Named($"слово {sum}"), line.Named($"цифра {CountGame.Sum(sum)}")]
                            ),
                    ]
                );
            default:
                // Column 0 lists the pairs, each as two names with " = " between them. The spaces
                // belong to the separator, so "a=b" would not be split.
                var task = line.Tasks.Find("lines", line.Text);
                return (
                    task.Spoken,
                    [.. Tasks.Words(task.Columns[0]).Select(pair => pair.Split(" = ").Select(line.Named).ToArray())]
                );
        }

        // The partner is another drawing but keeps the word of the first picture.
        static Picture[] Pair(Picture one, string other) => [one, GameLine.Drawn(other, one.Word)];
    }

    /// <summary>
    /// Both rows use the same shape of item. Two items with the same pair number are partners.
    /// </summary>
    private static GraphObject Item(int picture, int pair) =>
        new(ItemClass)
        {
            { "<Name>k__BackingField", "" },
            { "<ItemTwainID>k__BackingField", pair },
            { "TextureID", picture },
            { "isPair", true },
        };
}
