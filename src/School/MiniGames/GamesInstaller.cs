using Autofac;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>All games that can be played, a line each.</summary>
public sealed class GamesInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Add<StandInGameInstaller>(GameType.Blank, "StandInGame", id => new MiniGame(id), () => new MiniGame());
        Add<MemoryInstaller>(GameType.Game10, "Memory", id => new Memory(id), MemoryConfig.GetMiniGame);
        Add<ChooseRightItemsInstaller>(
            GameType.Game4,
            "ChooseRightItems",
            id => new ChooseRightItems(id),
            ChooseRightItemsDebugConfig.GetMiniGame
        );

        builder.RegisterType<SceneStart>().InstancePerLifetimeScope();
        builder.RegisterType<ChooseRightItemsDebugConfig>().As<ConfigBase>().SingleInstance();

        void Add<TInstaller>(GameType type, string scene, Func<int, MiniGame> blank, Func<MiniGame> sample)
            where TInstaller : Module, new()
        {
            builder.RegisterScene<TInstaller>(scene);
            builder.RegisterInstance(new MiniGameMaker(type, blank));
            builder.RegisterInstance(new GameSample(scene, sample));
        }
    }
}

/// <summary>A game to play when a scene is opened on its own.</summary>
public sealed record GameSample(string Scene, Func<MiniGame> Make);
