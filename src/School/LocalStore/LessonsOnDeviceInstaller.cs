/*
 * Registers the device's services as single instances, so that all who ask for one share its
 * state. Nothing is built here: Autofac makes each when it is first asked for, and the stopwatch
 * listens to child and device only from then on.
 */
using Autofac;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>The device's tree of lessons, and what fills it.</summary>
public sealed class LessonsOnDeviceInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<VideoProgressSaveLoadService>().SingleInstance();
        builder.RegisterType<UsersContentLocalDataSaveLoader>().SingleInstance();
        builder.RegisterType<FilesLoader>().SingleInstance();
        builder.RegisterType<OfflineController>().As<IOfflineController>().SingleInstance();
        builder.RegisterType<OfflineWeeksKeeper>().SingleInstance();
        builder.RegisterType<LessonFiles>().As<ILessonFiles>().SingleInstance();
        // One object under both types, so callers of the class and of the interface see the same
        // state.
        builder.RegisterType<WeekPreloadController>().AsSelf().As<IWeekPreloadController>().SingleInstance();
        builder.Register(Stopwatch).SingleInstance();
    }

    private static SpendTimePlaying Stopwatch(IComponentContext services)
    {
        // Resolved before the lambda, as Autofac's context can't be used once this method has
        // returned.
        var scenes = services.Resolve<Scenes>();
        return new(
            services.Resolve<ICurrentCoreGetter<IChild>>(),
            () => scenes.ActiveName,
            services.Resolve<ApiService>(),
            services.Resolve<ISettings>(),
            services.Resolve<IDevice>(),
            services.Resolve<TimeProvider>()
        );
    }
}
