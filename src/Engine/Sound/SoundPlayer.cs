namespace Zorvishek.Engine.Sound;

/// <summary>
/// Plays one clip, and short ones over it. When a clip is over is told by the program's clock, with or without
/// loudspeakers. Main thread only.
/// </summary>
public sealed class SoundPlayer(ISoundOutput output, TimeProvider clock) : IDisposable
{
    private readonly List<(ISound Sound, long End)> _oneShots = [];
    private ISound? _sound;
    private SoundClip? _playing;
    private long _started;
    private TimeSpan? _pausedAt;
    private float _volume = 1;
    private bool _muted;

    /// <summary>What the next <see cref="Play"/> plays.</summary>
    public SoundClip? Clip { get; set; }

    /// <summary>Begins again without a gap until it is stopped.</summary>
    public bool Loops { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get => _volume;
        set
        {
            _volume = Math.Clamp(value, 0, 1);
            Apply();
        }
    }

    public bool IsMuted
    {
        get => _muted;
        set
        {
            _muted = value;
            Apply();
        }
    }

    /// <summary>The clip sounds now; a paused one does not.</summary>
    public bool IsPlaying => _playing is not null && _pausedAt is null && !IsOver;

    /// <summary>The clip has sounded to its end, and nothing else was asked for since.</summary>
    public bool IsOver =>
        _playing is { } clip && !Loops && _pausedAt is null && clock.GetElapsedTime(_started) >= clip.Length;

    /// <summary>How far the clip is; its length once it is over.</summary>
    public TimeSpan Time
    {
        get
        {
            if (_playing is null)
                return TimeSpan.Zero;
            var time = _pausedAt ?? clock.GetElapsedTime(_started);
            if (time < _playing.Length)
                return time;
            return Loops ? TimeSpan.FromTicks(time.Ticks % _playing.Length.Ticks) : _playing.Length;
        }
    }

    /// <summary>Plays the clip from its start, instead of what it played before.</summary>
    public void Play()
    {
        // the loudspeakers are a moment behind the clock: what is over may sound out
        if (!IsOver)
            _sound?.Stop();

        _sound = null;
        _playing = Clip;
        _pausedAt = null;
        if (Clip is null)
            return;
        _started = clock.GetTimestamp();
        _sound = output.Start(Clip, AudibleVolume, Loops);
    }

    /// <summary>Plays a clip over everything else that sounds here.</summary>
    public void PlayOneShot(SoundClip clip)
    {
        var now = clock.GetTimestamp();
        _oneShots.RemoveAll(shot => shot.End <= now);
        var length = (long)(clip.Length.TotalSeconds * clock.TimestampFrequency);
        _oneShots.Add((output.Start(clip, AudibleVolume, loops: false), now + length));
    }

    /// <summary>Keeps the place in the clip for <see cref="Resume"/>.</summary>
    public void Pause()
    {
        if (!IsPlaying)
            return;
        _pausedAt = clock.GetElapsedTime(_started);
        _sound?.Pause();
    }

    public void Resume()
    {
        if (_pausedAt is not { } place)
            return;
        _started = clock.GetTimestamp() - (long)(place.TotalSeconds * clock.TimestampFrequency);
        _pausedAt = null;
        _sound?.Resume();
    }

    /// <summary>Silence, also for what sounds over the clip.</summary>
    public void Stop()
    {
        _sound?.Stop();
        _sound = null;
        _playing = null;
        _pausedAt = null;
        foreach (var shot in _oneShots)
            shot.Sound.Stop();
        _oneShots.Clear();
    }

    void IDisposable.Dispose() => Stop();

    private float AudibleVolume => _muted ? 0 : _volume;

    private void Apply()
    {
        if (_sound is not null)
            _sound.Volume = AudibleVolume;
        foreach (var shot in _oneShots)
            shot.Sound.Volume = AudibleVolume;
    }
}
