using Autofac;
using Zorvishek.Engine;

namespace Zorvishek.School;

/// <summary>The services of the whole run and the scenes that can be loaded by name.</summary>
public sealed class SchoolInstaller(DataFolder data) : Module
{
    public const string FirstScene = "TryOut";

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(data);
        builder.RegisterScene<TryOutInstaller>("TryOut");
    }
}
