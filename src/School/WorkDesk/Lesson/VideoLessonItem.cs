using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>A lesson's video as a tile. A tap plays it over the whole window, from where the child stopped it.</summary>
public sealed class VideoLessonItem
{
    private const string VimeoRequiredLinkPart = "vimeo";

    /// <summary>The height of the dark band with the film's name.</summary>
    private const int Band = 92;
    private const int TitleWidth = 448;
    private const int Aside = 110;

    private readonly SceneLife _life;
    private readonly ApiService _api;
    private readonly FullscreenVideoPopup _fullscreenVideo;
    private readonly PictureBox _previewImage;
    private readonly TextLabel _title;
    private readonly PressButton _playObject;
    private readonly Widget _watchedObject;
    private readonly Widget _progress;
    private readonly PictureBox _progressFill;
    private IChild? _currentChild;
    private string _lessonId = "";
    private string _lessonCategory = "";
    private string _videoLink = "";
    private float _videoSliderValue;
    private Action<float>? _videoStoppedOrPaused;
    private int _loads;

    public VideoLessonItem(SceneLife life, ApiService api, FullscreenVideoPopup fullscreenVideo)
    {
        _life = life;
        _api = api;
        _fullscreenVideo = fullscreenVideo;
        var layout = Layout.Load("VideoLesson");
        Content = layout.Root;
        _previewImage = layout.Find<PictureBox>("_previewImage");
        _title = layout.Find<TextLabel>("_title");
        _playObject = layout.Find<PressButton>("PlayVideoButton");
        _watchedObject = layout.Find<PictureBox>("_watchedObject");
        _progress = layout.Find<Panel>("_progress");
        _progressFill = layout.Find<PictureBox>("_progressFill");
        _playObject.Click += (_, _) => PlayVideo();
        layout.Find<PressButton>("VideoTile").Click += (_, _) => PlayVideo();
    }

    public Widget Content { get; }

    /// <param name="lessonId">Empty for a card that belongs to no lesson: its video always plays from the start.</param>
    /// <param name="videoSliderValue">Where the child stopped, as a share of the video's length.</param>
    /// <param name="videoStoppedOrPaused">Gets each new place where it stops. None shows no place either.</param>
    public void Load(
        IChild? child,
        string videoUrl,
        string title,
        string lessonId,
        string lessonCategory,
        string previewUrl,
        float videoSliderValue = 0,
        Action<float>? videoStoppedOrPaused = null
    )
    {
        ClearData();
        _currentChild = child;
        _lessonId = lessonId;
        _lessonCategory = lessonCategory;
        _title.Text = title;
        _title.FitOrCut(new Point(TitleWidth, Band), 36, 28);
        _videoStoppedOrPaused = videoStoppedOrPaused;
        ShowPlace(videoSliderValue);
        if (!string.IsNullOrWhiteSpace(videoUrl))
            _life.Run(ended => Resolve(videoUrl, previewUrl, ended));
    }

    /// <summary>For a film without a picture of its own. The card destroys it.</summary>
    public void ShowPoster(Picture? picture)
    {
        _previewImage.Picture?.Destroy();
        _previewImage.Picture = picture;
        PlaceBesideButton(picture is not null && picture.Width <= picture.Height * 1.2f);
    }

    public void SetWatched(bool watched) => _watchedObject.Visible = watched;

    public void PlayVideo()
    {
        if (_videoLink.Length == 0)
            return;

        AmplitudeService.LogEvent(
            "View_Executed_Video",
            ("video_ID", _lessonId),
            ("lesson_type", _lessonCategory),
            ("lesson_name", _title.Text),
            ("age_group_id", $"{_currentChild?.AgeGroup}")
        );
        _life.Run(_ =>
            _lessonId.Length > 0
                ? _fullscreenVideo.Init(_videoLink, _videoSliderValue, OnVideoStoppedOrPaused)
                : _fullscreenVideo.Init(_videoLink)
        );
    }

    /// <summary>Without a video a tap does nothing.</summary>
    public void ClearData()
    {
        _loads++;
        _videoLink = "";
        _videoStoppedOrPaused = null;
        _currentChild = null;
        _previewImage.Picture?.Destroy();
        _previewImage.Picture = null;
        _playObject.Visible = false;
        PlaceBesideButton(false);
        ShowPlace(0);
    }

    /// <summary>A single thing would lose its head behind the button and its feet behind the band.</summary>
    private void PlaceBesideButton(bool isThing)
    {
        _previewImage.Fit = isThing ? PictureFit.Whole : PictureFit.Cover;
        _previewImage.Margin = isThing ? new Thickness(0, 16, 2 * Aside, Band + 8) : new Thickness(0);
        _playObject.Left = isThing ? Aside : 0;
    }

    private void OnVideoStoppedOrPaused(float videoSliderValue)
    {
        _videoStoppedOrPaused?.Invoke(videoSliderValue);
        ShowPlace(videoSliderValue);
    }

    private void ShowPlace(float videoSliderValue)
    {
        _videoSliderValue = videoSliderValue;
        _progress.Visible = videoSliderValue > 0 && _videoStoppedOrPaused is not null;
        _progressFill.Fill = videoSliderValue;
    }

    private async Task Resolve(string videoUrl, string previewUrl, CancellationToken ended)
    {
        var load = _loads;
        var (video, preview) = await FindLinks(videoUrl, previewUrl, ended);
        if (load != _loads)
            return; // the card shows another lesson by now

        _videoLink = video;
        _playObject.Visible = video.Length > 0;
        if (string.IsNullOrWhiteSpace(preview))
            return;
        var picture = await LoadPreviewImage(preview, ended);
        if (load == _loads)
            _previewImage.Picture = picture;
        else
            picture?.Destroy();
    }

    private async Task<(string Video, string Preview)> FindLinks(string video, string preview, CancellationToken ended)
    {
        if (!_api.IsNetworkAvailable)
            return (Local(video, ApiService.GetVideoOffline), Local(preview, ApiService.GetPreviewOffline));
        if (!video.Contains(VimeoRequiredLinkPart))
            return (video, preview);
        if (string.IsNullOrWhiteSpace(preview) || preview.Contains(VimeoRequiredLinkPart))
            return await _api.GetVimeoVideoAndPreview(
                video,
                VimeoVideoType.quality720p,
                null,
                VimeoPreviewType.type640,
                ended
            );
        return (await _api.GetVideoVimeo(video, VimeoVideoType.quality720p, ended), preview);
    }

    private async Task<Picture?> LoadPreviewImage(string link, CancellationToken ended)
    {
        try
        {
            return await _api.GetPicture(link, ended);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Logger.LogError($"[VideoLessonItem] No preview from {link}: {e.Message}");
            return null;
        }
    }

    private static string Local(string path, Func<string, string> find)
    {
        try
        {
            return find(path);
        }
        catch (FileNotFoundException)
        {
            return "";
        }
    }
}
