/*
 * Holds the static ControlSounds.Tapped from construction to disposal and turns the name of a
 * tapped control's sound into a click on the button channel.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Lets every control click. A layout chooses another sound by <c>Sound="Btn_3"</c>.</summary>
public sealed class ClickSounds : IDisposable
{
    private readonly IChannelButtons _channel;

    public ClickSounds(IChannelButtons channel)
    {
        _channel = channel;
        ControlSounds.Tapped = Play;
    }

    public void Dispose() => ControlSounds.Tapped = null;

    private void Play(string? sound)
    {
        if (sound == "None")
            return;
        // No name means SimpleBtn; an unknown one is logged and clicks as SimpleBtn, too.
        if (!Enum.TryParse<AudioButtons>(sound ?? nameof(AudioButtons.SimpleBtn), out var click))
        {
            Logger.LogError($"No click is called \"{sound}\"");
            click = AudioButtons.SimpleBtn;
        }
        _channel.Play(click);
    }
}
