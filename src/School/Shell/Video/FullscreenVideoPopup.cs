using Microsoft.Xna.Framework.Input;
using Myra.Events;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Shell;

/// <summary>How a video was left.</summary>
public enum VideoEnd
{
    Watched,
    Skipped,

    /// <summary>It never played, or broke off.</summary>
    Failed,
}

/// <summary>Plays a video over everything else, which is silent meanwhile. There is one for the whole run.</summary>
public sealed class FullscreenVideoPopup : IFrameStep, IPausable, IDisposable
{
    private const string VimeoRequiredLinkPart = "vimeo";
    private const float SendSpentTimeSecondsOnServerAfter = 60;

    private readonly Layers _layers;
    private readonly FrameTimes _frames;
    private readonly VideoPlayer _videoPlayer;
    private readonly ApiService _api;
    private readonly IChannelVideo _channelVideo;
    private readonly ILoadWheel _wheel;
    private readonly IDevice _device;
    private readonly RuntimeActionSetScreenRotation _rotation;
    private readonly SpendTimePlaying _spendTimePlaying;

    private Widget? _content; // made for the first video
    private PictureBox _videoSurface = null!;
    private PictureBox _waiting = null!;
    private VideoControls _controls = null!;
    private TaskCompletionSource<VideoEnd>? _ended;
    private Action<float>? _videoPausedOrStopped;
    private float _startVideoSliderValue;
    private bool _isAway;
    private bool _goesOnLater;
    private float? _untilReport; // none while the video stands still

    public FullscreenVideoPopup(
        Layers layers,
        FrameTimes frames,
        VideoPlayer videoPlayer,
        ApiService api,
        IChannelVideo channelVideo,
        ILoadWheel wheel,
        IDevice device,
        RuntimeActionSetScreenRotation rotation,
        SpendTimePlaying spendTimePlaying
    )
    {
        _layers = layers;
        _frames = frames;
        _videoPlayer = videoPlayer;
        _api = api;
        _channelVideo = channelVideo;
        _wheel = wheel;
        _device = device;
        _rotation = rotation;
        _spendTimePlaying = spendTimePlaying;

        videoPlayer.Prepared += OnPrepared;
        videoPlayer.FirstFrame += () => _waiting.Visible = false;
        videoPlayer.Ended += () => StopVideoAndHide(VideoEnd.Watched);
        videoPlayer.Failed += OnErrorReceived;
        api.OnMaintenance += TryToStopVideoAndHideByServerError;
    }

    public bool IsShown => _ended is not null;

    /// <summary>Where the video is, as a share of its length.</summary>
    private float Position =>
        _videoPlayer.Length > 0 ? (float)(_videoPlayer.Time / _videoPlayer.Length) : _startVideoSliderValue;

    /// <summary>Plays a file's link or a page of the video host. Ends when the player has closed again.</summary>
    /// <param name="eventType">Reported to the usage statistics afterwards; nothing reports nothing.</param>
    public async Task<VideoEnd> LoadVideo(
        string url,
        string eventType = "",
        params IReadOnlyList<(string Param, string Value)> parametrs
    )
    {
        if (string.IsNullOrWhiteSpace(url))
        {
            Logger.LogError("URL is NULL");
            return VideoEnd.Failed;
        }

        Logger.Log($"[FullscreenVideoPopup] LOAD_VIDEO started - event = {eventType}");
        if (url.Contains(VimeoRequiredLinkPart))
        {
            using var turning = _wheel.ShowLoadWheel();
            try
            {
                url = await _api.GetVideoVimeo(url, VimeoVideoType.quality720p);
                Logger.Log("[FullscreenVideoPopup] - VimeoVideoLoaded");
            }
            catch (Exception e) // whatever a foreign service answers, the caller goes on without the video
            {
                Logger.LogError($"<b>[FullscreenVideoPopup]</b> Vimeo Video not loaded: {e.Message}");
                return VideoEnd.Failed;
            }
        }

        var end = await Init(url);
        if (eventType.Length > 0)
            AmplitudeService.LogEvent(eventType, [.. parametrs, ("full_viewed", $"{end == VideoEnd.Watched}")]);
        return end;
    }

    /// <summary>Plays a file's link from a place in it.</summary>
    /// <param name="videoSliderValue">A share of the length.</param>
    /// <param name="videoPausedOrStopped">Gets the place when the program is minimised and when the player closes.</param>
    public Task<VideoEnd> Init(string videoUrl, float videoSliderValue = 0, Action<float>? videoPausedOrStopped = null)
    {
        StopVideoAndHide(VideoEnd.Skipped); // another one may still play
        Logger.Log("[FullscreenVideoPopup] INIT VIDEO");
        if (_content is null)
            MakeContent();

        _startVideoSliderValue = videoSliderValue;
        _videoPausedOrStopped = videoPausedOrStopped;
        _ended = new TaskCompletionSource<VideoEnd>();
        _channelVideo.PlaySound();
        _content!.Visible = _waiting.Visible = true;
        _controls.Show();
        _rotation.SetFullscreenVideoRotation();
        _videoPlayer.Url = videoUrl;
        _videoPlayer.Prepare();
        return _ended.Task;
    }

