using Autofac;
using Zorvishek.Engine.Forms;

namespace Zorvishek.Engine.Scenes;

/// <summary>A loaded scene: its services, its life and the layer that shows it.</summary>
public sealed class Scene
{
    internal Scene(string name, ILifetimeScope services, Layer layer, SceneComponents components)
    {
        Name = name;
        Services = services;
        Layer = layer;
        Components = components;
        Life = services.Resolve<SceneLife>();
    }

    public string Name { get; }
    public ILifetimeScope Services { get; }

    /// <summary>Hiding it lets the scene rest: its steps and pause notices stop, its waits and events go on.</summary>
    public Layer Layer { get; }

    public SceneLife Life { get; }

    internal SceneComponents Components { get; }

    public T Get<T>()
        where T : notnull => Services.Resolve<T>();

    /// <summary>Whatever fails in it, the scene goes: else its picture would lie over all that comes.</summary>
    internal void Unload()
    {
        SceneComponents.Guarded(Life, life => life.Dispose()); // its work ends before what it works on is gone
        SceneComponents.Guarded(Services, services => services.Dispose());
        Layer.Dispose();
    }
}
