using Autofac;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.MiniGames;

/// <summary>All games that can be played, a line each.</summary>
public sealed class GamesInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Add<StandInGameInstaller>();
        Add<ChooseRightItemsInstaller>();
        Add<MemoryInstaller>();

        builder.RegisterType<SceneStart>().InstancePerLifetimeScope();

        void Add<TInstaller>()
            where TInstaller : GameInstaller, new()
        {
            var kind = new TInstaller().Kind;
            builder.RegisterScene<TInstaller>(kind.SceneName);
            builder.RegisterInstance(kind);
        }
    }
}
