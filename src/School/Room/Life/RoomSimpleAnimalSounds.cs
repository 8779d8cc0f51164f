/*
 * Plays the clips that belong to animation tags through a fixed set of voices that all living
 * things share. The constructor makes the voices and ties them to the channel's mute state.
 * AnimationEvent then finds a clip by life type and tag, and hands it to a voice that is free.
 * Dispose lets go of the channel.
 */
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>Gives living things their voices, all of a kind the same ones. They fall silent together with the narrator.</summary>
public sealed class RoomSimpleAnimalSounds : IRoomAudio, IDisposable
{
    private const int AudioSources = 6;

    private readonly SoundTable _sounds;
    private readonly IChannelStateForAnimals _soundChannelState;
    private readonly Voice[] _voices;

    public RoomSimpleAnimalSounds(
        Func<SoundPlayer> player,
        SoundTable sounds,
        IChannelStateForAnimals soundChannelState
    )
    {
        (_sounds, _soundChannelState) = (sounds, soundChannelState);
        _voices = [.. Enumerable.Range(0, AudioSources).Select(_ => new Voice(player()))];
        // The present state is applied by hand, since the handler set next hears of later changes
        // only.
        SetAnimalSoundMute(soundChannelState.IsMuted);
        soundChannelState.OnMuteChanged = SetAnimalSoundMute;
    }

    public void Dispose() => _soundChannelState.OnMuteChanged = null;

    public void AnimationEvent(IRoomObject? roomObject, string animationTag)
    {
        if (animationTag == "death")
        {
            // Only voices last used by this object stop. The method then goes on, so a clip for
            // "death" itself can still play.
            foreach (var voice in _voices.Where(voice => voice.Owner == roomObject))
                voice.Player.Stop();
        }
        if (
            roomObject?.GetPrototype() is not { } kind
            || _sounds.Living((int)kind.GetLifeType(), animationTag) is not { } clip
        )
            return;
        // With all voices busy the first one is taken, and what it played gives way.
        var free = Array.Find(_voices, voice => !voice.Player.IsPlaying) ?? _voices[0];
        free.Owner = roomObject;
        // True only when every voice was busy: the same clip then plays on for its new owner
        // instead of starting over.
        if (free.Player.IsPlaying && free.Player.Clip == clip)
            return;
        free.Player.Clip = clip;
        free.Player.Play();
    }

    private void SetAnimalSoundMute(bool flag)
    {
        foreach (var voice in _voices)
            voice.Player.IsMuted = flag;
    }

    private sealed class Voice(SoundPlayer player)
    {
        public SoundPlayer Player => player;

        /// <summary>Whose sound it plays, or played last.</summary>
        public IRoomObject? Owner { get; set; }
    }
}
