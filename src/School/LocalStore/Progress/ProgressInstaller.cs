/*
 * Registers the parts that keep and send progress; those that hold state in memory are single
 * instances, while AccountTraces is created anew for each request to the container.
 */
using Autofac;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

public sealed class ProgressInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ProgressFile>().SingleInstance();
        builder.RegisterType<AccountTraces>();
        builder.RegisterType<UnsentTickets>().SingleInstance();
        builder.RegisterType<ProgressUploader>().SingleInstance();
        builder.RegisterType<ProgressManagerService>().AsSelf().As<IProgressManagerService>().SingleInstance();
    }
}
