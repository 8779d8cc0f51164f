using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The reminders of an account's first child. Most parents find their days among the ready sets.</summary>
public sealed class RegistrationEditAlert : ReminderWindow
{
    private static readonly int[][] s_sets =
    [
        [1, 2, 3, 4, 5, 6, 7],
        [1, 2, 3, 4, 5],
        [6, 7],
    ];

    private readonly RadioButton[] _toggles;
    private readonly TextLabel _customDaysText;
    private readonly Widget _daysContent;
    private readonly WeekDays _daysToggle;
    private readonly TextLabel _errorText;
    private IReadOnlyList<int> _notificationDays = [];

    public RegistrationEditAlert(SceneLife life, IChannelUI_Effects effects, NotificationConsole notices)
        : base(life, layout: "RegistrationEditAlert", effects, notices)
    {
        _daysContent = Find<Widget>("_days_content");
        _daysToggle = Find<WeekDays>("_daysToggle");
        _errorText = Find<TextLabel>("ErrorText");
        _customDaysText = Find<TextLabel>("_customDaysText");
        _toggles =
        [
            Find<RadioButton>("_everyDayToggle"),
            Find<RadioButton>("_jobDaysToggle"),
            Find<RadioButton>("_noJobDaysToggle"),
            Find<RadioButton>("_customDaysToggle"),
        ];
        foreach (var (i, days) in s_sets.Index())
            _toggles[i].Click += (_, _) => NotificationDays = days;
        _toggles[^1].Click += (_, _) => _daysContent.Visible = true;
        Find<PressButton>("ConfirmDaysButton").Click += (_, _) => SaveDaysPopup();
        Find<PressButton>("ConfirmButton").Click += (_, _) => Confirm();
        Fill(Usual);
    }

    protected override IReadOnlyList<int> NotificationDays
    {
        get => _notificationDays;
        set
        {
            _notificationDays = value;
            _daysToggle.Days = value;
            _daysContent.Visible = _errorText.Visible = false;
            var set = Array.FindIndex(s_sets, days => days.SequenceEqual(value));
            _toggles[set < 0 ? ^1 : set].IsPressed = true;
            _customDaysText.Text = set < 0 ? $"Дни: {ReminderText.Days(value)}" : "Выбрать дни";
        }
    }

    protected override void ToglesInteractable(bool isActive)
    {
        foreach (var toggle in _toggles)
            toggle.Enabled = isActive;
        if (isActive)
            Fill(Usual);
        else
            _daysContent.Visible = false;
    }

    /// <returns>False when no day is chosen.</returns>
    private bool SaveDaysPopup()
    {
        _errorText.Visible = _daysToggle.Days.Count == 0;
        if (!_errorText.Visible)
            NotificationDays = _daysToggle.Days;
        return !_errorText.Visible;
    }

    private void Confirm()
    {
        if (_daysContent.Visible && !SaveDaysPopup())
            return;

        var chosen = Chosen;
        AmplitudeService.LogEvent(
            "Enabled_Notice",
            ("notice", chosen.RemindAboutLessons ? "on" : "off"),
            ("notice_days", string.Join(';', chosen.Days)),
            ("notice_time", chosen.TimeSend)
        );
        LeavePanel();
    }
}
