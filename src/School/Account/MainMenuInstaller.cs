using Autofac;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The scene in which a parent signs in.</summary>
public sealed class MainMenuInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterMusic(AudioBackground.MainMenu);
        builder.RegisterType<AfterSignIn>().SingleInstance();
        builder.RegisterType<NewChild>().SingleInstance();
        builder.RegisterType<SignOut>();
        builder.RegisterType<LoginAppleViewState>();
        builder.RegisterType<RussianEmailRule>();
        builder.RegisterType<Registration>().SingleInstance();
        builder.RegisterType<SignInLand>().SingleInstance();
        builder.RegisterType<ChooseUserViewState>().SingleInstance();
        builder.RegisterType<LoginWebViewState>().SingleInstance();
        builder.RegisterType<SendPasswordViewState>().SingleInstance();
        builder.RegisterType<PasswordRecoveryEmailSendPanel>().SingleInstance();
        builder.RegisterType<ChangePasswordViewState>().SingleInstance();
        builder.RegisterType<RegisterWebViewState>().SingleInstance();
        builder.RegisterType<AgreeLicenseWindowPopup>().SingleInstance();
        builder.RegisterType<LicenseViewState>().SingleInstance();
        builder.RegisterType<PolicyViewState>().SingleInstance();
        builder.RegisterType<LoginGuestViewState>().SingleInstance();
        builder.RegisterType<RegistrationDoneViewState>().SingleInstance();
        builder.RegisterType<AddFirstChildViewState>().SingleInstance();
        builder.RegisterType<RegistrationEditAlert>().SingleInstance();
        builder.RegisterType<RegisterFinishViewState>().SingleInstance();
        builder.RegisterType<FirstChildCall>().SingleInstance();
    }
}
