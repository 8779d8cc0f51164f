namespace Zorvishek.Engine;

/// <summary>Places in a frame to wait for, and how long the last one took. The frame loop releases the waiters.</summary>
public sealed class FrameTimes
{
    /// <summary>The length of a fixed step in seconds.</summary>
    public const float FixedStep = 0.02f;

    private List<TaskCompletionSource> _nextFrame = [];
    private List<TaskCompletionSource> _endOfFrame = [];

    /// <summary>Seconds since the frame before.</summary>
    public float Delta { get; private set; }

    public long Count { get; private set; }

    public Task NextFrame(CancellationToken cancel) => Wait(_nextFrame, cancel);

    /// <summary>Ends when the current frame has been drawn.</summary>
    public Task EndOfFrame(CancellationToken cancel) => Wait(_endOfFrame, cancel);

    public void Begin(float delta)
    {
        Delta = delta;
        Count++;
    }

    public void ReleaseNextFrame() => Release(ref _nextFrame);

    public void ReleaseEndOfFrame() => Release(ref _endOfFrame);

    private static Task Wait(List<TaskCompletionSource> waiters, CancellationToken cancel)
    {
        var waiter = new TaskCompletionSource();
        waiters.Add(waiter);
        return cancel.CanBeCanceled ? waiter.Task.WaitAsync(cancel) : waiter.Task;
    }

    private static void Release(ref List<TaskCompletionSource> waiters)
    {
        if (waiters.Count == 0)
            return;

        var released = waiters;
        waiters = [];
        foreach (var waiter in released)
            waiter.TrySetResult();
    }
}
