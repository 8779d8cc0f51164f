using Autofac;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The scene of a game in which pictures are dragged to their places.</summary>
public abstract class MovingInstaller<TGame, TView>(MiniGameData kind) : GameInstaller<TGame, TView>(kind)
    where TGame : MiniGameMovingBase
    where TView : MovingObjectsGameView
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        builder.Register<MiniGameMovingBase>(scene => scene.Resolve<TGame>()).ExternallyOwned();
    }
}
