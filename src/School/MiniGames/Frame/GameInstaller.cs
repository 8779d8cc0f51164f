using Autofac;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// The scene of one kind of game: the common frame, the game that plays and its screen. What else a game needs it adds
/// in its own <see cref="Load"/>.
/// </summary>
public abstract class GameInstaller<TGame, TView>(GameType type) : Module
    where TGame : MiniGame
    where TView : MiniGameView
{
    /// <summary>Played when the current game is none or of another kind.</summary>
    protected abstract TGame GetDefaultGame(IComponentContext services);

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<RecordServices>().SingleInstance(); // the game gets the services of this scene
        builder.Register(GetGame).AsSelf().As<MiniGame>().SingleInstance().ExternallyOwned();
        builder.RegisterMusic(AudioBackground.MiniGames);
        builder.RegisterType<Stage>().SingleInstance();
        builder.RegisterType<GameFrame>().SingleInstance();
        builder.RegisterType<ExamplePanel>().SingleInstance();
        builder.RegisterType<HeaderPanel>().SingleInstance();
        builder.RegisterType<AdminToGameSceneController>().WithParameter(TypedParameter.From(type)).SingleInstance();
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
