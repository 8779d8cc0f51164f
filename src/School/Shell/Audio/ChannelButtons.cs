/*
 * Looks a click up in the sound table and plays it on the channel's one player; for a click
 * without a sound it logs an error and leaves the player alone.
 */
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Clicks. A new one cuts off the one before.</summary>
public sealed class ChannelButtons(SoundPlayer player, SoundTable sounds) : ChannelBase(player), IChannelButtons
{
    public override ChannelType ChannelType => ChannelType.Buttons;

    public void Play(AudioButtons effectType)
    {
        if (sounds.Click(effectType) is not { } clip)
        {
            Logger.LogError($"[ChannelButtons] Проблема с конфигом: {effectType}");
            return;
        }

        Player.Clip = clip;
        Player.Play();
    }
}
