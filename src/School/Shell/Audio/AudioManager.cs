/*
 * Steers the sound channels as one set and pauses the background music while a video or the
 * narrator sounds. The constructor hooks into the StateChanged of each channel; from there
 * OnStateChanged keeps two flags and pauses or resumes the music when their joint result changes.
 * The other methods pass volume and muting on to the channels, and asking for a type that has no
 * channel throws.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Knows all channels, and lets the music make room for the narrator and for videos.</summary>
public sealed class AudioManager : IAudioManager
{
    private readonly Dictionary<ChannelType, ISoundChannel> _channels;
    private bool _videoSounds;
    private bool _narratorSpeaks;
    private bool _musicRests;

    public AudioManager(IEnumerable<ISoundChannel> channels)
    {
        // Two channels of one type throw here.
        _channels = channels.ToDictionary(channel => channel.ChannelType);
        foreach (var (type, channel) in _channels)
        {
            // Assigned, not added: an earlier listener is replaced.
            channel.StateChanged = state => OnStateChanged(type, state);
            channel.SetMainVolume(VolumeGeneral);
        }
    }

    public float VolumeGeneral => 1;
    public bool IsMuted => false;

    public void SetVolume(float volume)
    {
        foreach (var channel in _channels.Values)
            channel.SetVolume(volume);
    }

    public void SetVolume(ChannelType channel, float volume) => _channels[channel].SetVolume(volume);

    public void Mute(bool flag)
    {
        Logger.Log($"[AudioManager] Mute all: {flag}");
        // With false the channel's own setting stays, so muting all does not overwrite what was
        // chosen for one channel.
        foreach (var channel in _channels.Values)
            channel.Mute(flag, rewriteSelfState: false);
    }

    public void Mute(ChannelType channel, bool flag)
    {
        Logger.Log($"{channel} Mute: {flag}");
        _channels[channel].Mute(flag, rewriteSelfState: true);
    }

    public bool isMutedChanel(ChannelType channel) => _channels[channel].IsMuted;

    public void HightLight(ChannelType channel, bool flag)
    {
        foreach (var each in _channels.Values)
            each.Mute(!flag, rewriteSelfState: false);
        // Must follow the loop, which mutes the chosen channel too. When flag is false, the loop
        // alone lifts the mute from all.
        if (flag)
            _channels[channel].Mute(false, rewriteSelfState: true);
    }

    public Dictionary<ChannelType, bool> GetChannelsMuteSates() =>
        _channels.ToDictionary(channel => channel.Key, channel => channel.Value.IsMuted);

    private void OnStateChanged(ChannelType type, bool state)
    {
        switch (type)
        {
            case ChannelType.Video:
                _videoSounds = state;
                // for a while only: a voice that the user switched off stays off after the video
                _channels[ChannelType.Dictor].Mute(state, rewriteSelfState: false);
                break;
            case ChannelType.Dictor:
                _narratorSpeaks = state;
                break;
            default:
                return;
        }

        // the music comes back only when both are silent
        var rests = _videoSounds || _narratorSpeaks;
        // Pause is called only at a change. The narrator starts: pause; a video starts as well:
        // nothing; the narrator ends: still resting; the video ends: the music resumes.
        if (rests == _musicRests)
            return;
        _musicRests = rests;
        _channels[ChannelType.Background].Pause(rests);
    }
}
