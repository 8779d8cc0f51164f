using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>A channel as the audio manager sees it.</summary>
public interface ISoundChannel
{
    ChannelType ChannelType { get; }

    /// <summary>Called with true when the channel begins to sound, with false when it stops.</summary>
    Action<bool>? StateChanged { set; }
    float CurrentVolume { get; }
    bool IsMuted { get; }

    /// <param name="rewriteSelfState">
    /// True: the channel's own mute changes. False: a mute for a while, which can silence a channel, yet never give a
    /// sound back that the user switched off.
    /// </param>
    void Mute(bool flag, bool rewriteSelfState);
    void Pause(bool state);
    void SetVolume(float volume);
    void SetMainVolume(float volume);
}
