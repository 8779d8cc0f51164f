using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class PaintLetterInstaller()
    : DrawingInstaller<PaintLetter, PaintLetterView>(
        new("Раскрась букву", "PaintLetter", id => new PaintLetter(id), GetSample) { Config = new PaintLetterConfig() },
        [new(DrawTools.Brush, "tool-brush", LineWidth: 64)] // half as wide as a letter's line
    )
{
    private static PaintLetter GetSample() => new PaintLetterConfig().GetMiniGame(new PaintLetter(-3));
}
