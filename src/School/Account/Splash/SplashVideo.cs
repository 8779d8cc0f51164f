using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>The film at the start. Whether it ends, is skipped or doesn't play: the parent is signed in next.</summary>
public sealed class SplashVideo : IHasContent, IStarted, IFrameStep
{
    private const float ShowingTime = 3;

    private readonly VideoPlayer _videoPlayer;
    private readonly INetwork _network;
    private readonly AutoLogInService _autoLogInService;
    private readonly IFadeLogic _fade;
    private readonly SceneLife _life;
    private readonly FrameTimes _frames;
    private readonly PictureBox _videoSurface;
    private readonly PressButton _skipButton;
    private float _showingTimer;
    private bool _isOver;

    public SplashVideo(
        VideoPlayer videoPlayer,
        INetwork network,
        AutoLogInService autoLogInService,
        IFadeLogic fade,
        SceneLife life,
        FrameTimes frames
    )
    {
        _videoPlayer = videoPlayer;
        _network = network;
        _autoLogInService = autoLogInService;
        _fade = fade;
        _life = life;
        _frames = frames;
        var layout = Layout.Load("Splash");
        Content = layout.Root;
        _videoSurface = layout.Find<PictureBox>("VideoSurface");
        _skipButton = layout.Find<PressButton>("_skipButton");

        Content.TouchDown += (_, _) => ShowSkipButton(!_isOver);
        _skipButton.Click += (_, _) => SkipButtonHandler();
        videoPlayer.Prepared += OnPrepared;
        videoPlayer.FirstFrame += () => _videoSurface.Visible = true;
        videoPlayer.Ended += () => GoOn("Splash_Video_Ended");
        videoPlayer.Failed += why =>
        {
            Logger.LogError($"The intro can't be played: {why}");
            GoOn("Splash_Video_Failed");
        };
    }

    public event Action? OnVideoPrepared;

    public Widget Content { get; }

    public void OnStarted()
    {
        if (!_network.IsAvailable)
        {
            SkipButtonHandler();
            return;
        }

        _videoPlayer.Url = Assets.At("videos", "intro.mp4");
        _videoPlayer.Prepare();
    }

    public void ShowSkipButton(bool value)
    {
        _skipButton.Visible = value;
        _showingTimer = ShowingTime;
    }

    public void SkipButtonHandler()
    {
        _videoPlayer.Stop(); // its last picture stays while the parent is signed in
        GoOn("Splash_Video_Skipped");
    }

    public void Pause() => _videoPlayer.Pause();

    void IFrameStep.OnFrame()
    {
        if (_skipButton.Visible && (_showingTimer -= _frames.Delta) < 0)
            ShowSkipButton(false);
    }

    private void OnPrepared()
    {
        _videoSurface.Surface = _videoPlayer.Surface;
        _videoPlayer.Play();
        OnVideoPrepared?.Invoke();
    }

    private void GoOn(string eventType)
    {
        if (_isOver)
            return;

        _isOver = true;
        AmplitudeService.LogEvent(eventType, ("time", $"{_videoPlayer.Time:F1}"));
        ShowSkipButton(false);
        _life.Run(_ => _autoLogInService.CheckLoginAtSplashScene(LoadMainMenu));
    }

    private void LoadMainMenu() => _fade.LoadLevel(SceneNames.MainMenu.GetDescription(), animated: false).Unawaited();
}
