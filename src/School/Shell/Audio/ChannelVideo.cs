using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Tells the other channels that a video sounds. The sound itself comes from the video's own player, so there is
/// nothing here to mute, to pause or to make louder.
/// </summary>
public sealed class ChannelVideo : ISoundChannel, IChannelVideo
{
    public ChannelType ChannelType => ChannelType.Video;
    public Action<bool>? StateChanged { get; set; }
    public float CurrentVolume => 1;
    public bool IsMuted => false;
    public bool IsPlaying { get; private set; }

    public void PlaySound() => Change(playing: true);

    public void Stop() => Change(playing: false);

    void ISoundChannel.Mute(bool flag, bool rewriteSelfState) { }

    void ISoundChannel.Pause(bool state) { }

    void ISoundChannel.SetVolume(float volume) { }

    void ISoundChannel.SetMainVolume(float volume) { }

    private void Change(bool playing)
    {
        if (playing == IsPlaying)
            return;
        IsPlaying = playing;
        StateChanged?.Invoke(playing);
    }
}
