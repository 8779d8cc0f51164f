using Autofac;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Window;

using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;

/// <summary>
/// One run of the program behind a window: its services, its scenes and the order of its frames. The window has one
/// run at a time; each test gets a run of its own.
/// </summary>
public sealed class ProgramRun : IDisposable
{
    private const float LongestFrame = 1 / 3f;

    private readonly ProgramWindow _window;
    private readonly IContainer _services;
    private readonly SceneComponents _components = new();
    private readonly ComponentTracker _tracker;
    private float _owedSteps;

    /// <summary>Only puts the services together: that takes a while and may happen on any thread.</summary>
    internal ProgramRun(ProgramWindow window, Clock clock, Action<ContainerBuilder> register)
    {
        _window = window;
        Clock = clock;
        _tracker = new ComponentTracker(_components);
        var builder = new ContainerBuilder();
        builder.RegisterInstance(window).ExternallyOwned();
        builder.Register(_ => window.Layers).SingleInstance().ExternallyOwned();
        builder.Register(_ => window.GraphicsDevice).ExternallyOwned();
        builder.RegisterInstance(clock).AsSelf().As<TimeProvider>();
        builder.RegisterInstance(Frames);
        builder.RegisterInstance(window.Trail);
        builder.RegisterInstance(MainThread);
        builder.RegisterInstance(_components).ExternallyOwned();
        builder.RegisterInstance(this).ExternallyOwned();
        builder.RegisterType<Random>().UsingConstructor().SingleInstance();
        builder.RegisterType<WidgetMotions>().SingleInstance();
        builder.RegisterType<Stage>(); // for what flies over all scenes
        builder.RegisterType<SceneLife>().SingleInstance();
        builder
            .Register(c => new Scenes(
                c.Resolve<ILifetimeScope>(),
                window.Layers,
                _tracker,
                c.Resolve<IEnumerable<SceneEntry>>()
            ))
            .SingleInstance();
        builder.RegisterModule(_tracker);
        register(builder);

        _services = builder.Build();
    }

    public Clock Clock { get; }
    public FrameTimes Frames { get; } = new();
    public MainThread MainThread { get; } = new();
    public Scenes Scenes => field ??= _services.Resolve<Scenes>();

    public T Get<T>()
        where T : notnull => _services.Resolve<T>();

    /// <summary>Makes the components of the whole run. The calling thread becomes the main one.</summary>
    internal void Open()
    {
        MainThread.Adopt();
        _tracker.MakeComponents(_services);
    }

    /// <summary>The window was minimised, or a test says so.</summary>
    public void Pause()
    {
        if (Frames.AreUnseen)
            return;
        Frames.AreUnseen = true;
        Each(static c => c.Pause());
        _window.ReleasePointer();
    }

    public void Resume()
    {
        if (!Frames.AreUnseen)
            return;
        Frames.AreUnseen = false;
        Each(static c => c.Resume());
    }

    public void Dispose()
    {
        Scenes.UnloadAll();
        Get<SceneLife>().Dispose();
        _services.Dispose();
        WidgetFrames.StopAll();
    }

    /// <summary>Everything of a frame before its drawing, in the order that all screens rely on.</summary>
    internal void Step(TimeSpan elapsed, Action pointerAndKeys)
    {
        // after a long halt, things go on from where they stood instead of jumping
        var delta = Math.Min((float)elapsed.TotalSeconds, LongestFrame);
        Frames.Begin(delta);

        Scenes.MakeChanges();
        MainThread.RunQueued();
        Each(static c => c.Start());
        SceneComponents.Guarded(pointerAndKeys, static input => input()); // a fault in a click ends that click

        for (_owedSteps += delta; _owedSteps >= FrameTimes.FixedStep; _owedSteps -= FrameTimes.FixedStep)
            Each(static c => c.FixedStep());
        Each(static c => c.Frame());
        WidgetFrames.Step(delta);

        Clock.Advance(elapsed);
        Frames.ReleaseNextFrame();
        MainThread.RunQueued();
    }

    private void Each(Action<SceneComponents> moment)
    {
        moment(_components);
        for (var i = 0; i < Scenes.All.Count; i++)
        {
            var scene = Scenes.All[i];
            if (scene.Layer.Visible)
                moment(scene.Components);
        }
    }
}
