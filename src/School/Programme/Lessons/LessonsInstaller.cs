/*
 * Registers the services of lessons and games with the container, some once for the program and
 * the rest once for each lifetime scope.
 */
using Autofac;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>What lessons and games need. A scene with services of its own gets bundles of those.</summary>
public sealed class LessonsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<MiniGameDataStorage>().SingleInstance();
        // One instance for all scopes, because it remembers the opening under way: with one per
        // scope, two games could open at once.
        builder.RegisterType<GameOpening>().SingleInstance();
        builder.RegisterType<GameServices>().InstancePerLifetimeScope();
        builder.RegisterType<LessonServices>().InstancePerLifetimeScope();
        builder.RegisterType<GameScenes>().As<IGameScenes>().InstancePerLifetimeScope();
        builder.RegisterType<LessonFactory>().As<ICoreFactory<ILesson>>().InstancePerLifetimeScope();
        builder.RegisterType<MiniGameFactory>().AsSelf().As<ICoreFactory<IMiniGame>>().InstancePerLifetimeScope();
    }
}
