using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Plays the film whose link stands in the form, and shows its preview, so that both can be checked.</summary>
public sealed class VideoPlayerView : Panel
{
    private const string VideoHost = "vimeo";
    private const string Loaded = "Загружено";
    private const double Step = 0.5;

    /// <summary>The slider must be moved further than this share to take the film elsewhere.</summary>
    private const double MaxProgressStep = 0.1;

    /// <summary>After somebody has sought a place.</summary>
    private const float MaxFreezeTime = 0.3f;

    private readonly PictureBox _videoImage;
    private readonly PictureBox _previewImage;
    private readonly TextLabel _videoStatus;
    private readonly TextLabel _previewStatus;
    private readonly IReadOnlyList<Widget> _controls;
    private readonly PressButton _playButton;
    private readonly HorizontalSlider _slider;
    private VideoPlayer _player = null!;
    private PictureLoader _pictures = null!;
    private ApiService _api = null!;
    private TextFieldView _videoLink = null!;
    private TextFieldView _previewLink = null!;
    private CancellationTokenSource _loading = new();
    private Picture? _preview;
    private bool _takesPreview;
    private float _freezeTimer;
    private double _lastProgress;

    public VideoPlayerView()
    {
        var layout = Layout.Load("VideoPlayerView");
        Widgets.Add(layout.Root);
        _videoImage = layout.Find<PictureBox>("VideoImage");
        _previewImage = layout.Find<PictureBox>("PreviewImage");
        _videoStatus = layout.Find<TextLabel>("VideoErrorText");
        _previewStatus = layout.Find<TextLabel>("PreviewErrorText");
        _playButton = layout.Find<PressButton>("PlayBtn");
        _slider = layout.Find<HorizontalSlider>("ProgressSlider");
        var stop = layout.Find<PressButton>("StopBtn");
        var forward = layout.Find<PressButton>("ForwardBtn");
        var previous = layout.Find<PressButton>("PreviousBtn");
        _controls = [_playButton, stop, forward, previous, _slider];
        _playButton.Click += (_, _) => PlayOrPause();
        stop.Click += (_, _) => Stop();
        forward.Click += (_, _) => StepOnTimeLine(Step);
        previous.Click += (_, _) => StepOnTimeLine(-Step);
        _slider.ValueChangedByUser += (_, change) => Seek(change.NewValue / 100);
    }

    /// <summary>Layouts can't ask for services.</summary>
    public void Construct(
        VideoPlayer player,
        PictureLoader pictures,
        ApiService api,
        TextFieldView videoLink,
        TextFieldView previewLink
    )
    {
        (_player, _pictures, _api, _videoLink, _previewLink) = (player, pictures, api, videoLink, previewLink);
        player.Prepared += OnPrepared;
        player.FirstFrame += OnFirstFrame;
        player.Ended += Stop;
        player.Failed += message =>
        {
            Logger.LogError(message);
            ShowNoVideo(
                "Видео не загружено\n Ошибка: фильм не открылся или оборвался. Проверьте ссылку и то, отдаёт ли сервер файл по частям."
            );
        };
    }

    /// <summary>Loads what the links name now. Each call forgets the one before.</summary>
    public async Task LoadVideoAndPreview()
    {
        Logger.Log("LoadVideoAndPreview");
        Cancel();
        Visible = true;
        var cancel = (_loading = new()).Token;
        WidgetFrames.Animate(seconds => OnFrame(seconds, cancel));
        var video = _videoLink.TextInput.Text.Trim();
        var preview = _previewLink.TextInput.Text.Trim();
        if (video.Length == 0)
        {
            _previewLink.TextInput.Text = "";
            _previewLink.TextInput.Enabled = false;
            return;
        }

        try
        {
            if (video.Contains(VideoHost))
                (video, preview) = await FindOnHost(video, preview, cancel);
            else if (preview.Contains(VideoHost))
                preview = await _api.GetPreviewVimeo(preview, VimeoPreviewType.type640, cancel);
        }
        catch (Exception failure) when (!cancel.IsCancellationRequested)
        {
            ShowNoVideo($"Видео не загружено\n Ошибка: {FailureWords.Of(failure)}");
            Tell(_previewStatus, $"Превью не загружено\n Ошибка: {FailureWords.Of(failure)}", isGood: false);
            return;
        }
        catch (OperationCanceledException)
        {
            return;
        }

        _takesPreview = preview.Length == 0;
        _player.Url = video;
        _player.Prepare();
        if (!_takesPreview)
            await LoadPreview(preview, cancel);
    }

