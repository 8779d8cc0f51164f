using Autofac;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>The end of a game, for every scene that plays one. It covers whatever was registered before it.</summary>
public sealed class CongratulationInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CongratulationServices>().SingleInstance();
        builder.RegisterType<CongratulationPopup>().SingleInstance();
        builder.RegisterType<HintsManager>().SingleInstance();
        builder
            .Register(scene => scene.Resolve<CongratulationPopup>().GetLogic())
            .As<ICongratulation>()
            .SingleInstance()
            .ExternallyOwned();
    }
}
