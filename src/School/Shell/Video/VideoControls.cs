using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Video;

namespace Zorvishek.School.Shell;

/// <summary>
/// What lies over a video: it shows where the video is, takes it elsewhere, and goes away when nobody touches it.
/// </summary>
internal sealed class VideoControls
{
    private const float TimeToHide = 3;

    private readonly VideoPlayer _player;
    private readonly Widget _upperContent;
    private readonly PressButton _playPauseButton;
    private readonly HorizontalSlider _videoSlider;
    private readonly TextLabel _timeText;
    private float _freezeTimer;
    private bool _isDragged;

    public VideoControls(Layout layout, VideoPlayer player)
    {
        _player = player;
        _upperContent = layout.Find<Panel>("UpperContent");
        _playPauseButton = layout.Find<PressButton>("Play_Pause_Button");
        _videoSlider = layout.Find<HorizontalSlider>("Video_Slider");
        _timeText = layout.Find<TextLabel>("TimeText");

        layout.Find<PictureBox>("VideoSurface").TouchDown += (_, _) => Show();
        layout.Find<PressButton>("Skip_Button").Click += (_, _) => Skipped?.Invoke();
        _playPauseButton.Click += (_, _) =>
        {
            Show();
            PlayPressed?.Invoke();
        };
        _videoSlider.TouchDown += (_, _) => OnBeginDrag();
        _videoSlider.ValueChangedByUser += (_, change) => Seek(change.NewValue / 100);
    }

    public event Action? PlayPressed;
    public event Action? Skipped;

    /// <summary>The slider was taken hold of (true), or let go.</summary>
    public event Action<bool>? Dragged;

    public void Show()
    {
        _upperContent.Visible = true;
        _freezeTimer = TimeToHide;
    }

    public void OnFrame(float seconds)
    {
        if (!_upperContent.Visible)
        {
            if (_player.IsPlaying)
                return;
            Show(); // a film that stands still shows how it goes on, also when it took its time to stop
        }

        var isTouched = _videoSlider.Desktop?.TouchPosition is not null;
        if (_isDragged && !isTouched)
        {
            _isDragged = false;
            Dragged?.Invoke(false);
        }
        if (!_isDragged)
            _videoSlider.Value = _player.Length > 0 ? (float)(_player.Time / _player.Length * 100) : 0;
        _playPauseButton.Icon = _player.IsPlaying ? "icon-pause" : "icon-play";
        _timeText.Text = $"{Text(_player.Time)}/{Text(_player.Length)}";

        if (_player.IsPlaying && !isTouched)
            _freezeTimer -= seconds;
        _upperContent.Visible = _freezeTimer > 0;
    }

    private static string Text(double seconds) => $"{(int)seconds / 60:D2}:{(int)seconds % 60:D2}";

    private void OnBeginDrag()
    {
        _isDragged = true;
        Dragged?.Invoke(true);
    }

    private void Seek(float value)
    {
        Show();
        if (value < 1) // the very end would close the video under the finger
            _player.Time = value * _player.Length;
    }
}
