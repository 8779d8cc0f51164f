/*
 * Describes the jigsaw to the shared installer: its title and name, how to make one from an id, a
 * sample and three sounds.
 */
using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class CollectPuzzleInstaller()
    : MovingInstaller<CollectPuzzle, CollectPuzzleView>(
        new("Пазл", "CollectPuzzle", id => new CollectPuzzle(id), JigsawConfig.GetMiniGame)
        {
            Sounds =
            {
                [0] = General_9_3, // comes back
                [1] = General_10_2_2_7,
                [2] = General_10_2_2_7, // stays
            },
        }
    );
