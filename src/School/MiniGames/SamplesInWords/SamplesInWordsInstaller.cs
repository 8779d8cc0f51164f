using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class SamplesInWordsInstaller()
    : DrawingInstaller<SamplesInWords, SamplesInWordsView>(
        new("Обведи слово", "SamplesInWords", id => new SamplesInWords(id), GetSample)
        {
            Config = new SamplesInWordsConfig(),
        },
        [new(DrawTools.Brush, "tool-brush", LineWidth: 36)]
    )
{
    private static SamplesInWords GetSample() => new SamplesInWordsConfig().GetMiniGame(new SamplesInWords(-15));
}
