using Autofac;

namespace Zorvishek.School.Account;

public sealed class SplashInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SplashVideo>().SingleInstance();
        builder.RegisterType<CheckVersionWindowBase>().SingleInstance();
    }
}
