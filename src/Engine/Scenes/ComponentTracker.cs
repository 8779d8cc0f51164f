using Autofac;
using Autofac.Core;
using Autofac.Core.Lifetime;
using Autofac.Core.Registration;
using Autofac.Core.Resolving.Pipeline;
using Zorvishek.Engine.Frames;
using Module = Autofac.Module;

namespace Zorvishek.Engine.Scenes;

/// <summary>
/// Watches the run's container and the scopes of its scenes. What a scope makes hears of the moments of its scene;
/// what is registered as a single instance is made together with it.
/// </summary>
internal sealed class ComponentTracker(SceneComponents run) : Module
{
    private List<IComponentRegistration>? _watched = [];

    /// <summary>Opens the scope of a scene. The container hands our watch down to all inner scopes, hence one for all.</summary>
    public ILifetimeScope Open(ILifetimeScope parent, SceneComponents components, Action<ContainerBuilder> register)
    {
        _watched = [];
        return parent.BeginLifetimeScope(tag: components, register);
    }

    /// <summary>
    /// Hidden windows listen from the start, so every component is made now, in the order of its registration.
    /// </summary>
    public List<object> MakeComponents(IComponentContext services)
    {
        var registrations = _watched ?? [];
        _watched = null;

        List<object> made = [];
        foreach (var registration in registrations)
        {
            var service = registration.Services.First();
            var target = services
                .ComponentRegistry.ServiceRegistrationsFor(service)
                .First(r => r.Registration == registration);
            var component = services.ResolveComponent(new ResolveRequest(service, target, []));
            if (!made.Contains(component))
                made.Add(component);
        }

        foreach (var component in made)
        {
            if (component is ICreated created)
                created.OnCreated();
        }
        return made;
    }

    protected override void AttachToComponentRegistration(
        IComponentRegistryBuilder registry,
        IComponentRegistration registration
    )
    {
        if (registration.Target != registration)
            return; // only stands for one of the scope above, which makes and tracks it

        if (registration.Sharing == InstanceSharing.Shared && registration.Lifetime is not CurrentScopeLifetime)
            _watched?.Add(registration);
        registration.PipelineBuilding += (_, pipeline) => pipeline.Use(PipelinePhase.Activation, Track);
    }

    private void Track(ResolveRequestContext context, Action<ResolveRequestContext> next)
    {
        next(context);
        if (!context.NewInstanceActivated || context.Instance is not { } made)
            return;

        var components = ComponentsOf(context.ActivationScope, out var isOwned);
        components.Add(made);
        if (isOwned)
            context.ActivationScope.CurrentScopeEnding += (_, _) => components.Remove(made);
    }

    /// <summary>What is <see cref="Autofac.Features.OwnedInstances.Owned{T}"/> has a small scope of its own within its scene's.</summary>
    private SceneComponents ComponentsOf(ISharingLifetimeScope scope, out bool isOwned)
    {
        isOwned = false;
        while (scope.Tag != LifetimeScope.RootTag && scope.ParentLifetimeScope is { } around)
        {
            if (scope.Tag is SceneComponents scene)
                return scene;
            isOwned = true;
            scope = around;
        }
        return run;
    }
}
