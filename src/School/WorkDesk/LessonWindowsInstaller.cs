using Autofac;

namespace Zorvishek.School.WorkDesk;

/// <summary>What opens over the road when a lesson is tapped.</summary>
public sealed class LessonWindowsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<GameLabelView>(); // one for each game
        builder.RegisterType<VideoLessonItem>();
        builder.RegisterType<LessonFilm>();
        builder.RegisterType<LessonPreviews>().SingleInstance();
        builder.RegisterType<GameLessonItem>();
        builder.RegisterType<CategoriesSoConfig>().SingleInstance();
        builder.RegisterType<LessonInfoView>().SingleInstance();
        builder.RegisterType<TestInfoView>().SingleInstance();
        builder.RegisterType<LockedGamePopup>().SingleInstance();
        builder.RegisterType<LockedByProgressPopup>().SingleInstance();
        builder.RegisterType<LessonWindows>().As<ILessonWindows>().SingleInstance();
        builder.RegisterType<WeekPreloadProgressBar>().SingleInstance();
    }
}
