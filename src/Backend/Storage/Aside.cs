namespace Zorvishek.Backend.Storage;

/// <summary>Does what nobody waits for, one piece after another, and ends with the school.</summary>
public sealed class Aside(ILogger<Aside> log) : IAsyncDisposable
{
    private readonly CancellationTokenSource _end = new();
    private readonly Lock _planning = new();
    private Task _last = Task.CompletedTask;

    /// <param name="work">Looks at its token now and then.</param>
    public void Run(Action<CancellationToken> work)
    {
        lock (_planning)
            _last = _last.ContinueWith(_ => Try(work), TaskScheduler.Default);
    }

    public async ValueTask DisposeAsync()
    {
        await _end.CancelAsync();
        await _last;
        _end.Dispose();
    }

    private void Try(Action<CancellationToken> work)
    {
        try
        {
            if (!_end.IsCancellationRequested)
                work(_end.Token);
        }
        catch (Exception e) // the school goes on without it, and the next start tries again
        {
            log.LogError(e, "Work aside has failed.");
        }
    }
}
