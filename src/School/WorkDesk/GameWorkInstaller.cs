using Autofac;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>The child's desk. What is registered later lies above.</summary>
public sealed class GameWorkInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterMusic(AudioBackground.ZazoDuvaZado);
        builder.RegisterType<CompletedLessonsCounter>().SingleInstance();
        builder.RegisterType<SwipeScreens>().SingleInstance();
        builder.RegisterType<LessonsRoadView>().SingleInstance();
        builder.RegisterType<ChildButton>().SingleInstance();
        builder.RegisterType<RemindCloud>().SingleInstance();
        builder.RegisterType<MyRoomView>().SingleInstance();
        builder.RegisterType<DailyAwardButton>().SingleInstance();
        builder.RegisterType<LearnedDoor>().SingleInstance();
        builder.RegisterType<ProgrammesDoor>().SingleInstance();
        builder.RegisterType<AdditionalCoursesController>().SingleInstance();
        builder.RegisterType<AdditionalLessonsRoadView>().SingleInstance();
        builder.RegisterType<SoundControlView>().SingleInstance();
        builder.RegisterType<AdditionalLessonInfoView>().SingleInstance();
        builder.RegisterModule<LessonWindowsInstaller>();
        builder.RegisterModule<LearnedInstaller>();
        builder.RegisterType<DailyAwards>().SingleInstance();

        // the child sees its tickets over the lesson's window, too
        builder.RegisterType<TicketsView>().SingleInstance();
        builder.RegisterType<ChildChooser>().SingleInstance();
        builder.RegisterType<ChangeUserPopup>().SingleInstance();
        builder.RegisterType<WhoStudies>().AsSelf().As<IChangeUserPopup>().SingleInstance();
        builder.RegisterType<CheckProfileAccessPopup>().SingleInstance();
        builder.RegisterType<TutorialsScreen>().SingleInstance();
        builder.RegisterType<ProgramChooserDetailedViewState>().SingleInstance();
        builder.RegisterType<LoadingPanel>().SingleInstance();
        builder.RegisterType<HintsManager>().SingleInstance();
        builder.RegisterType<DeskHints>().SingleInstance();
    }
}
