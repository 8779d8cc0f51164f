using Autofac;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The way from the start of the program to its desk.</summary>
public sealed class SignInInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Layout.AddWidgets(typeof(UniversalInputField));

        builder.RegisterType<DipLink>().SingleInstance();
        builder.RegisterType<SessionEnd>().SingleInstance();
        builder.RegisterType<ProfileDraft>().SingleInstance();
        builder.RegisterType<ProfileDelivery>().SingleInstance();
        builder.RegisterGeneric(typeof(FormDraft<>)).SingleInstance();
        builder.RegisterType<SuitablePrograms>();
        builder.RegisterScene<SplashInstaller>(SceneNames.SplashScene.GetDescription());
        builder.RegisterScene<MainMenuInstaller>(SceneNames.MainMenu.GetDescription());
        builder.RegisterScene<GameSettingsInstaller>(SceneNames.GameSettings.GetDescription());
    }
}
