using Autofac;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>What of the children's rooms lives as long as the program: their copies, and the clock of the trash.</summary>
public sealed class RoomTrashInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<RoomPaths>().SingleInstance();
        builder.RegisterType<RoomSaveFile>().SingleInstance();
        builder.RegisterType<RoomCopies>().SingleInstance();
        builder.RegisterType<RoomTrashSimulation>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterScene<RoomMiniGameInstaller>(SceneNames.MyRoom.GetDescription());
    }
}
