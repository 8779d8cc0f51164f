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
    private Action<Notifications>? _done;

    protected ReminderWindow(SceneLife life, string layout, IChannelUI_Effects effects, NotificationConsole notices)
        : base(life, layout)
    {
        _notices = notices;
        _mainToggle = Find<CheckButton>("Main_Notification_Toggle");
        _mainToggle.IsCheckedChanged += (_, _) => ToglesInteractable(_mainToggle.IsChecked);
        _timePicker = Find<TimePickerView>("timePicker");
        _timePicker.Construct(effects);
    }

    public static Notifications Usual => new(remind: true, $"{s_usualTime:HH:mm}", days: [6]);

    protected Notifications Chosen => new(_mainToggle.IsChecked, $"{_timePicker.Time:HH:mm}", NotificationDays);

    /// <summary>Nothing is sent.</summary>
    protected bool IsForNewChild => _done is not null;

    /// <summary>1 is Monday.</summary>
    protected abstract IReadOnlyList<int> NotificationDays { get; set; }

    public void Open(Notifications chosen, Action<Notifications> done)
    {
        _done = done;
        Fill(chosen);
        ShowSelf();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        Find<Widget>("OnlyWhileOpen").Visible = !_notices.OutlivesTheProgram;
    }

    protected override void ContentDeactivated()
    {
        base.ContentDeactivated();
        _done?.Invoke(Chosen);
        _done = null;
    }

    /// <summary>Days can be chosen only while there are reminders.</summary>
    protected abstract void ToglesInteractable(bool isActive);

    protected void Fill(Notifications chosen)
    {
        _mainToggle.IsChecked = chosen.RemindAboutLessons;
        _timePicker.Time = (chosen.Days.Count == 0 ? null : chosen.Time) ?? s_usualTime;
        NotificationDays = chosen.Days;
    }
}
