using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A new child: its name, its birthday, the animal it wants to be and when it is reminded of its lessons.</summary>
public abstract class AddChildViewState : WindowBase
{
    private readonly NewChild _newChild;
    private readonly INewChildReminders _reminders;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly UniversalInputField _nameField;
    private readonly DatePickerPanelView _datePicker;
    private readonly SetAvatar _avatars;
    private readonly CheckButton _alertToggle;
    private readonly PressButton _remindersButton;

    /// <param name="avatarItem">The layout of an animal's tile.</param>
    protected AddChildViewState(
        SceneLife life,
        ApiService api,
        NewChild newChild,
        IChannelUI_Effects effects,
        INewChildReminders reminders,
        ILoadWheel wheel,
        IPopUp popUp,
        TimeProvider clock,
        string layout,
        string avatarItem
    )
        : base(life, layout)
    {
        _newChild = newChild;
        _reminders = reminders;
        _wheel = wheel;
        _popUp = popUp;
        _nameField = Find<UniversalInputField>("_nameField");
        _nameField.Construct(api, effects);
        _datePicker = Find<DatePickerPanelView>("_datePicker");
        _datePicker.Construct(clock, effects);
        _avatars = Find<SetAvatar>("_avatars");
        _avatars.Construct(avatarItem);
        _alertToggle = Find<CheckButton>("_alertToggle");
        _remindersButton = Find<PressButton>("RemindersButton");

        _alertToggle.Click += (_, _) =>
        {
            if (_alertToggle.IsChecked)
                reminders.Open();
            ShowReminders();
        };
        _remindersButton.Click += (_, _) => reminders.Open();
        reminders.OnHide = () =>
        {
            _alertToggle.IsChecked = reminders.Chosen.RemindAboutLessons;
            ShowReminders();
        };
        Find<PressButton>("AddNewChildButton").Click += (_, _) => Run(TryValidate);
    }

    private Notifications Reminders =>
        _reminders.Chosen with
        {
            RemindAboutLessons = _alertToggle.IsChecked && _reminders.Chosen.RemindAboutLessons,
        };

    protected override void ContentActivated()
    {
        base.ContentActivated();
        Clear();
        _nameField.Select();
    }

    /// <summary>The child is there.</summary>
    protected abstract void Leave();

    private void Clear()
    {
        _nameField.Text = "";
        _nameField.ResetError();
        _reminders.Reset();
        _alertToggle.IsChecked = true;
        ShowReminders();
    }

    private void ShowReminders() => _remindersButton.Text = ReminderText.Of(Reminders);

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel(); // also keeps a second tap away
        try
        {
            if (!await UniversalInputField.ValidateForm(sceneEnded, _nameField))
                return;
            var isAdded = await _newChild.Add(
                new(
                    _nameField.Text,
                    _avatars.SelectedAvatar,
                    $"{_datePicker.SelectedDate:yyyy-MM-dd}",
                    StudyMode.Easy,
                    Reminders
                )
            );
            if (isAdded)
                Leave();
            else
                _popUp.ShowNoNetwork();
        }
        catch (RequestException e)
        {
            var reasons = e.Refusal?.Reasons.ReplaceLineEndings("") ?? "Не удалось связаться со школой.";
            _popUp.Show(new("Добавление ученика", reasons) { Color = ButtonColor.orange });
        }
    }
}
