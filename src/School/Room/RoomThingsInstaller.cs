using Autofac;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>A world with things in it, without the child's own room around them.</summary>
public sealed class RoomThingsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<WorldView>().SingleInstance();
        builder.Register(c => c.Resolve<WorldView>().Camera).ExternallyOwned();
        builder.RegisterType<StaticRenderManager>().SingleInstance();
        builder.RegisterType<RoomShadow>().As<IRoomShadow>().SingleInstance();
        builder
            .Register(c => new RoomSceneServices(
                c.Resolve<WorldView>().Root,
                c.ResolveOptional<Lazy<IRoomUI>>(),
                c.ResolveOptional<Lazy<IRoomBrooming>>()
            ))
            .SingleInstance();
        builder.RegisterType<RoomStore>().As<IRoomStore>().SingleInstance();
        builder.RegisterType<RoomGrid>().As<IRoomGrid>().SingleInstance();
        builder.RegisterType<RoomStorage>().As<IRoomStorage>().SingleInstance();
        builder.RegisterType<RoomLife>().As<IRoomLife>().SingleInstance();
        builder.Register(c =>
        {
            var (clock, simulation) = (c.Resolve<TimeProvider>(), c.Resolve<IRoomTrashSimulation>());
            return new LifeKind(RoomLifeType.Trash, id => new RoomTrash(id, clock, simulation));
        });
        builder.RegisterType<RoomTools>().SingleInstance();
        builder.RegisterType<RoomCamera>().AsSelf().As<IRoomCamera>().SingleInstance();
        builder.RegisterType<RoomRecorder>().SingleInstance();
    }
}
