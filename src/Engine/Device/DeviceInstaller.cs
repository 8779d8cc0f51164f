using Autofac;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Video;
using Zorvishek.Engine.Window;

namespace Zorvishek.Engine.Device;

/// <summary>What the whole run keeps and asks of the machine.</summary>
public sealed class DeviceInstaller(DataFolder data, DeviceProfile profile) : Module
{
    /// <summary>The link with which the system opened the program.</summary>
    public string LaunchLink { get; init; } = "";

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(data).ExternallyOwned(); // it stays claimed until the last file is written
        builder.RegisterInstance(profile);
        builder.RegisterType<Settings>().As<ISettings>().SingleInstance();
        builder.RegisterType<Secrets>().As<ISecrets>().SingleInstance();
        builder.RegisterType<Network>().AsSelf().As<INetwork>().SingleInstance();
        builder.RegisterType<SystemPrograms>().As<ISystemPrograms>().SingleInstance();
        builder.RegisterType<Device>().As<IDevice>().SingleInstance();
        builder.RegisterType<DeepLinks>().WithParameter(TypedParameter.From(LaunchLink)).SingleInstance();
        builder.RegisterType<Clipboard>().As<IClipboard>().SingleInstance();
        builder.RegisterType<FileDialogs>().As<IFileDialogs>().SingleInstance();
        builder
            .Register(c => new DesktopNotices(c.Resolve<ProgramWindow>().Window.Title))
            .As<INoticeBoard>()
            .SingleInstance();
        builder.RegisterType<Loudspeakers>().As<ISoundOutput>().SingleInstance();
        builder.RegisterType<SoundPlayer>();
        builder.RegisterType<VideoLibrary>().SingleInstance();
        builder.RegisterType<VideoPlayer>();
        builder.RegisterType<SystemNotices>().As<ISystemNotices>().SingleInstance();
    }
}
