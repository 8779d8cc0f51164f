/*
 * Combines a channel's own volume and mute with those set from outside and hands the result to the
 * player, so derived channels only decide what sounds and when.
 */
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>A channel with a player of its own.</summary>
public abstract class ChannelBase(SoundPlayer player) : ISoundChannel
{
    private float _volumeSelf = 1;
    private float _volumeMain = 1;
    private bool _isMutedSelf;

    public abstract ChannelType ChannelType { get; }
    public Action<bool>? StateChanged { get; set; }
    public float CurrentVolume => Player.Volume;
    public bool IsMuted => Player.IsMuted;

    protected SoundPlayer Player { get; } = player;
    /// <summary>
    /// The two factors multiply: 0.5 of its own under a main volume of 0.5 gives 0.25, and a zero
    /// in either silences the channel.
    /// </summary>
    protected float VolumeResult => _volumeSelf * _volumeMain;

    public virtual void Mute(bool flag, bool rewriteSelfState)
    {
        if (rewriteSelfState)
            _isMutedSelf = flag;
        // After Mute(true, true), a passing Mute(false, false) leaves the player muted.
        Player.IsMuted = flag || _isMutedSelf;
    }

    public virtual void Pause(bool state)
    {
        StateChanged?.Invoke(!state);
        if (state)
            Player.Pause();
        else
            Player.Resume();
    }

    public virtual void SetVolume(float volume)
    {
        _volumeSelf = volume;
        Player.Volume = VolumeResult;
    }

    public virtual void SetMainVolume(float volume)
    {
        _volumeMain = volume;
        Player.Volume = VolumeResult;
    }
}
