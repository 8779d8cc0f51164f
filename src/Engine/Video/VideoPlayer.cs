using System.Diagnostics;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Video;

/// <summary>
/// Plays a video from a file or a web address into a picture. All events come on the main thread, none after
/// <see cref="Stop"/>.
/// </summary>
public sealed class VideoPlayer(VideoLibrary library, MainThread mainThread, GraphicsDevice graphics)
    : IFrameStep,
        IPausable,
        IDisposable
{
    private const int OpeningTimeout = 20_000;

    /// <summary>So long without a frame, and the machine has slept or was too busy.</summary>
    private static readonly TimeSpan s_halt = TimeSpan.FromSeconds(1);

    private VideoShow? _show;
    private VideoFile? _file;
    private int _preparing;
    private bool _restsInBackground;
    private bool _returns;
    private double _startAt;
    private long _lastFrame;
    private float _volume = 1;
    private bool _muted;

    /// <summary>A path, a "file://" link or an http or https address.</summary>
    public string Url { get; set; } = "";

    /// <summary>Size and length are known, and <see cref="Play"/> starts without delay.</summary>
    public event Action? Prepared;

    /// <summary>The first frame since <see cref="Play"/> is on the surface.</summary>
    public event Action? FirstFrame;
    public event Action? Ended;

    /// <summary>It cannot be played, or not any further. The text is for the log.</summary>
    public event Action<string>? Failed;

    /// <summary>
    /// The picture on the graphics card, as large as the video. Kept until another video is prepared, and then empty
    /// until that one's first frame.
    /// </summary>
    public Texture2D? Surface { get; private set; }
    public Point Size => _file?.Size ?? Point.Zero;

    /// <summary>In seconds; 0 until prepared.</summary>
    public double Length => _file?.Length ?? 0;

    /// <summary>True from the first moment that really plays. A halt of the machine is no pause.</summary>
    public bool IsPlaying => _show is { State: ShowState.Playing } || _returns && _show is { State: ShowState.Opening };

    /// <summary>Seconds from the start. Setting it after the end leaves the player there, ready to play again.</summary>
    public double Time
    {
        get => _show?.Time ?? _startAt;
        set
        {
            value = Math.Clamp(value, 0, Length);
            if (_show is { State: ShowState.Over })
                End(_show);
            if (_show is null)
                _startAt = value;
            else
                _show.Time = value;
        }
    }

    public float Volume
    {
        get => _volume;
        set
        {
            _volume = Math.Clamp(value, 0, 1);
            _show?.SetSound(AudibleVolume);
        }
    }

    public bool IsMuted
    {
        get => _muted;
        set
        {
            _muted = value;
            _show?.SetSound(AudibleVolume);
        }
    }

    private float AudibleVolume => _muted ? 0 : _volume;

    /// <summary>Opens <see cref="Url"/>; ends in <see cref="Prepared"/> or <see cref="Failed"/>.</summary>
    public async void Prepare()
    {
        Stop();
        _file = null;
        var preparing = ++_preparing;
        try
        {
            var url = Url;
            var file = await Task.Run(() => VideoFile.Open(library, url, OpeningTimeout));
            if (preparing != _preparing)
                return;

            _file = file;
            if (Surface is null || Surface.Width != file.Size.X || Surface.Height != file.Size.Y)
            {
                Surface?.Dispose();
                Surface = new Texture2D(graphics, file.Size.X, file.Size.Y);
            }
            Surface.SetData(new byte[file.Size.X * file.Size.Y * 4]); // else it begins with the last film's last picture
            Prepared?.Invoke();
        }
        catch (Exception e)
        {
            if (preparing == _preparing)
                Failed?.Invoke(e.Message);
        }
    }

    public void Play()
    {
        if (_file is null)
            throw new InvalidOperationException("A video is prepared before it plays.");

        if (_show is { State: ShowState.Over })
            End(_show);
        if (_show is not null)
        {
            _show.Resume();
            return;
        }

        var show = new VideoShow(_file, _startAt, AudibleVolume);
        _startAt = 0;
        _show = show;
        show.Changed += state => mainThread.Post(() => OnChanged(show, state));
        show.Begin();
    }

    public void Pause() => _show?.Pause();

    /// <summary>Back to the start. What was prepared stays so.</summary>
    public void Stop()
    {
        _preparing++;
        _startAt = 0;
        if (_show is not null)
            End(_show);
    }

    void IFrameStep.OnFrame()
    {
        if (_lastFrame != 0 && Stopwatch.GetElapsedTime(_lastFrame) > s_halt)
            ReturnToLastPicture();
        _lastFrame = Stopwatch.GetTimestamp();
        if (_show is null || Surface is null || !_show.DrawTo(Surface))
            return;
        WidgetFrames.Redraw(); // the same surface, another picture
        if (_show.FramesDrawn == 1)
            FirstFrame?.Invoke();
    }

    /// <summary>A video does not run on while nobody can see it.</summary>
    void IPausable.OnPaused()
    {
        _restsInBackground = IsPlaying;
        if (_restsInBackground)
            Pause();
    }

    void IPausable.OnResumed()
    {
        if (_restsInBackground)
            _show?.Resume();
        _restsInBackground = false;
        _lastFrame = 0; // that was no halt
    }

    public void Dispose()
    {
        Stop();
        Surface?.Dispose();
        Surface = null;
    }

    private void OnChanged(VideoShow show, ShowState state)
    {
        if (show != _show)
            return; // stopped in the meantime

        show.Enter(state);
        if (state == ShowState.Over)
            Ended?.Invoke();
        if (state == ShowState.Broken)
        {
            End(show);
            Failed?.Invoke($"\"{_file!.Name}\" broke off.");
        }
    }

    /// <summary>
    /// The film's time has run on while nobody could see it, and the library has dropped all that came too late: the next
    /// picture that needs no earlier one may be half a minute away.
    /// </summary>
    private void ReturnToLastPicture()
    {
        if (_show is not { State: ShowState.Playing, IsHeld: false, FramesDrawn: > 0 } show)
            return;
        End(show);
        _startAt = show.DrawnAt;
        Play();
        _returns = true;
    }

    private void End(VideoShow show)
    {
        _show = null;
        _returns = false;
        Task.Run(show.Dispose); // waits for the library's threads
    }
}
