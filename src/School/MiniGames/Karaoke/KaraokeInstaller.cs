using Vector4 = System.Numerics.Vector4;

namespace Zorvishek.School.MiniGames;

public sealed class KaraokeInstaller()
    : GameInstaller<Karaoke, KaraokeGameView>(new("Караоке", "Karaoke", id => new Karaoke(id), GetMiniGame))
{
    private static readonly Vector4 s_lit = new(0.13f, 0.45f, 0.78f, 1);

    private static readonly string[] s_lines =
    [
        "Жили-были дед да баба.",
        "Была у них курочка Ряба.",
        "Снесла курочка яичко,",
        "не простое — золотое.",
        "Дед бил, бил, не разбил.",
        "Баба била, била, не разбила.",
        "Мышка бежала, хвостиком махнула.",
    ];

    private static Karaoke GetMiniGame() =>
        new(-1)
        {
            Title = "Караоке",
            Description = "Слушай и читай",
            CongratulationsPause = 2,
            FontSize = 64,
            Bold = true,
            TextColor = new(new Vector4(0.21f, 0.15f, 0.37f, 1)),
            PlayedTextColor = new(s_lit),
            KarNodes = [.. s_lines.Select(Node)],
        };

    private static KarNode Node(string text, int index)
    {
        var node = new KarNode
        {
            index = index + 1,
            startTime = 0.5f + index,
            endTime = 1.45f + index,
            text = text,
        };
        node.SetColor(0, text.Length, s_lit);
        return node;
    }
}
