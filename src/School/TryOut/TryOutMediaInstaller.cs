/*
 * Registers the media try-out page with the main menu music, the sound controls and the page
 * links, each type as a single instance.
 */
using Autofac;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School;

public sealed class TryOutMediaInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterMusic(AudioBackground.MainMenu);
        builder.RegisterType<TryOutMedia>().SingleInstance();
        builder.RegisterType<SoundControlView>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}
