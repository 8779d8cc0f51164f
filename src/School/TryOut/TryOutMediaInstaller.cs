using Autofac;

namespace Zorvishek.School;

public sealed class TryOutMediaInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TryOutMedia>().SingleInstance();
}
