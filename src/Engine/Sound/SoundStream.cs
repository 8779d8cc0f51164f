using System.Collections.Concurrent;
using Microsoft.Xna.Framework.Audio;

namespace Zorvishek.Engine.Sound;

/// <summary>Decodes a long clip on a worker, always a little ahead of what is heard: music begins at once.</summary>
internal sealed class SoundStream(SoundClip clip, bool loops)
{
    private const int PartsASecond = 4;
    private const int PartsAhead = 8; // a slow frame must not be heard

    private readonly ConcurrentQueue<byte[]> _ready = new();
    private readonly int _partLength = clip.Form.Frequency / PartsASecond;
    private IEnumerator<byte[]>? _parts;
    private Task _decoding = Task.CompletedTask;
    private volatile bool _atEnd;

    /// <summary>Main thread, each frame.</summary>
    /// <returns>False once all is heard.</returns>
    public bool Feed(DynamicSoundEffectInstance instance)
    {
        while (_ready.TryDequeue(out var part))
            instance.SubmitBuffer(part);
        if (_atEnd)
            return instance.PendingBufferCount > 0 || !_ready.IsEmpty;

        if (_decoding.IsCompleted && instance.PendingBufferCount < PartsAhead)
            _decoding = Task.Run(DecodeNext);
        return true;
    }

    private void DecodeNext()
    {
        _parts ??= clip.DecodeParts(_partLength).GetEnumerator();
        if (_parts.MoveNext())
        {
            _ready.Enqueue(_parts.Current);
            return;
        }

        _parts.Dispose();
        _parts = null; // from the start again, without a gap
        _atEnd = !loops;
    }
}
