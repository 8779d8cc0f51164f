/*
 * Plays music, an effect, speech, a background and videos from buttons, and shows how they are
 * getting on. The constructor wires the buttons and the video events. A video goes through Open,
 * which starts preparing it; the Prepared event then shows and plays it, and further events update
 * the state label. OnFrame copies the players' times to the controls, and ChangePlace switches the
 * background that Dispose ends.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School;

/// <summary>Sounds over one another and a video, to be heard, seen and stopped in the middle.</summary>
public sealed class TryOutMedia : IHasContent, IFrameStep, IDisposable
{
    private readonly SoundPlayer _music;
    private readonly VideoPlayer _video;
    private readonly Label _musicTime;
    private readonly Label _state;
    private readonly HorizontalSlider _time;
    /// <summary>
    /// Null while no background has been started by the desk button.
    /// </summary>
    private BgrSoundLauncher? _place;

    public TryOutMedia(
        SceneLife life,
        SoundPlayer music,
        VideoPlayer video,
        IChannelDictor narrator,
        IChannelBackground places,
        IFileDialogs files
    )
    {
        _music = music;
        _video = video;
        var layout = Layout.Load("TryOutMedia");
        Content = layout.Root;
        _musicTime = layout.Find<Label>("_music");
        _state = layout.Find<Label>("_state");
        _time = layout.Find<HorizontalSlider>("_time");

        layout.Find<Button>("MusicButton").Click += (_, _) => life.Run(PlayMusic);
        layout.Find<Button>("PauseButton").Click += (_, _) => PauseOrResume();
        layout.Find<Button>("EffectButton").Click += (_, _) => life.Run(PlayEffect);
        // The slider counts in hundredths: 50 gives both players a volume of 0.5.
        layout.Find<HorizontalSlider>("_volume").ValueChanged += (_, change) =>
            music.Volume = video.Volume = change.NewValue / 100;

        layout.Find<Button>("PlayButton").Click += (_, _) => Open(Assets.At("videos", "try-out.mp4"));
        // A layout file is no video, so this button leads to the Failed event.
        layout.Find<Button>("BrokenButton").Click += (_, _) => Open(Assets.At("layouts", "TryOutMedia.xml"));
        layout.Find<Button>("FileButton").Click += (_, _) => life.Run(_ => Choose(files));
        layout.Find<Button>("StopButton").Click += (_, _) => Show("остановлено", video.Stop);
        // Listens to the user's changes alone, because OnFrame also moves this slider and must not
        // cause a seek. At 25 in a video of 80 seconds it goes to second 20.
        _time.ValueChangedByUser += (_, change) => video.Time = change.NewValue / 100 * video.Length;

        layout.Find<Button>("SpeakButton").Click += (_, _) => narrator.Play(AudioDictors.Congratulation, true);
        layout.Find<Button>("DeskButton").Click += (_, _) => ChangePlace(places);

        // Playing waits for this event, and the surface is taken here too, once the video is
        // prepared.
        video.Prepared += () =>
        {
            layout.Find<PictureBox>("_video").Surface = video.Surface;
            video.Play();
        };
        video.FirstFrame += () => Show("идёт");
        video.Ended += () => Show("конец");
        // The reason goes to the log as a warning, while the label says just that the video
        // doesn't play.
        video.Failed += why => Show("не играет", () => ProgramLog.Write(LogKind.Warning, why));
    }

    public Widget Content { get; }

    /// <summary>
    /// Ends the background if one is on. The players were handed in and are not disposed of here.
    /// </summary>
    public void Dispose() => _place?.Dispose();

    void IFrameStep.OnFrame()
    {
        _musicTime.Text = _music.IsPlaying ? $"{_music.Time.TotalSeconds:F1} с" : "Тихо";
        // Until a length is known the slider is left alone, which also avoids dividing by zero.
        if (_video.Length > 0)
            _time.Value = (float)(_video.Time / _video.Length * 100);
    }

    private void ChangePlace(IChannelBackground places)
    {
        _place?.Dispose();
        // The field still holds the old launcher after its disposal, and that decides the switch:
        // with one there it becomes null, with none a new one is made and started.
        _place = _place is null ? new BgrSoundLauncher(places, AudioBackground.ZazoDuvaZado) : null;
        _place?.OnStarted();
    }

    private async Task PlayMusic(CancellationToken sceneEnded)
    {
        // Set once loading is done, so whatever was playing goes on until then.
        _music.Clip = await SoundClip.Load(Assets.At("sounds", "music", "MainMenu_1.ogg"), sceneEnded);
        _music.Loops = true;
        _music.Play();
    }

    private async Task PlayEffect(CancellationToken sceneEnded) =>
        _music.PlayOneShot(await SoundClip.Load(Assets.At("sounds", "effects", "Applause.ogg"), sceneEnded));

    private void PauseOrResume()
    {
        if (_music.IsPlaying)
            _music.Pause();
        else
            _music.Resume();
    }

    private async Task Choose(IFileDialogs files)
    {
        // Null, when no file was chosen, leaves the present video and its label as they are.
        if (await files.OpenFile("Видео", [new FileKind("Видео", "mp4", "webm")], Assets.At("videos")) is { } video)
            Open(video);
    }

    private void Open(string video)
    {
        // Written before Prepare, so that an event raised during it is not overwritten by this
        // text.
        Show("готовится");
        _video.Url = video;
        _video.Prepare();
    }

    private void Show(string state, Action? andDo = null)
    {
        // The action runs before the text is set, so the given state stands even if the action
        // itself causes another one to be shown.
        andDo?.Invoke();
        _state.Text = state;
    }
}