    /// <summary>The service has closed for maintenance, and the user must learn of it.</summary>
    public void TryToStopVideoAndHideByServerError() => StopVideoAndHide(VideoEnd.Failed);

    public void Dispose()
    {
        _api.OnMaintenance -= TryToStopVideoAndHideByServerError;
        _layers.Desktop.KeyDown -= ShowControls; // the window may outlive this run
    }

    void IFrameStep.OnFrame()
    {
        if (!IsShown)
            return;

        _controls.OnFrame(_frames.Delta);
        _untilReport -= _frames.Delta;
        if (_untilReport <= 0)
        {
            ReportPlayTime();
            _untilReport = SendSpentTimeSecondsOnServerAfter;
        }
    }

    void IPausable.OnPaused()
    {
        _isAway = true;
        if (!IsShown)
            return;

        _videoPausedOrStopped?.Invoke(Position);
        _goesOnLater = _untilReport is not null;
        _untilReport = null; // the counter itself stops now and reports
        Pause();
    }

    void IPausable.OnResumed()
    {
        _isAway = false;
        if (IsShown && _goesOnLater)
            Play();
    }

    private void MakeContent()
    {
        var layout = Layout.Load("FullscreenVideo");
        _content = layout.Root;
        _videoSurface = layout.Find<PictureBox>("VideoSurface");
        _waiting = layout.Find<PictureBox>("_waiting");
        _controls = new VideoControls(layout, _videoPlayer);
        _controls.Skipped += () => StopVideoAndHide(VideoEnd.Skipped);
        _controls.PlayPressed += () =>
        {
            if (_videoPlayer.IsPlaying)
                Pause();
            else
                Play();
        };
        _controls.Dragged += held =>
        {
            if (held)
                Pause();
            else
                Play();
        };
        _layers.Add("Video", LayerOrder.Video).Widgets.Add(_content);
        _layers.Desktop.KeyDown += ShowControls;
    }

    private void ShowControls(object? sender, GenericEventArgs<Keys> key)
    {
        if (_content?.Visible == true && key.Data is Keys.Tab or Keys.Escape)
            _controls.Show(); // the next one reaches them
    }

    private void OnPrepared()
    {
        Logger.Log("[FullscreenVideoPopup] prepare finished - play video");
        _videoSurface.Surface = _videoPlayer.Surface;
        _videoPlayer.Time = _startVideoSliderValue * _videoPlayer.Length;
        if (_isAway)
            _goesOnLater = true; // nobody would see it, and all would hear it
        else
            Play();
    }

    private void OnErrorReceived(string message)
    {
        Logger.LogError($"[FullscreenVideoPopup] ErrorReceived: {message}");
        StopVideoAndHide(VideoEnd.Failed);
    }

    private void Play()
    {
        if (_videoPlayer.Length == 0)
            return; // still preparing

        Logger.Log("[FullscreenVideoPopup] Play Video");
        _videoPlayer.Play();
        _device.StaysAwake = true;
        _untilReport ??= SendSpentTimeSecondsOnServerAfter;
    }

    private void Pause()
    {
        Logger.Log("[FullscreenVideoPopup] Pause Video");
        _videoPlayer.Pause();
        Rest();
    }

    private void Rest()
    {
        _device.StaysAwake = false;
        if (_untilReport is null)
            return;

        _untilReport = null;
        ReportPlayTime();
    }

    /// <summary>A long video would be lost whole if the program ended in it.</summary>
    private void ReportPlayTime()
    {
        _spendTimePlaying.StopSpentTimeCounter();
        _spendTimePlaying.StartSpentTimeCounter();
    }

    private void StopVideoAndHide(VideoEnd end)
    {
        if (_ended is not { } ended)
            return;

        Logger.Log($"[FullscreenVideoPopup] STOP VIDEO AND HIDE - {end}");
        var position = end == VideoEnd.Watched ? 0 : Position;
        var videoPausedOrStopped = _videoPausedOrStopped;
        (_ended, _videoPausedOrStopped) = (null, null);
        _videoPlayer.Stop();
        Rest();
        _videoSurface.Surface = null;
        _content!.Visible = false;
        _rotation.SetScreenRotation();
        _channelVideo.Stop();
        videoPausedOrStopped?.Invoke(position);
        ended.SetResult(end); // last: who waits may well play the next one
    }
}
