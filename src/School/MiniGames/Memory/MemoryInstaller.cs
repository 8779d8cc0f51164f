/*
 * Registers the pairs game with its title, factories and view, and maps the numbers that
 * Memory.Click passes to SoundAction to their sounds.
 */
using Autofac;
using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class MemoryInstaller()
    : GameInstaller<Memory, MemoryGameView>(
        new("Найди пару", "Memory", id => new Memory(id), MemoryConfig.GetMiniGame)
        {
            Sounds =
            {
                [0] = General_10_2_3, // not alike
                [1] = General_10_2_2_7, // a pair
                [2] = General_10_2_0, // the first of two
                [3] = General_10_2_1, // they turn back
            },
        }
    )
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        // MemoryConfig loads two pictures when it is built; one shared instance loads them once.
        builder.RegisterType<MemoryConfig>().SingleInstance();
    }
}
