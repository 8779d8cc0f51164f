using System.Collections.Concurrent;

namespace Zorvishek.Engine.Frames;

/// <summary>
/// Work for the main thread. Every await that began there comes back through this queue, which the frame loop
/// empties in order; any thread may post.
/// </summary>
public sealed class MainThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> _queue = new();
    private Thread? _thread;

    public bool IsCurrent => Thread.CurrentThread == _thread;

    /// <summary>Makes the calling thread the main one: awaits that begin on it resume on it.</summary>
    public void Adopt()
    {
        _thread = Thread.CurrentThread;
        SetSynchronizationContext(this);
    }

    public void Post(Action work) => _queue.Enqueue((static w => ((Action)w!)(), work));

    public override void Post(SendOrPostCallback d, object? state) => _queue.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }

        using var done = new ManualResetEventSlim();
        Exception? failure = null;
        Post(() =>
        {
            try
            {
                d(state);
            }
            catch (Exception e)
            {
                failure = e;
            }
            finally
            {
                done.Set();
            }
        });
        done.Wait();
        if (failure is not null)
            throw new InvalidOperationException("Work sent to the main thread failed.", failure);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>
    /// Runs what is queued, and what that work queues in turn: an await whose task is already done goes on in the same
    /// frame. Work that queues itself for ever is left for the next frame.
    /// </summary>
    public void RunQueued()
    {
        const int atMost = 100_000;
        for (var i = 0; i < atMost && _queue.TryDequeue(out var next); i++)
        {
            try
            {
                next.Work(next.State);
            }
            catch (Exception e)
            {
                ProgramLog.Write(LogKind.Exception, e.ToString());
            }
        }
    }
}
