using Autofac;
using Zorvishek.Engine;

namespace Zorvishek.School.Core;

/// <param name="inEditor">The run begins in the content editor, which chooses its current objects itself.</param>
public sealed class CoreInstaller(bool inEditor) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // on a worker: lines written before are simply not held back
        Task.Run(() =>
                LoggerSettings.Instance = LoggerSettings.Load(
                    Assets.At("settings", "logger.json"),
                    typeof(CoreInstaller).Assembly.GetTypes()
                )
            )
            .Unawaited();
        builder.RegisterType<CrashReports>().SingleInstance();
        builder.RegisterType<RecordServices>().SingleInstance();
        builder.RegisterType<NotificationConsole>().SingleInstance();
        if (inEditor)
            builder.RegisterType<CurrentCoreAdmin>().AsImplementedInterfaces().SingleInstance();
        else
            builder.RegisterType<CurrentCore>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<UserKeeper>().SingleInstance();
    }
}