    /// <summary>Silent and empty.</summary>
    public void Cancel()
    {
        _loading.Cancel();
        _player.Stop();
        _takesPreview = false;
        ShowPreview(null);
        _videoImage.Surface = null;
        _videoStatus.Visible = _previewStatus.Visible = false;
        Allow(false);
        _previewLink.TextInput.Enabled = true;
        Stop();
        Visible = false;
    }

    private async Task<(string Video, string Preview)> FindOnHost(
        string video,
        string preview,
        CancellationToken cancel
    )
    {
        var (file, picture) = await _api.GetVimeoVideoAndPreview(
            video,
            VimeoVideoType.quality720p,
            previewLink: null,
            VimeoPreviewType.type640,
            cancel
        );
        return (file, preview.Length > 0 && preview != video ? preview : picture);
    }

    private async Task LoadPreview(string link, CancellationToken cancel)
    {
        try
        {
            var picture = await _pictures.Fetch(link, cancel);
            if (cancel.IsCancellationRequested)
            {
                picture.Destroy();
                return;
            }
            ShowPreview(picture);
            Tell(_previewStatus, Loaded);
        }
        catch (InvalidDataException)
        {
            Tell(_previewStatus, "Превью не установлено", isGood: false);
        }
        catch (Exception failure) when (!cancel.IsCancellationRequested)
        {
            Logger.LogError(failure.Message);
            Tell(_previewStatus, $"Превью не загружено\n Ошибка: {FailureWords.Of(failure)}", isGood: false);
        }
        catch (OperationCanceledException) { }
    }

    private void OnPrepared()
    {
        Tell(_videoStatus, Loaded);
        _videoImage.Surface = _player.Surface;
        if (_takesPreview)
        {
            _player.IsMuted = true;
            _player.Play();
        }
        else
            Allow(true);
    }

    /// <summary>A film without a preview shows how it begins.</summary>
    private void OnFirstFrame()
    {
        if (!_takesPreview)
            return;
        _takesPreview = false;
        ShowPreview(new Picture(Pixels.Read(_player.Surface!)));
        Stop();
        _player.IsMuted = false;
        Allow(true);
    }

    private void PlayOrPause()
    {
        _freezeTimer = 0;
        if (_player.IsPlaying)
        {
            _player.Pause();
            _playButton.Text = "Play";
        }
        else
            Play();
    }

    private void Play()
    {
        _player.Play();
        _playButton.Text = "Pause";
        _previewImage.Visible = false;
    }

    private void Stop()
    {
        _freezeTimer = 0;
        _lastProgress = 0;
        _playButton.Text = "Play";
        _slider.Value = 0;
        _player.Stop();
        _previewImage.Visible = true;
    }

    private void Seek(double progress)
    {
        Freeze();
        if (Math.Abs(progress - _lastProgress) <= MaxProgressStep)
            return;
        _lastProgress = progress;
        _player.Time = _player.Length * progress;
    }

    private void StepOnTimeLine(double step)
    {
        Freeze();
        var time = Math.Clamp(_player.Time + step, 0, Math.Max(0, _player.Length - MaxFreezeTime));
        _player.Time = time;
        ShowProgress();
    }

    private void Freeze()
    {
        _freezeTimer = MaxFreezeTime;
        _player.Pause();
    }

    /// <returns>Whether this film is still the one that is shown.</returns>
    private bool OnFrame(float seconds, CancellationToken cancel)
    {
        if (cancel.IsCancellationRequested)
            return false;

        if (_freezeTimer > 0)
        {
            _freezeTimer -= seconds;
            if (_freezeTimer <= 0)
                Play();
        }
        else if (_player.IsPlaying)
            ShowProgress();
        return true;
    }

    private void ShowProgress()
    {
        _lastProgress = _player.Length > 0 ? _player.Time / _player.Length : 0;
        _slider.Value = (float)_lastProgress * 100;
    }

    private void ShowNoVideo(string why)
    {
        Logger.LogError($"No Video: {why}");
        Stop();
        Allow(false);
        Tell(_videoStatus, why, isGood: false);
    }

    private void ShowPreview(Picture? picture)
    {
        _preview?.Destroy();
        _previewImage.Picture = _preview = picture;
    }

    private void Allow(bool control)
    {
        foreach (var widget in _controls)
            widget.Enabled = control;
    }

    private static void Tell(TextLabel status, string text, bool isGood = true)
    {
        status.Text = text;
        status.SetStyle(isGood ? "staff-good" : "staff-error");
        status.Visible = true;
    }
}
