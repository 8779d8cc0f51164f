using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class DrawLetterInstaller()
    : DrawingInstaller<DrawLetter, DrawLetterView>(
        new("Обведи букву", "DrawLetter", id => new DrawLetter(id), GetSample) { Config = new DrawLetterConfig() },
        [new(DrawTools.Brush, "tool-brush", LineWidth: 36)] // a clean line covers half as much beside the dots as is allowed
    )
{
    private static DrawLetter GetSample() => new DrawLetterConfig().GetMiniGame(new DrawLetter(-2));
}
