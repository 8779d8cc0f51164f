namespace Zorvishek.Engine.Frames;

/// <summary>Places in a frame to wait for, and how long the last one took. The frame loop releases the waiters.</summary>
public sealed class FrameTimes
{
    /// <summary>The length of a fixed step in seconds.</summary>
    public const float FixedStep = 0.02f;

    private readonly List<TaskCompletionSource> _asked = [];
    private readonly List<TaskCompletionSource> _nextFrame = [];
    private readonly List<TaskCompletionSource> _endOfFrame = [];
    private readonly List<TaskCompletionSource> _released = [];

    /// <summary>Seconds since the frame before.</summary>
    public float Delta { get; private set; }

    public long Count { get; private set; }

    /// <summary>The window is minimised.</summary>
    public bool AreUnseen { get; internal set; }

    internal bool SomebodyWaitsForTheEnd => _endOfFrame.Count > 0;

    /// <summary>Ends after the frame steps of the frame that follows the current one.</summary>
    public Task NextFrame(CancellationToken cancel) => Wait(_asked, cancel);

    /// <summary>Ends when the current frame has been drawn.</summary>
    public Task EndOfFrame(CancellationToken cancel) => Wait(_endOfFrame, cancel);

    public void Begin(float delta)
    {
        Delta = delta;
        Count++;
        // who asks from now on, a click for one, waits for the frame after this
        _nextFrame.AddRange(_asked);
        _asked.Clear();
    }

    public void ReleaseNextFrame() => Release(_nextFrame);

    public void ReleaseEndOfFrame() => Release(_endOfFrame);

    private static Task Wait(List<TaskCompletionSource> waiters, CancellationToken cancel)
    {
        var waiter = new TaskCompletionSource();
        waiters.Add(waiter);
        return cancel.CanBeCanceled ? waiter.Task.WaitAsync(cancel) : waiter.Task;
    }

    private void Release(List<TaskCompletionSource> waiters)
    {
        if (waiters.Count == 0)
            return;

        _released.AddRange(waiters);
        waiters.Clear();
        foreach (var waiter in _released)
            waiter.TrySetResult();
        _released.Clear();
    }
}
