/*
 * Looks an effect up in the sound table, reports the channel as sounding and plays the clip as a
 * one-shot; an effect without a clip is only logged.
 */
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Effects, which sound over one another.</summary>
public sealed class ChannelUI_Effects(SoundPlayer player, SoundTable sounds, Random random)
    : ChannelBase(player),
        IChannelUI_Effects
{
    public override ChannelType ChannelType => ChannelType.UI_Effects;

    public void Play(UI_Effects effectType)
    {
        if (sounds.Effect(effectType) is not { } clip)
        {
            Logger.LogError($"[ChannelUI_Effects] No sound for {effectType}");
            return;
        }

        StateChanged?.Invoke(true);
        Player.PlayOneShot(clip);
    }

    public void Stop() => Player.Stop();

    /// <summary>
    /// The list must not be empty: Next(0) gives 0, and there is no element to take.
    /// </summary>
    public void PlayRandom(IReadOnlyList<UI_Effects> effectTypes) => Play(effectTypes[random.Next(effectTypes.Count)]);
}
