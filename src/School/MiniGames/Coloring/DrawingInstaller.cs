using Autofac;
using Zorvishek.School.Drawing;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The scene of a game that is played on a canvas.</summary>
/// <param name="tools">All that its games may offer.</param>
public abstract class DrawingInstaller<TGame, TView>(MiniGameData kind, IReadOnlyList<ColoringToolsData> tools)
    : GameInstaller<TGame, TView>(kind)
    where TGame : Coloring
    where TView : MiniGameView
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        builder.RegisterType<CanvasTexture>().SingleInstance();
        builder.RegisterType<DrawController>().WithParameter(TypedParameter.From(tools)).SingleInstance();
    }
}
