using Microsoft.Xna.Framework.Audio;

namespace Zorvishek.Engine.Sound;

/// <summary>A sound on its way through the loudspeakers. What was asked for before its samples were there holds.</summary>
internal sealed class SpeakerSound : ISound, IDisposable
{
    private SoundEffect? _effect;
    private SoundStream? _stream;
    private SoundEffectInstance? _instance;
    private float _volume;
    private bool _isPaused;
    private bool _isStopped;

    public bool Loops { get; init; }

    public float Volume
    {
        set
        {
            _volume = value;
            if (_instance is not null)
                _instance.Volume = value;
        }
    }

    public void Begin(SoundEffect effect)
    {
        _effect = effect;
        _instance = effect.CreateInstance();
        _instance.IsLooped = Loops;
        _instance.Volume = _volume;
        if (_isStopped)
            return;
        _instance.Play();
        if (_isPaused)
            _instance.Pause();
    }

    public void Begin(SoundStream stream, SoundForm form)
    {
        _stream = stream;
        _instance = new DynamicSoundEffectInstance(form.Frequency, (AudioChannels)form.Channels) { Volume = _volume };
    }

    /// <returns>False once it is over.</returns>
    public bool Continue()
    {
        if (_isStopped || _instance is null)
            return false;
        if (_stream is null)
            return _instance.State != SoundState.Stopped;

        var stream = (DynamicSoundEffectInstance)_instance;
        if (!_stream.Feed(stream))
            return false;
        if (stream is { State: SoundState.Stopped, PendingBufferCount: > 0 } && !_isPaused)
            stream.Play();
        return true;
    }

    public void Pause()
    {
        _isPaused = true;
        _instance?.Pause();
    }

    public void Resume()
    {
        _isPaused = false;
        _instance?.Resume();
    }

    public void Stop()
    {
        _isStopped = true;
        _instance?.Stop();
    }

    /// <summary>When the program closes, whoever plays it may still stop it afterwards.</summary>
    public void Dispose()
    {
        _instance?.Dispose();
        _instance = null;
        _effect?.Dispose();
    }
}
