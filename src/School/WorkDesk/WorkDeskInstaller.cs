using Autofac;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>The desk's scene, and what outlives a visit to it.</summary>
public sealed class WorkDeskInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Layout.AddWidgets(typeof(PageTurner));
        builder.RegisterType<CheckFirstLogin>().SingleInstance();
        builder.RegisterType<RoomLoadingTime>().SingleInstance();
        builder.RegisterType<RoadEnd>().As<IRoadEnd>().SingleInstance();
        builder.RegisterScene<GameWorkInstaller>(SceneNames.ZazoDuvaZado.GetDescription());
    }
}
