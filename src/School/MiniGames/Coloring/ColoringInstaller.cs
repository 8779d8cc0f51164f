namespace Zorvishek.School.MiniGames;

public sealed class ColoringInstaller()
    : DrawingInstaller<Coloring, ColoringGameView>(
        new("Раскраска", "Coloring", id => new Coloring(id), GetSample) { Config = new ColoringConfig() },
        ColoringConfig.Tools
    )
{
    private static Coloring GetSample() => new ColoringConfig().GetMiniGame(new Coloring(-8));
}
