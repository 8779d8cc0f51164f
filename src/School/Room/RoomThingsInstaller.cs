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
                c.ResolveOptional<Lazy<IRoomBrooming>>(),
                c.ResolveOptional<Lazy<IRoomVFXPool>>(),
                c.ResolveOptional<Lazy<IRoomAudio>>()
            ))
            .SingleInstance();
        builder.RegisterType<RoomStore>().As<IRoomStore>().SingleInstance();
        builder.RegisterType<RoomGrid>().As<IRoomGrid>().SingleInstance();
        builder.RegisterType<RoomStorage>().As<IRoomStorage>().SingleInstance();
        builder.RegisterType<RoomLife>().As<IRoomLife>().SingleInstance();
        builder.RegisterType<LifeServices>().SingleInstance();
        Lives(RoomLifeType.Dog, (id, services) => new RoomDog(id, services));
        Lives(RoomLifeType.Cat, (id, services) => new RoomCat(id, services));
        Lives(RoomLifeType.Bird, (id, services) => new RoomBird(id, services));
        Lives(RoomLifeType.Fish, (id, services) => new RoomFish(id, services));
        Lives(RoomLifeType.Flower, (id, services) => new RoomFlower(id, services));
        Lives(RoomLifeType.Messable, (id, services) => new RoomMessable(id, services));
        Lives(RoomLifeType.Ball, (id, services) => new RoomBall(id, services));
        builder.Register(c =>
        {
            var (clock, simulation) = (c.Resolve<TimeProvider>(), c.Resolve<IRoomTrashSimulation>());
            return new LifeKind(RoomLifeType.Trash, id => new RoomTrash(id, clock, simulation));
        });
        builder.RegisterType<RoomTools>().SingleInstance();
        builder.RegisterType<RoomCamera>().AsSelf().As<IRoomCamera>().SingleInstance();
        builder.RegisterType<RoomRecorder>().SingleInstance();

        void Lives(RoomLifeType type, Func<int, LifeServices, IRoomObjectLife> make) =>
            builder.Register(c =>
            {
                var services = c.Resolve<LifeServices>();
                return new LifeKind(type, id => make(id, services));
            });
    }
}
