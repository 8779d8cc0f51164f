namespace Zorvishek.School.WebApi;

/// <summary>
/// Ends an exchange in which nothing moves any more. One that goes on, however slowly, may last as long as it likes.
/// </summary>
public sealed class SilenceWatch : IDisposable
{
    private const int Steps = 15;

    private readonly CancellationTokenSource _silence = new();
    private readonly Timer _timer;
    private int _quietSteps;

    public SilenceWatch(TimeSpan patience)
    {
        // a program that was halted has missed the steps, not the bytes
        _timer = new Timer(_ => Count(), null, patience / Steps, patience / Steps);
    }

    public static TimeSpan Patience => TimeSpan.FromSeconds(15);

    public CancellationToken Silence => _silence.Token;

    /// <summary>Nothing has moved for a third of the patience.</summary>
    public bool IsQuiet => Volatile.Read(ref _quietSteps) >= Steps / 3;

    /// <summary>Whoever waits has lost patience earlier.</summary>
    public void GiveUp() => _ = _silence.CancelAsync();

    /// <summary>Some bytes have come or gone.</summary>
    public void Heard() => Volatile.Write(ref _quietSteps, 0);

    /// <summary>Hears each piece that comes.</summary>
    /// <exception cref="AnswerTooLongException"/>
    public async Task Copy(Stream from, Stream to, CancellationToken cancel, long atMost = long.MaxValue)
    {
        var piece = new byte[65_536];
        while (await from.ReadAsync(piece, cancel) is > 0 and var length)
        {
            Heard();
            atMost -= length;
            if (atMost < 0)
                throw new AnswerTooLongException();
            await to.WriteAsync(piece.AsMemory(0, length), cancel);
        }
    }

    public void Dispose() => _timer.Dispose();

    private void Count()
    {
        if (Interlocked.Increment(ref _quietSteps) == Steps)
            _silence.Cancel();
    }
}

internal sealed class AnswerTooLongException() : IOException("The answer is too long.");
