using Autofac;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

public sealed class MemoryInstaller() : GameInstaller<Memory, MemoryGameView>(GameType.Game10)
{
    protected override Memory GetDefaultGame(IComponentContext services) => MemoryConfig.GetMiniGame();

    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        builder.RegisterType<MemoryConfig>().SingleInstance();
    }
}
