namespace Zorvishek.Engine.Scenes;

/// <summary>The life of a scene: work started through it ends with the scene, and its failures are never silent.</summary>
public sealed class SceneLife : IDisposable
{
    private readonly CancellationTokenSource _ended = new();

    public SceneLife()
    {
        // a disposed source gives no token any more, yet late callers still ask for it
        Ended = _ended.Token;
    }

    public CancellationToken Ended { get; }

    /// <summary>Starts work that nobody awaits. Its failure is logged; its cancellation by the scene's end is expected.</summary>
    public async void Run(Func<CancellationToken, Task> work)
    {
        try
        {
            await work(Ended);
        }
        catch (OperationCanceledException) when (Ended.IsCancellationRequested) { }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Exception, e.ToString());
        }
    }

    public void Dispose()
    {
        if (Ended.IsCancellationRequested)
            return;

        _ended.Cancel();
        _ended.Dispose();
    }
}
