using Autofac;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

public sealed class ColoringInstaller()
    : GameInstaller<Coloring, ColoringGameView>(
        new("Раскраска", "Coloring", id => new Coloring(id), ColoringConfig.GetMiniGame)
        {
            Config = new ColoringConfig(),
        }
    )
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        builder.RegisterType<CanvasTexture>().SingleInstance();
        builder.RegisterType<DrawController>().SingleInstance();
        builder.RegisterInstance(ColoringConfig.Tools);
    }
}
