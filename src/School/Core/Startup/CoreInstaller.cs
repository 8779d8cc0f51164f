using Autofac;

namespace Zorvishek.School.Core;

/// <param name="inEditor">The run begins in the content editor, which chooses its current objects itself.</param>
public sealed class CoreInstaller(bool inEditor) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CrashReports>().SingleInstance();
        builder.RegisterType<RecordServices>().SingleInstance();
        if (inEditor)
            builder.RegisterType<CurrentCoreAdmin>().AsImplementedInterfaces().SingleInstance();
        else
            builder.RegisterType<CurrentCore>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<UserKeeper>().SingleInstance();
    }
}
