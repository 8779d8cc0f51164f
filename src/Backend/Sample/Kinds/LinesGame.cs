using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>"линии: Кто что любит?" joins pairs by lines, as lines.csv tells.</summary>
public sealed class LinesGame : IGameKind
{
    private const string ItemClass = "Assets.Scripts.Common.Data.MiniGames.Game6.ItemData";

    public int Type => 6;
    public IReadOnlyList<string> Words => ["линии"];

    public SampleGame Make(GameLine line)
    {
        var task = line.Tasks.Find("lines", line.Text);
        var pairs = Tasks.Words(task.Columns[0]).Select(pair => pair.Split(" = ")).ToList();
        return new SampleGame(
            "MiniGames.DrawLine.DrawLine",
            "Соедини пары",
            task.Spoken,
            line.TilesOf(pairs.SelectMany(pair => pair)),
            game =>
            {
                game.Add("TopItemsData", Items(pair => pair[0]));
                game.Add("BottomItemsData", Items(pair => pair[1]));
                game.AddRecords("TextureDatas", pairs.SelectMany(pair => pair).Select(line.RecordOfName).Distinct());
                game.Add("BlockGame", false);
            }
        );

        GraphList Items(Func<string[], string> side)
        {
            var items = new GraphList(ItemClass);
            items.AddRange(pairs.Select((pair, index) => Item(line.RecordOfName(side(pair)), index)));
            return items;
        }
    }

    private static GraphObject Item(int picture, int pair) =>
        new(ItemClass)
        {
            { "<Name>k__BackingField", "" },
            { "<ItemTwainID>k__BackingField", pair },
            { "TextureID", picture },
            { "isPair", true },
        };
}
