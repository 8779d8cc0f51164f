using Autofac;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>What stands above all scenes: the curtain, the wheel and the messages.</summary>
public sealed class ShellInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Layout.AddWidgets(typeof(ShellInstaller));

        builder.RegisterType<RuntimeActionSetScreenRotation>().AsSelf().As<IDeskCanvas>().SingleInstance();
        builder.RegisterType<Curtain>().SingleInstance();
        builder.RegisterType<FadeLogic>().AsSelf().As<IFadeLogic>().SingleInstance();
        builder.RegisterType<LoadWheelLogic>().As<ILoadWheel>().SingleInstance();
        builder.RegisterType<PopUpPanel>(); // one for each who asks
        builder.RegisterType<PopUp>().AsSelf().As<IPopUp>().SingleInstance();
        builder.RegisterType<DamageNotice>().SingleInstance();
        builder.RegisterType<ClosedSchoolNotice>().SingleInstance();
        builder.RegisterType<ErrorSurroundings>().SingleInstance();
        builder.RegisterType<FullscreenVideoPopup>().SingleInstance();
        builder.RegisterType<SilentServer>().SingleInstance();
        builder.RegisterType<ConnectErrorPopUp>().AsSelf().As<IServerErrorPopUp>().SingleInstance();
    }
}
