/*
 * Turns a song's text file and its table of timed words into the data of a karaoke game. Make
 * reads title and picture from the head of the text file, then has Nodes turn the table into a
 * list of nodes, one for each word and one between pages. Syllables finds the stretches of a word
 * to be coloured, and Node writes them out. Pages are counted in Make and separated in Nodes, both
 * by the table's first column, so the rows of a page must stand together.
 */
using System.Globalization;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>"песня: bunny" sings one of the songs in songs/: its words light up with the voice.</summary>
public sealed class SongGame : IGameKind
{
    private const string NodeClass = "MiniGames.Karaoke.KarNode";
    private const string ColorClass = "Assets.Scripts.Common.Data.ColorData";
    private const int EndPage = 2;

    /// <summary>Syllables take turns, so that a child sees where one ends.</summary>
    private static readonly string[] Lit = ["#1F6FC4FF", "#C8336AFF"];

    public int Type => 11;
    public IReadOnlyList<string> Words => ["песня"];

    public SampleGame Make(GameLine line)
    {
        // The head is made of "key: value" lines up to the first empty one. Only the first ": "
        // splits, so a title may contain another. A key given twice throws, and "title" and
        // "picture" must be there.
        var about = line
            .Tasks.Lines($"songs/{line.Text}.txt")
            .TakeWhile(text => text != "")
            .Select(text => text.Split(": ", 2))
            .ToDictionary(pair => pair[0], pair => pair[1]);
        var words = line.Tasks.Table($"songs/{line.Text}");
        // Images and text areas are both repeated this many times, so each page has one of either.
        var pages = words.Select(word => word[0]).Distinct().Count();
        return new SampleGame(
            "MiniGames.Karaoke.Karaoke",
            about["title"],
            "Слушай и подпевай!",
            [new("песня", [GameLine.Drawn($"scenes/{about["picture"]}", about["title"])])],
            game =>
            {
                game.Add("KarNodes", Nodes(words));
                game.Add("TextColor", new GraphObject(ColorClass) { { "ColorHex", "#35265EFF" } });
                // The same colour as the first syllable of every word.
                game.Add("PlayedTextColor", new GraphObject(ColorClass) { { "ColorHex", Lit[0] } });
                // its figures stand on the right, the text left of them
                game.AddRecords("Images", Enumerable.Repeat(line.RecordOfDrawing($"scenes/song-{line.Text}"), pages));
                game.Add(
                    "TextAreas",
                    BoardGame.Places(Enumerable.Repeat(0, pages).Select(_ => BoardGame.Place(0, 0.66f)))
                );
                game.Add("FontSize", 72);
                game.Add("Bold", true);
            }
        )
        {
            // Steps are the end time of the last word without its fraction, so 61.8 gives 61. The
            // table must therefore have at least one row.
            Song = line.Text,
            Tile = GameLine.Drawn($"scenes/{about["picture"]}", about["title"]),
            Steps = (int)Number(words[^1][3]),
        };
    }

    /// <summary>Each line of the table is a word: page, line, start, end, text, syllables.</summary>
    private static GraphList Nodes(IReadOnlyList<string[]> words)
    {
        var nodes = new GraphList(NodeClass);
        foreach (var (index, word) in words.Index())
        {
            // A page ends where the number in column 0 changes. Pages 1, 1, 2 give word, word,
            // end, word: nothing is added before the first page or after the last.
            if (index > 0 && word[0] != words[index - 1][0])
                nodes.Add(Node(0, 0, 0, "", EndPage, []));
            nodes.Add(
                Node(
                    int.Parse(word[1], CultureInfo.InvariantCulture),
                    Number(word[2]),
                    Number(word[3]),
                    word[4],
                    0,
                    Syllables(word[5])
                )
            );
        }
        return nodes;
    }

    /// <summary>
    /// Gives the range of each syllable within the word, with its colour. The ranges join without a
    /// gap, each starting where the one before it ended.
    /// </summary>
    private static IEnumerable<(int Start, int End, string Color)> Syllables(string marked)
    {
        var start = 0;
        foreach (var (index, syllable) in marked.Split(' ').Index())
        {
            // Only the characters before "@" count, and each part must have one. "зай@1 ка@2"
            // gives 0 to 3 and 3 to 5, whatever follows the "@".
            var end = start + syllable.IndexOf('@', StringComparison.Ordinal);
            // Colours go by the position in the word, so each word begins with the first one
            // again.
            yield return (start, end, Lit[index % 2]);
            start = end;
        }
    }

    /// <summary>
    /// Makes the nodes of words and of page ends alike; a page end has no text, no times and no
    /// colours.
    /// </summary>
    private static GraphObject Node(
        int line,
        float start,
        float end,
        string text,
        int type,
        IEnumerable<(int, int, string)> colors
    )
    {
        var list = new GraphList(NodeClass + "+TextColor");
        foreach (var (from, to, color) in colors)
            list.Add(
                new GraphObject(NodeClass + "+TextColor")
                {
                    { "start", from },
                    { "end", to },
                    { "colorHex", color },
                }
            );
        return new GraphObject(NodeClass)
        {
            { "index", line },
            { "startTime", start },
            { "endTime", end },
            { "text", text },
            { "nodeType", new GraphEnum("MiniGames.Karaoke.NodeType", type) },
            { "textColors", list },
        };
    }

    /// <summary>
    /// The table writes fractions with a point, which must be read the same way whatever the
    /// machine's language.
    /// </summary>
    private static float Number(string cell) => float.Parse(cell, CultureInfo.InvariantCulture);
}
