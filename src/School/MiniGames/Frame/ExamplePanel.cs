using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.MiniGames;

/// <summary>Shows how the task is done: a picture or a video over the game.</summary>
public sealed class ExamplePanel : IHasContent
{
    private readonly SceneLife _life;
    private readonly Func<ApiService> _api;
    private readonly Lazy<VideoPlayer> _player;
    private readonly IChannelVideo _videoChannel;
    private readonly PictureBox _exampleImage;
    private readonly PictureBox _waiting;
    private readonly PressButton _closeButton;
    private string? _link;
    private bool _isVideo;
    private bool _isPrepared;
    private bool _wasClosed;

    /// <param name="player">Made only for a game that has a video.</param>
    public ExamplePanel(SceneLife life, Func<ApiService> api, Func<VideoPlayer> player, IChannelVideo videoChannel)
    {
        _life = life;
        _api = api;
        _player = new(() => Listen(player()));
        _videoChannel = videoChannel;
        var layout = Layout.Load("ExamplePanel");
        Content = layout.Root;
        _exampleImage = layout.Find<PictureBox>("_exampleImage");
        _waiting = layout.Find<PictureBox>("_waiting");
        _closeButton = layout.Find<PressButton>("CloseExampleButton");
        _closeButton.Click += (_, _) => CloseExamplePanel();
    }

    public Widget Content { get; }

    /// <summary>Runs when the panel is closed for the first time.</summary>
    public Action? OnFirstCloseAction { get; set; }
    public Action? OnCloseAction { get; set; }

    public bool IsActive
    {
        get => Content.Visible;
        set
        {
            Content.Visible = value;
            if (!_isVideo)
                return;
            if (value)
                Play();
            else
                StopVideo();
        }
    }

    private Action? VideoFailed { get; set; }

    public void Set(Picture? exampleImage, bool setActive)
    {
        IsActive = false; // ends a film that the editor has replaced by this picture
        _isVideo = false;
        _link = null;
        _closeButton.Text = "Закрыть";
        _waiting.Visible = exampleImage is null; // better the rabbit than nothing
        _exampleImage.Surface = null;
        _exampleImage.Picture = exampleImage;
        IsActive = setActive;
    }

    /// <param name="onFailure">The video can't be shown, so the panel stays closed.</param>
    public void Set(string link, bool setActive, Action onFailure)
    {
        if (link == _link && !setActive)
            return; // the task only starts anew

        _link = link;
        _isVideo = true;
        _closeButton.Text = "Пропустить";
        VideoFailed = onFailure;
        _life.Run(async sceneEnded =>
        {
            try
            {
                var url = await _api().GetVideoVimeo(link, VimeoVideoType.quality540p, sceneEnded);
                SetVideoPlayer(url, setActive);
            }
            catch (Exception e) when (!sceneEnded.IsCancellationRequested)
            {
                Fail(e.Message);
            }
        });
    }

    public void SetVideoPlayer(string videoUrl, bool setActive)
    {
        if (string.IsNullOrEmpty(videoUrl))
        {
            Fail("there is no file of this quality");
            return;
        }

        _isPrepared = false;
        _waiting.Visible = true;
        _player.Value.Url = videoUrl;
        _player.Value.Prepare();
        if (setActive)
            IsActive = true;
        Logger.Log($"Video player wa set with link - {videoUrl}!Playing started");
    }

    public void CloseExamplePanel()
    {
        Logger.Log("Closing ExamplePanel!...");
        if (!_wasClosed)
        {
            _wasClosed = true;
            OnFirstCloseAction?.Invoke();
        }
        OnCloseAction?.Invoke();
        IsActive = false;
    }

    private VideoPlayer Listen(VideoPlayer player)
    {
        player.Prepared += () =>
        {
            _isPrepared = true;
            _exampleImage.Surface = player.Surface;
            if (IsActive)
                Play();
        };
        player.FirstFrame += () => _waiting.Visible = false;
        player.Ended += () =>
        {
            _closeButton.Text = "Закрыть";
            _videoChannel.Stop();
        };
        player.Failed += Fail;
        return player;
    }

    /// <summary>Waits for the video if it must.</summary>
    private void Play()
    {
        if (!_isPrepared)
            return;

        _videoChannel.PlaySound();
        _player.Value.Play();
    }

    private void StopVideo()
    {
        _closeButton.Text = "Пропустить";
        _videoChannel.Stop();
        if (_player.IsValueCreated)
            _player.Value.Stop();
    }

    private void Fail(string why)
    {
        Logger.LogError($"[ExamplePanel] The example can't be shown: {why}");
        IsActive = false;
        _link = null; // the next start asks for it again
        VideoFailed?.Invoke();
        VideoFailed = null;
    }
}
