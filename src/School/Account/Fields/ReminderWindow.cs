using Myra.Graphics2D.UI;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Whether a child is reminded of its lessons, on which days and when.</summary>
public abstract class ReminderWindow : WindowBase, INewChildReminders
{
    private static readonly TimeOnly s_usualTime = new(17, 0);

    private readonly NotificationConsole _notices;
    private readonly CheckButton _mainToggle;
    private readonly TimePickerView _timePicker;

    protected ReminderWindow(SceneLife life, string layout, IChannelUI_Effects effects, NotificationConsole notices)
        : base(life, layout)
    {
        _notices = notices;
        _mainToggle = Find<CheckButton>("Main_Notification_Toggle");
        _mainToggle.IsCheckedChanged += (_, _) => ToglesInteractable(_mainToggle.IsChecked);
        _timePicker = Find<TimePickerView>("timePicker");
        _timePicker.Construct(effects);
    }

    public Notifications Chosen => new(_mainToggle.IsChecked, $"{_timePicker.Time:HH:mm}", NotificationDays);

    /// <summary>1 is Monday.</summary>
    protected abstract IReadOnlyList<int> NotificationDays { get; set; }

    public void Reset() => Fill(remind: true, s_usualTime, [6]);

    public abstract void Open();

    protected override void ContentActivated()
    {
        base.ContentActivated();
        Find<Widget>("OnlyWhileOpen").Visible = !_notices.OutlivesTheProgram;
    }

    /// <summary>Days can be chosen only while there are reminders.</summary>
    protected abstract void ToglesInteractable(bool isActive);

    /// <param name="time">None: the usual one.</param>
    protected void Fill(bool remind, TimeOnly? time, IReadOnlyList<int> days)
    {
        _mainToggle.IsChecked = remind;
        _timePicker.SetTime(time ?? s_usualTime);
        NotificationDays = days;
    }
}
