using Autofac;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>The device's tree of lessons, and what fills it.</summary>
public sealed class LessonsOnDeviceInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<VideoProgressSaveLoadService>().SingleInstance();
        builder.RegisterType<UsersContentLocalDataSaveLoader>().SingleInstance();
        builder.RegisterType<LessonFiles>().As<ILessonFiles>().SingleInstance();
        builder.RegisterType<WeekPreloadController>().AsSelf().As<IWeekPreloadController>().SingleInstance();
    }
}
