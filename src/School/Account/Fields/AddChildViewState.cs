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
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly UniversalInputField _nameField;
    private readonly DatePickerPanelView _datePicker;
    private readonly SetAvatar _avatars;
    private readonly CheckButton _alertToggle;
    private readonly PressButton _remindersButton;
    private readonly ChildInfo _blank;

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
            Reminders = Reminders; // as the switch says now
            if (_alertToggle.IsChecked)
                ChooseReminders();
        };
        _remindersButton.Click += (_, _) => ChooseReminders();
        Find<PressButton>("AddNewChildButton").Click += (_, _) => Run(TryValidate);
        Reminders = ReminderWindow.Usual;
        _blank = Child;

        void ChooseReminders() => reminders.Open(Reminders, chosen => Reminders = chosen);
    }

    /// <summary>As it stands in the form, until it is added.</summary>
    protected ChildInfo Child
    {
        get =>
            new(
                _nameField.Text,
                _avatars.SelectedAvatar,
                $"{_datePicker.SelectedDate:yyyy-MM-dd}",
                StudyMode.Easy,
                Reminders
            );
        set
        {
            _nameField.Text = value.Name;
            _nameField.ResetError();
            _avatars.SelectedAvatar = value.Avatar;
            _datePicker.SelectedDate = BirthFields.Read(value.Birthday)!.Value;
            Reminders = value.Notifications;
        }
    }

    private Notifications Reminders
    {
        get => field with { RemindAboutLessons = _alertToggle.IsChecked };
        set
        {
            field = value;
            _alertToggle.IsChecked = value.RemindAboutLessons;
            _remindersButton.Text = ReminderText.Of(value);
        }
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _nameField.Select();
    }

    /// <summary>The child is there.</summary>
    protected abstract void Leave();

    /// <summary>For another child.</summary>
    protected void Clear() => Child = _blank;

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel(); // also keeps a second tap away
        try
        {
            if (!await UniversalInputField.ValidateForm(sceneEnded, _nameField))
                return;
            if (!await _newChild.Add(Child))
            {
                _popUp.ShowNoNetwork();
                return;
            }
            Clear();
            Leave();
        }
        catch (RequestException e)
        {
            var reasons = e.Refusal?.Reasons.ReplaceLineEndings("") ?? "Не удалось связаться со школой.";
            _popUp.Show(new("Добавление ученика", reasons) { Color = ButtonColor.orange });
        }
    }
}
