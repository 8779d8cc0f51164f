using Autofac;

namespace Zorvishek.School.WorkDesk;

/// <summary>What opens behind the book on the desk.</summary>
public sealed class LearnedInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CompletedVideoViewState>().SingleInstance();
        builder.RegisterType<CompletedGamesViewState>().SingleInstance();
        builder.RegisterType<CompletedTestsViewState>().SingleInstance();
        builder.RegisterType<CompletedLessonsViewState>().SingleInstance();
        builder.RegisterType<TestResultsViewState>().SingleInstance();
    }
}
