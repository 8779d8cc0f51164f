using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class MovingObjectsInstaller()
    : MovingInstaller<MovingObjects, Game7GameView>(
        new("Разложи по местам", "MovingObjects", id => new MovingObjects(id), MovingObjectsConfig.GetMiniGame)
        {
            HasCheckChoice = true,
            Sounds =
            {
                [0] = General_7_1, // comes back
                [1] = General_7_2,
                [2] = General_7_0, // stays
            },
        }
    );
