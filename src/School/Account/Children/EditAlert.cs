using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The reminders of the current child, or of one that is being added.</summary>
public sealed class EditAlert : ReminderWindow
{
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly IPopUp _popUp;
    private readonly WeekDays _weekToggles;

    public EditAlert(
        SceneLife life,
        IChannelUI_Effects effects,
        NotificationConsole notices,
        ICurrentCoreGetter<IChild> currentChild,
        IPopUp popUp
    )
        : base(life, layout: "EditAlert", effects, notices)
    {
        _currentChild = currentChild;
        _popUp = popUp;
        _weekToggles = Find<WeekDays>("_weekToggles");
        Find<PressButton>("ConfirmButton").Click += (_, _) => Run(_ => Confirm());
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
        ToglesInteractable(false); // until it is filled
    }

    protected override IReadOnlyList<int> NotificationDays
    {
        get => _weekToggles.Days;
        set => _weekToggles.Days = value;
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        if (!IsForNewChild && _currentChild.Value?.Notifications is { } saved)
            Fill(saved);
    }

    protected override void ToglesInteractable(bool isActive) => _weekToggles.Enabled = isActive;

    private async Task Confirm()
    {
        var chosen = Chosen;
        if (chosen is { RemindAboutLessons: true, Days.Count: 0 })
            _popUp.Show(new("Напоминания", "Для включения напоминаний, нужно выбрать хотя бы один день в расписании."));
        else if (
            IsForNewChild
            || _currentChild.Value is { } child && await child.UpdateInfo(child.Info with { Notifications = chosen })
        )
            LeavePanel();
    }
}
