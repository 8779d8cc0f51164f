using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>Volume and mute of the sound channels.</summary>
public interface IAudioManager
{
    float VolumeGeneral { get; }
    bool IsMuted { get; }
    void SetVolume(float volume);
    void SetVolume(ChannelType channel, float volume);

    /// <summary>For a while: what the user muted stays muted.</summary>
    void Mute(bool flag);
    void Mute(ChannelType channel, bool flag);
    bool isMutedChanel(ChannelType channel);
    void HightLight(ChannelType channel, bool flag);
    Dictionary<ChannelType, bool> GetChannelsMuteSates();
}

public interface IChannelButtons
{
    void Play(AudioButtons effectType);
}

public interface IChannelUI_Effects
{
    void Play(UI_Effects effectType);
    void Stop();
    void PlayRandom(IReadOnlyList<UI_Effects> effectTypes);
}

/// <summary>Told by whoever plays a video, so that the other sounds make room.</summary>
public interface IChannelVideo
{
    void PlaySound();
    void Stop();
}

/// <summary>The narrator.</summary>
public interface IChannelDictor
{
    /// <summary>While set, a phrase that would cut off the playing one waits instead.</summary>
    bool IsDictorUnbreakable { get; set; }
    Action<bool>? StateChanged { get; set; }
    bool IsPlaying { get; }
    void Play(AudioDictors dictor, bool breakCurrentDictor, Action? onEnd = null);
    void Play(SoundData sound, bool breakCurrentDictor, Action? onEnd = null);
    void PlayNameAndSound(SoundData sound);

    /// <summary>Calls the end callback of the phrase that it cuts off.</summary>
    void Stop();
}

/// <summary>For sounds that fall silent together with the narrator's voice.</summary>
public interface IChannelStateForAnimals
{
    bool IsMuted { get; }
    Action<bool>? OnMuteChanged { get; set; }
}
