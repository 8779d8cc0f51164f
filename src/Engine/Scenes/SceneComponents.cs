using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Scenes;

/// <summary>
/// Everything that a scene's container has made and that wants to hear of the scene's moments. Nothing else is kept, so
/// that what a list drops is gone.
/// </summary>
public sealed class SceneComponents
{
    private readonly HashSet<object> _known = new(ReferenceEqualityComparer.Instance);
    private readonly List<IStarted> _toStart = [];
    private readonly List<IFrameStep> _frame = [];
    private readonly List<IFixedStep> _fixed = [];
    private readonly List<IPausable> _pausable = [];

    public void Add(object component)
    {
        if (component is not (IStarted or IFrameStep or IFixedStep or IPausable) || !_known.Add(component))
            return;

        if (component is IStarted started)
            _toStart.Add(started);
        if (component is IFrameStep frame)
            _frame.Add(frame);
        if (component is IFixedStep fixedStep)
            _fixed.Add(fixedStep);
        if (component is IPausable pausable)
            _pausable.Add(pausable);
    }

    public void Remove(object component)
    {
        if (!_known.Remove(component))
            return;

        _toStart.Remove((component as IStarted)!);
        _frame.Remove((component as IFrameStep)!);
        _fixed.Remove((component as IFixedStep)!);
        _pausable.Remove((component as IPausable)!);
    }

    internal void Start()
    {
        while (_toStart.Count > 0)
        {
            var next = _toStart[0];
            _toStart.RemoveAt(0);
            Guarded(next, static c => c.OnStarted());
        }
    }

    internal void Frame() => Each(_frame, static c => c.OnFrame());

    internal void FixedStep() => Each(_fixed, static c => c.OnFixedStep());

    internal void Pause() => Each(_pausable, static c => c.OnPaused());

    internal void Resume() => Each(_pausable, static c => c.OnResumed());

    internal static void Guarded<T>(T component, Action<T> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Exception, e.ToString());
        }
    }

    private static void Each<T>(List<T> components, Action<T> hook)
    {
        // a hook may add components, which wait for their turn, or remove some
        var count = components.Count;
        for (var i = 0; i < count && i < components.Count; i++)
            Guarded(components[i], hook);
    }
}
