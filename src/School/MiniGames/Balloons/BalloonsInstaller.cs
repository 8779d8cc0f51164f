using Microsoft.Xna.Framework;

namespace Zorvishek.School.MiniGames;

public sealed class BalloonsInstaller()
    : GameInstaller<Balloons, BalloonsGameView>(
        new("Шарики", "Balloons", id => new Balloons(id), GetMiniGame) { HasCheckChoice = true }
    )
{
    private const string Task = "Лопни красные шарики!";

    private static Balloons GetMiniGame()
    {
        var game = new Balloons(-1)
        {
            Title = "Шарики",
            Description = Task,
            SoundHint = SampleContent.Speech(Task),
            CongratulationsPause = 2,
        };
        string[] colours = ["coral", "blue", "coral", "yellow", "green", "coral"];
        foreach (var (index, colour) in colours.Index())
            game.AddBalloon(
                new()
                {
                    size = 4,
                    color = Color.White,
                    right = colour == "coral",
                    texture = SampleContent.Asset($"balloon-{colour}", index + 1),
                }
            );
        game.SetTextureDataForSave();
        return game;
    }
}
