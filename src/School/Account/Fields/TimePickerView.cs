using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>An hour and a minute on wheels. Layouts place it.</summary>
public sealed class TimePickerView : Panel
{
    private readonly EntryWheel _alertHour;
    private readonly EntryWheel _alertMinute;

    public TimePickerView()
    {
        var layout = Layout.Load("TimePicker");
        _alertHour = layout.Find<EntryWheel>("_alertHour");
        _alertMinute = layout.Find<EntryWheel>("_alertMinute");
        _alertHour.SetEntries(Enumerable.Range(0, 24).Select(hour => $"{hour:D2}"));
        _alertMinute.SetEntries(Enumerable.Range(0, 60).Select(minute => $"{minute:D2}"));
        Widgets.Add(layout.Root);
    }

    public TimeOnly Time
    {
        get => new(_alertHour.Target, _alertMinute.Target);
        set
        {
            _alertHour.JumpTo(value.Hour);
            _alertMinute.JumpTo(value.Minute);
        }
    }

    public void Construct(IChannelUI_Effects effects) =>
        _alertHour.Tick = _alertMinute.Tick = () => effects.Play(UI_Effects.General_13_3);
}
