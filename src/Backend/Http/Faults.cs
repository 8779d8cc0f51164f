namespace Zorvishek.Backend.Http;

/// <summary>
/// Something that goes wrong on purpose, for tests and for work on screens. It strikes the endpoint
/// <see cref="Key"/>, every path that begins with <see cref="Path"/>, or without both everything.
/// </summary>
public sealed record Fault
{
    public int? Key { get; init; }
    public string? Path { get; init; }

    /// <summary>How many requests it strikes. The client sends a failed request once more.</summary>
    public int Times { get; init; } = int.MaxValue;

    public TimeSpan Delay { get; init; }

    /// <summary>The request waits for it: so a test, not a busy machine, decides what comes first.</summary>
    public Task Until { get; init; } = Task.CompletedTask;

    /// <summary>Answers so without doing the work; 503 means maintenance to the client.</summary>
    public int? Status { get; init; }
    public string Text { get; init; } = "Что-то пошло не так. Попробуйте ещё раз.";

    /// <summary>Answers with this page or JSON, as a hotel's network does until somebody signs in there.</summary>
    public string? Page { get; init; }

    /// <summary>Ends the connection without doing the work.</summary>
    public bool Drop { get; init; }

    /// <summary>Does the work, then ends the connection after so many bytes of the answer.</summary>
    public int? CutAfter { get; init; }

    /// <summary>Lets the answer trickle.</summary>
    public int? BytesPerSecond { get; init; }
}

public sealed class Faults
{
    private readonly Lock _lock = new();
    private List<(Fault Fault, int Left)> _faults = [];

    public void Add(Fault fault)
    {
        lock (_lock)
            _faults = [.. _faults, (fault, fault.Times)];
    }

    public void Clear()
    {
        lock (_lock)
            _faults = [];
    }

    /// <summary>The first fault that strikes this request, or none.</summary>
    internal Fault? Strike(int key, PathString path)
    {
        if (_faults.Count == 0 || path == "/switches") // or a fault that strikes everything could not be taken back
            return null;
        lock (_lock)
        {
            var index = _faults.FindIndex(entry =>
                entry.Left > 0
                && (entry.Fault.Key is null || entry.Fault.Key == key)
                && (entry.Fault.Path is null || path.Value!.StartsWith(entry.Fault.Path, StringComparison.Ordinal))
            );
            if (index < 0)
                return null;
            var (fault, left) = _faults[index];
            _faults[index] = (fault, left - 1);
            return fault;
        }
    }
}

/// <summary>Lets an answer trickle or breaks it off.</summary>
internal sealed class FaultyStream(Stream inner, Fault fault, Action abort) : Stream
{
    private int _left = fault.CutAfter ?? int.MaxValue;

    public override bool CanRead => false;
    public override bool CanSeek => false;
    public override bool CanWrite => true;
    public override long Length => throw new NotSupportedException();
    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public override async ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancel = default)
    {
        while (buffer.Length > 0)
        {
            var step = Math.Min(buffer.Length, _left);
            if (fault.BytesPerSecond is { } speed)
            {
                step = Math.Min(step, Math.Max(1, speed / 20));
                await Task.Delay(TimeSpan.FromSeconds((double)step / speed), cancel);
            }

            await inner.WriteAsync(buffer[..step], cancel);
            buffer = buffer[step..];
            _left -= step;
            if (_left > 0)
                continue;

            await inner.FlushAsync(cancel);
            abort();
            throw new IOException("The answer was cut on purpose.");
        }
    }

    public override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken cancel) =>
        WriteAsync(buffer.AsMemory(offset, count), cancel).AsTask();

    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override Task FlushAsync(CancellationToken cancel) => inner.FlushAsync(cancel);

    public override void Flush() { }

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();
}
