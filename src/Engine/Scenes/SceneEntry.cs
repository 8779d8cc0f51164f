using Autofac;

namespace Zorvishek.Engine.Scenes;

/// <summary>A scene that can be loaded by its name.</summary>
public sealed record SceneEntry(string Name, Func<Module> Installer);

public static class SceneRegistration
{
    public static void RegisterScene<TInstaller>(this ContainerBuilder builder, string name)
        where TInstaller : Module, new() => builder.RegisterInstance(new SceneEntry(name, () => new TInstaller()));
}
