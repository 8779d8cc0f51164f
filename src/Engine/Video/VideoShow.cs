using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using LibVLCSharp.Shared;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.Video;

internal enum ShowState
{
    Opening,
    Playing,
    Paused,
    Over,
    Broken,
}

/// <summary>
/// One playing of a video, from its start to its end. The library calls back on threads of its own; frames pass through
/// two buffers, so that none is drawn half-made.
/// </summary>
internal sealed class VideoShow : IDisposable
{
    /// <summary>What a file that ends as it should may lack of its announced length.</summary>
    private const double Tolerance = 3;

    private readonly Lock _lock = new();
    private readonly MediaPlayer _player;
    private readonly double _length;
    private byte[] _shown;
    private byte[] _next;
    private bool _isNew;
    private bool _everShown;
    private double _time;
    private long _timeRead;
    private float _volume;

    public VideoShow(VideoFile file, double startAt, float volume)
    {
        _length = file.Length;
        _time = startAt;
        _volume = volume;
        var (width, height) = file.Size;
        _shown = GC.AllocateUninitializedArray<byte>(width * height * 4, pinned: true);
        _next = GC.AllocateUninitializedArray<byte>(width * height * 4, pinned: true);

        using var media = new Media(file.Library, file.Address);
        media.AddOption(string.Create(CultureInfo.InvariantCulture, $":start-time={startAt:F3}"));
        _player = new MediaPlayer(media);
        _player.SetVideoFormat("RGBA", (uint)width, (uint)height, (uint)width * 4);
        _player.SetVideoCallbacks(OnFrameWanted, null, OnFrameShown);
        _player.Playing += OnPlaying;
        _player.Paused += OnPaused;
        _player.EndReached += OnEndReached;
        _player.EncounteredError += OnError;
        _player.TimeChanged += OnTimeChanged;
    }

    /// <summary>Comes on any thread.</summary>
    public event Action<ShowState>? Changed;

    public ShowState State { get; private set; }
    public int FramesDrawn { get; private set; }

    /// <summary>It is to stand still, though the library may not have come to it yet.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Where the last picture stands that was seen.</summary>
    public double DrawnAt { get; private set; }

    /// <summary>The library tells the time four times a second; in between it goes on by itself.</summary>
    public double Time
    {
        get
        {
            lock (_lock)
            {
                var since = State == ShowState.Playing ? Stopwatch.GetElapsedTime(_timeRead).TotalSeconds : 0;
                return State == ShowState.Over ? _length : Math.Min(_time + since, _length);
            }
        }
        set
        {
            SetClock(value);
            _player.Time = (long)(value * 1000);
        }
    }

    public void Begin()
    {
        if (!_player.Play())
            Changed?.Invoke(ShowState.Broken);
    }

    /// <summary>Before the first frame it waits for that: a paused video shows a picture.</summary>
    public void Pause()
    {
        IsHeld = true;
        if (FramesDrawn > 0)
            _player.SetPause(true);
    }

    public void Resume()
    {
        IsHeld = false;
        _player.SetPause(false);
    }

    public void SetSound(float volume)
    {
        _volume = volume;
        _player.Volume = (int)Math.Round(volume * 100);
    }

    /// <summary>Main thread. What was asked for before it played gets through only now.</summary>
    public void Enter(ShowState state)
    {
        SetClock(Time);
        State = state;
        if (state == ShowState.Playing)
            SetSound(_volume);
    }

    /// <returns>Whether there was a new frame.</returns>
    public bool DrawTo(Texture2D surface)
    {
        lock (_lock)
        {
            if (!_isNew)
                return false;
            surface.SetData(_shown);
            _isNew = false;
        }
        DrawnAt = Time;

        if (++FramesDrawn == 1 && IsHeld)
            _player.SetPause(true);
        return true;
    }

    public void Dispose()
    {
        _player.Stop();
        // the library keeps whoever still listens, and with it the two buffers, even after its own end
        _player.Playing -= OnPlaying;
        _player.Paused -= OnPaused;
        _player.EndReached -= OnEndReached;
        _player.EncounteredError -= OnError;
        _player.TimeChanged -= OnTimeChanged;
        _player.Dispose();
    }

    /// <summary>A lost connection ends a video like its last frame does.</summary>
    private bool EndedEarly => !_everShown || Time < _length - Tolerance;

    private void SetClock(double time)
    {
        lock (_lock)
        {
            _time = time;
            _timeRead = Stopwatch.GetTimestamp();
        }
    }

    private void OnPlaying(object? sender, EventArgs e) => Changed?.Invoke(ShowState.Playing);

    private void OnPaused(object? sender, EventArgs e) => Changed?.Invoke(ShowState.Paused);

    private void OnEndReached(object? sender, EventArgs e) =>
        Changed?.Invoke(EndedEarly ? ShowState.Broken : ShowState.Over);

    private void OnError(object? sender, EventArgs e) => Changed?.Invoke(ShowState.Broken);

    private void OnTimeChanged(object? sender, MediaPlayerTimeChangedEventArgs e) => SetClock(e.Time / 1000.0);

    private IntPtr OnFrameWanted(IntPtr opaque, IntPtr planes)
    {
        Marshal.WriteIntPtr(planes, Marshal.UnsafeAddrOfPinnedArrayElement(_next, 0));
        return IntPtr.Zero;
    }

    private void OnFrameShown(IntPtr opaque, IntPtr picture)
    {
        lock (_lock)
        {
            (_shown, _next) = (_next, _shown);
            _everShown = true;
            // the library goes on showing the picture at which it has paused
            _isNew |= State != ShowState.Paused || !_shown.AsSpan().SequenceEqual(_next);
        }
    }
}
