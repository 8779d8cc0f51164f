using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// The music. Each scene with music of its own lies on a stack and the top one is heard. The music fades from one set to
/// the next, from track to track within a set, and to a pause and back.
/// </summary>
public sealed class ChannelBackground : ChannelBase, IChannelBackground, IFrameStep
{
    private readonly SoundTable _sounds;
    private readonly FrameTimes _frames;
    private readonly List<BgrSoundLauncher> _launchers = [];
    private readonly float _fadeInDuration;
    private readonly float _stepDown;
    private readonly float _stepUp;

    private IReadOnlyList<SoundClip> _clips = [];
    private int _currentClip;
    private float _level; // what is heard while the music fades
    private float _untilNextTrack;
    private BgrSoundLauncher? _launcherToSwitch;
    private bool _isFadeOut;
    private bool _isFadeIn;

    // What waits for the end of a fade-out. They can wait together, and are done in this order.
    private bool _fadingToNextScene;
    private bool _fadingToPause;
    private bool _fadingToNextTrack;

    public ChannelBackground(SoundPlayer player, SoundTable sounds, SoundConfig config, FrameTimes frames)
        : base(player)
    {
        _sounds = sounds;
        _frames = frames;
        _fadeInDuration = config.FadeInDuration;
        var usable = config is { FadeOutDuration: not 0, FadeInDuration: not 0 };
        if (!usable)
            Logger.LogError("Сбились настройки в BackgroundToSceneConfig!");
        _stepDown = usable ? 1 / config.FadeOutDuration : 1;
        _stepUp = usable ? 1 / config.FadeInDuration : 1;
    }

    public override ChannelType ChannelType => ChannelType.Background;

    public void AddSoundLauncher(BgrSoundLauncher launcher)
    {
        _launchers.Add(launcher);
        SwitchTo(launcher);
    }

    public void RemoveSoundLauncher(BgrSoundLauncher launcher)
    {
        if (!_launchers.Contains(launcher))
        {
            Logger.LogWarning($"Bgr звук для этой сцены ({launcher.SceneType}) не запускался или выключается повторно");
            return;
        }

        var wasHeard = _launchers[^1] == launcher;
        _launchers.Remove(launcher);
        if (wasHeard)
            SwitchTo(_launchers.LastOrDefault());
    }

    public override void Pause(bool state)
    {
        if (state)
        {
            _isFadeOut = _fadingToPause = true;
            return;
        }

        StateChanged?.Invoke(false);
        _isFadeIn = true;
        if (_fadingToPause && !_fadingToNextScene && !_fadingToNextTrack)
        {
            _isFadeOut = false;
            Player.Resume();
            if (!Player.IsPlaying)
                PlaySound();
        }
        else
        {
            Player.Stop();
            PlaySound();
        }
        _fadingToPause = false;
    }

    public override void SetVolume(float volume)
    {
        base.SetVolume(volume);
        _level = Player.Volume;
    }

    /// <summary>Heard from the next fade on.</summary>
    public override void SetMainVolume(float volume)
    {
        base.SetMainVolume(volume);
        Player.Volume = _level;
    }

    void IFrameStep.OnFrame()
    {
        if (_isFadeOut)
            FadeOut();
        else if (_isFadeIn && Player.IsPlaying)
            FadeIn();

        if (Player.IsPlaying)
            _untilNextTrack -= _frames.Delta;
        // while the program halts no frames pass, but the track does
        if (Player.IsOver || Player.IsPlaying && _untilNextTrack <= 0)
            _fadingToNextTrack = _isFadeOut = true;
    }

    private void SwitchTo(BgrSoundLauncher? launcher)
    {
        _launcherToSwitch = launcher;
        _fadingToNextScene = _isFadeOut = true;
    }

    private void FadeOut()
    {
        _level -= _stepDown * _frames.Delta;
        if (_level <= 0)
        {
            _isFadeOut = false;
            _level = 0;
            DoWhatWaited();
        }
        Player.Volume = _level;
    }

    private void FadeIn()
    {
        _level += _stepUp * _frames.Delta;
        if (_level >= VolumeResult)
        {
            _level = VolumeResult;
            _isFadeIn = false;
        }
        Player.Volume = _level;
    }

    private void DoWhatWaited()
    {
        if (_fadingToNextScene)
            Launch(_launcherToSwitch?.SceneType ?? 0);
        if (_fadingToPause)
        {
            StateChanged?.Invoke(true);
            Player.Pause();
        }
        if (_fadingToNextTrack)
        {
            _fadingToNextTrack = false;
            _currentClip = _currentClip + 1 < _clips.Count ? _currentClip + 1 : 0;
            PlayUnlessPaused();
        }
    }

    private void Launch(AudioBackground set)
    {
        _launcherToSwitch = null;
        _fadingToNextScene = false;
        if (set == 0)
        {
            Player.Stop();
            return;
        }

        var clips = _sounds.Music(set);
        if (clips.Count == 0)
        {
            Logger.LogError("[ChannelBackground] No Clips for this screen found");
            return;
        }
        _clips = clips;
        _currentClip = 0;
        _fadingToNextTrack = false; // meant the old set: the new one begins with its first track
        PlayUnlessPaused();
    }

    /// <summary>A paused channel only takes the clip in: it plays when the music comes back.</summary>
    private void PlayUnlessPaused()
    {
        if (_fadingToPause)
            Player.Stop();
        else
            PlaySound();
    }

    private void PlaySound()
    {
        _fadingToPause = false;
        if (_launchers.Count == 0 || _clips.Count == 0)
            return;

        var clip = _clips[_currentClip];
        Player.Clip = clip;
        Player.Play();
        var length = (float)clip.Length.TotalSeconds;
        _untilNextTrack = length - Math.Clamp(_fadeInDuration, 0, length / 2);
        _isFadeIn = true;
    }
}
