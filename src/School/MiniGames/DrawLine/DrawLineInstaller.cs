using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class DrawLineInstaller()
    : GameInstaller<DrawLine, DrawLineGameView>(
        new("Соедини пары", "DrawLine", id => new DrawLine(id), DrawLineConfig.GetMiniGame)
        {
            HasCheckChoice = true,
            Sounds =
            {
                [0] = General_6_2, // right
                [1] = General_6_1, // wrong
                [2] = General_6_0_8, // all are joined
            },
        }
    );
