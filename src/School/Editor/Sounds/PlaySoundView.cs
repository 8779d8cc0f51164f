using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Editor;

/// <summary>What a <see cref="PlaySoundView"/> plays when it is pressed.</summary>
public sealed record SoundToPlay(int Id, SoundsPlayer Player);

/// <summary>A button that plays a sound and stops it, with a bar that shows how far it is.</summary>
public sealed class PlaySoundView : Panel, ITableCell
{
    private readonly HorizontalProgressBar _bar = new("calm")
    {
        Id = "Progress",
        Maximum = 1,
        Margin = new(0, 0, 72, 0),
        VerticalAlignment = VerticalAlignment.Center,
    };
    private readonly PressButton _button = new("staff-white")
    {
        Id = "PlayButton",
        Icon = "icon-play",
        IconSize = 24,
        Width = 56,
        Height = 48,
        Padding = new(0, 0, 0, 4),
        Sound = "None",
        HorizontalAlignment = HorizontalAlignment.Right,
        VerticalAlignment = VerticalAlignment.Center,
    };
    private SoundToPlay? _sound;
    private bool _moves;

    public PlaySoundView()
    {
        Widgets.Add(_bar);
        Widgets.Add(_button);
        _button.Click += (_, _) =>
        {
            _sound?.Player.PlayOrStop(_sound.Id);
            Follow();
        };
    }

    public void UpdateView(object? value)
    {
        _sound = value as SoundToPlay;
        Follow();
    }

    private void Follow()
    {
        if (!Refresh() || _moves)
            return;
        _moves = true;
        WidgetFrames.Animate(_ => _moves = Refresh());
    }

    private bool Refresh()
    {
        var plays = _sound?.Player.Plays(_sound.Id) == true;
        _bar.Visible = plays;
        _bar.Value = plays ? _sound!.Player.Progress : 0;
        var icon = plays ? "icon-pause" : "icon-play";
        if (_button.Icon != icon)
            _button.Icon = icon;
        return plays;
    }
}
