using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// A button in the corner that opens three switches, for the music, the clicks and effects, and the voice. They show what
/// the audio manager says, so each scene's panel knows what was switched off in another one.
/// </summary>
public sealed class SoundControlView : IHasContent, IFrameStep
{
    /// <summary>Seconds without a touch until the switches hide again.</summary>
    private const float DelayToHide = 7;

    private readonly IAudioManager _audio;
    private readonly FrameTimes _frames;
    private readonly Widget _buttonsPanel;
    private readonly Widget _somethingOff;
    private readonly Switch[] _switches;
    private float _panelTimer;

    public SoundControlView(IAudioManager audio, FrameTimes frames)
    {
        _audio = audio;
        _frames = frames;
        var layout = Layout.Load("SoundControl");
        Content = layout.Root;
        Content.VisibleChanged += (_, _) => Open(false);
        _buttonsPanel = layout.Find<Panel>("ButtonsPanel");
        _somethingOff = layout.Find<PictureBox>("_somethingOff");
        _switches =
        [
            Find("MusicSoundToggle", "_musicOff", "Music", ChannelType.Background),
            Find("BtnSoundToggle", "_soundsOff", "Sound", ChannelType.Buttons, ChannelType.UI_Effects),
            Find("DictorToggle", "_voiceOff", "Voice", ChannelType.Dictor),
        ];
        layout.Find<PressButton>("MainButton").Click += (_, _) => Open(!_buttonsPanel.Visible);

        Switch Find(string button, string cross, string name, params ChannelType[] channels)
        {
            var found = new Switch(layout.Find<PressButton>(button), layout.Find<PictureBox>(cross), name, channels);
            found.Button.Click += (_, _) => Turn(found);
            return found;
        }
    }

    public Widget Content { get; }

    /// <summary>A video silences others while it plays, so the states change by themselves, too.</summary>
    void IFrameStep.OnFrame()
    {
        ShowStates();
        if (!_buttonsPanel.Visible)
            return;
        _panelTimer -= _frames.Delta;
        if (_panelTimer <= 0)
            Open(false);
    }

    private void Open(bool open)
    {
        _buttonsPanel.Visible = open;
        _panelTimer = DelayToHide;
    }

    private void Turn(Switch turned)
    {
        var off = !turned.Cross.Visible;
        foreach (var channel in turned.Channels)
            _audio.Mute(channel, off);
        AmplitudeService.LogEvent(turned.Name, ("state", off ? "off" : "on"));
        _panelTimer = DelayToHide;
        ShowStates();
    }

    private void ShowStates()
    {
        var isSomethingOff = false;
        foreach (var one in _switches)
            isSomethingOff |= one.Cross.Visible = _audio.isMutedChanel(one.Channels[0]);
        _somethingOff.Visible = isSomethingOff;
    }

    private sealed record Switch(PressButton Button, Widget Cross, string Name, ChannelType[] Channels);
}
