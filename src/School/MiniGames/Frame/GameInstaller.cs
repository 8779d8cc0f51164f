using Autofac;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.MiniGames;

/// <summary>A kind of games and the scene that plays it.</summary>
public abstract class GameInstaller(MiniGameData kind) : Module
{
    public MiniGameData Kind => kind;
}

/// <summary>
/// The scene of one kind of game: the common frame, the game that plays and its screen. What else a game needs it adds
/// in its own <see cref="Load"/>.
/// </summary>
public abstract class GameInstaller<TGame, TView>(MiniGameData kind) : GameInstaller(kind)
    where TGame : MiniGame
    where TView : MiniGameView
{
    /// <summary>Played when the current game is none or of another kind.</summary>
    protected virtual TGame GetDefaultGame(IComponentContext services) => (TGame)Kind.Sample();

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<RecordServices>().SingleInstance(); // the game gets the services of this scene
        builder.Register(GetGame).AsSelf().As<MiniGame>().SingleInstance().ExternallyOwned();
        builder.RegisterMusic(AudioBackground.MiniGames);
        builder.RegisterType<Stage>().SingleInstance();
        builder.RegisterType<GameFrame>().SingleInstance();
        builder.RegisterType<ExamplePanel>().SingleInstance();
        builder.RegisterType<HeaderPanel>().SingleInstance();
        builder
            .RegisterType<AdminToGameSceneController>()
            .WithParameter(TypedParameter.From(Kind.MiniGameType))
            .SingleInstance();
        builder.RegisterModule<CongratulationInstaller>();
        builder.RegisterType<GameScreen>().SingleInstance();
        builder.RegisterType<TView>().SingleInstance();
    }

    private TGame GetGame(IComponentContext services)
    {
        var game = services.Resolve<ICurrentCoreGetter<IMiniGame>>().Value as TGame ?? GetDefaultGame(services);
        return services.Resolve<RecordServices>().Fill(game);
    }
}
