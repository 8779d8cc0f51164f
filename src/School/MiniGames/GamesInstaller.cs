using Autofac;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>All games that can be played, a line each.</summary>
public sealed class GamesInstaller : Module
{
    public static IReadOnlyList<GameInstaller> Games { get; } =
    [
        new StandInGameInstaller(),
        new ChooseRightItemsInstaller(),
        new MemoryInstaller(),
        new MovingObjectsInstaller(),
        new CollectWordInstaller(),
        new RestoreRowInstaller(),
        new RestoreCardsInstaller(),
        new DrawLineInstaller(),
        new BalloonsInstaller(),
        new BuildConstructInstaller(),
        new KaraokeInstaller(),
        new ColoringInstaller(),
        new DrawLetterInstaller(),
        new PaintLetterInstaller(),
        new SamplesInWordsInstaller(),
        new CollectPuzzleInstaller(),
    ];

    public static IEnumerable<MiniGameData> Kinds => Games.Select(game => game.Kind);

    protected override void Load(ContainerBuilder builder)
    {
        foreach (var game in Games)
        {
            builder.RegisterInstance(game.Kind);
            builder.RegisterInstance(new SceneEntry(game.Kind.SceneName, () => game));
        }
        builder.RegisterType<KaraokeSides>().SingleInstance();
        builder.RegisterType<SceneStart>().InstancePerLifetimeScope();
    }
}
