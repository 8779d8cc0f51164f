using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>As they stand in the fields.</summary>
public sealed record ChildTexts(string Name, string Day, string Month, string Year, AvatarType Avatar);

/// <summary>The current child's name, birthday and animal.</summary>
public sealed class EditChildInfo : WindowBase, IDisposable
{
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly IPopUp _popUp;
    private readonly TimeProvider _clock;
    private readonly FormDraft<ChildTexts> _draft;
    private readonly InputBox _nameInputField;
    private readonly InputBox _birthDay;
    private readonly InputBox _birthMonth;
    private readonly InputBox _birthYear;
    private readonly SetAvatar _avatars;
    private readonly PressButton _saveButton;

    public EditChildInfo(
        SceneLife life,
        ICurrentCoreGetter<IChild> currentChild,
        IPopUp popUp,
        TimeProvider clock,
        FormDraft<ChildTexts> draft
    )
        : base(life, layout: "EditChildInfo")
    {
        _draft = draft;
        _currentChild = currentChild;
        _popUp = popUp;
        _clock = clock;
        _nameInputField = Find<InputBox>("_nameInputField");
        _birthDay = Number("_birthDay", 2);
        _birthMonth = Number("_birthMonth", 2);
        _birthYear = Number("_birthYear", 4);
        _avatars = Find<SetAvatar>("_avatars");
        _avatars.Construct("CalmAvatarItem");
        _saveButton = Find<PressButton>("SaveButton");
        _saveButton.Click += (_, _) => Run(_ => Save());
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();

        InputBox Number(string id, int digits)
        {
            var field = Find<InputBox>(id);
            field.MaxLength = digits;
            field.Accepts = char.IsAsciiDigit;
            field.EditEnded += (_, _) => WidgetFrames.Animate(_ => CorrectWhenLeft()); // the next field has the caret by then
            return field;
        }
    }

    /// <summary>As it stands in the fields; none while a part is missing.</summary>
    private string? Birthday => BirthFields.Write(_birthDay.Text, _birthMonth.Text, _birthYear.Text);

    private ChildTexts Texts
    {
        get => new(_nameInputField.Text, _birthDay.Text, _birthMonth.Text, _birthYear.Text, _avatars.SelectedAvatar);
        set
        {
            (_nameInputField.Text, _avatars.SelectedAvatar) = (value.Name, value.Avatar);
            (_birthDay.Text, _birthMonth.Text, _birthYear.Text) = (value.Day, value.Month, value.Year);
        }
    }

    /// <summary>Who closes the window has had enough; who was called away has not.</summary>
    public void Dispose()
    {
        if (IsContentActive)
            _draft.Keep(_currentChild.Value, Texts);
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        if (_currentChild.Value is not { } child)
            return;

        var day = BirthFields.Read(child.Birthday);
        Texts = _draft.Of(child) ?? new(child.Name ?? "", $"{day?.Day}", $"{day?.Month}", $"{day?.Year}", child.Avatar);
        _draft.Keep(child, null);
    }

    /// <summary>
    /// 31 is a good day until the month is typed as well. Who goes straight to the save button sees a corrected date before
    /// it is stored.
    /// </summary>
    private bool CorrectWhenLeft()
    {
        if (
            !_saveButton.IsPressed
            && !_birthDay.IsKeyboardFocused
            && !_birthMonth.IsKeyboardFocused
            && !_birthYear.IsKeyboardFocused
            && Birthday != _currentChild.Value?.Birthday
        )
            ResetDateError();
        return false;
    }

    /// <summary>What is no date becomes the nearest one.</summary>
    private void ResetDateError() =>
        (_birthDay.Text, _birthMonth.Text, _birthYear.Text) = BirthFields.Correct(
            _birthDay.Text ?? "",
            _birthMonth.Text ?? "",
            _birthYear.Text ?? "",
            _clock.GetLocalNow().Year,
            BirthFields.Read(_currentChild.Value?.Birthday)
        );

    private async Task Save()
    {
        if (_currentChild.Value is not { } child)
            return;
        if (string.IsNullOrWhiteSpace(_nameInputField.Text))
        {
            _popUp.Show(
                new("Изменение данных ученика", "Введите имя ученика.") { OnButton = _nameInputField.SetKeyboardFocus }
            );
            return;
        }

        if (Birthday is not { } birthday)
        {
            _popUp.Show(
                new("Изменить данные ученика", "Укажите дату рождения.") { OnButton = _birthDay.SetKeyboardFocus }
            );
            return;
        }
        if (birthday != child.Birthday)
            ResetDateError();
        if (Birthday != birthday)
        {
            _popUp.Show(
                new(
                    "Изменить данные ученика",
                    $"Такая дата не подходит. Ближайшая — {BirthFields.Read(Birthday):dd.MM.yyyy}. Проверьте её и "
                        + "сохраните ещё раз."
                )
                {
                    OnButton = _birthDay.SetKeyboardFocus,
                }
            );
            return;
        }
        var info = child.Info with
        {
            Name = _nameInputField.Text,
            Birthday = birthday,
            Avatar = _avatars.SelectedAvatar,
        };
        if (await child.UpdateInfo(info))
            LeavePanel();
    }
}
