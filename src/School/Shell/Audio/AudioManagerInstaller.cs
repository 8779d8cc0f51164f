/*
 * Registers the sound configuration, the table of sounds, the channels, their manager and the
 * click sounds once for the container, so nested scopes share them.
 */
using Autofac;
using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>All sound of the program. It goes on when scenes change.</summary>
public sealed class AudioManagerInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(SoundConfig.School);
        builder.Register(_ => new SoundTable(Assets.At("sounds"))).SingleInstance();
        // Registered by their interfaces, the channels can reach both AudioManager, which takes
        // all ISoundChannel, and users of a single one such as RoomBrooming.
        builder.RegisterType<ChannelBackground>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<ChannelDictor>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<ChannelUI_Effects>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<ChannelButtons>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<ChannelVideo>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<AudioManager>().As<IAudioManager>().SingleInstance();
        builder.RegisterType<ClickSounds>().SingleInstance();
    }
}
