using Autofac;

namespace Zorvishek.School;

public sealed class TryOutInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<TryOutForms>().SingleInstance();
    }
}
