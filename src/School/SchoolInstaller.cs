using Autofac;
using Zorvishek.Engine;

namespace Zorvishek.School;

/// <summary>The services of the whole run and the scenes that can be loaded by name.</summary>
public sealed class SchoolInstaller(DataFolder data, DeviceProfile device) : Module
{
    public const string FirstScene = "TryOut";

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule(new DeviceInstaller(data, device));
        builder.RegisterScene<TryOutInstaller>("TryOut");
    }
}
