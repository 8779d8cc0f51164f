using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// A field with its name above and the server's objection below. Layouts place it; the form's window gives it the
/// services with which it asks the server.
/// </summary>
public sealed class UniversalInputField : Panel
{
    private const int LongestPassword = 20;
    private const int LongestMessage = 1000;

    /// <summary>Its room is always there: what is below must not slide away under the pointer.</summary>
    private const int ErrorRoom = 40;

    private readonly InputBox _field;
    private readonly TextLabel _placeholderText;
    private readonly TextLabel _errorText;
    private readonly PressButton _eyeToggle;
    private ApiService _api = null!;
    private IChannelUI_Effects _effects = null!;

    public UniversalInputField()
    {
        var layout = Layout.Load("UniversalInputField");
        _field = layout.Find<InputBox>("Field");
        _placeholderText = layout.Find<TextLabel>("_placeholderText");
        _errorText = layout.Find<TextLabel>("_errorText");
        _eyeToggle = layout.Find<PressButton>("_Password_Eye_Toggle");
        _eyeToggle.Click += (_, _) => ShowPassword(_field.PasswordField);
        _field.TextChangedByUser += (_, _) =>
        {
            ResetError();
            TextChangedByUser?.Invoke();
        };
        _field.EditEnded += (_, _) => EditEnded?.Invoke();
        _field.Entered += (_, _) => Entered?.Invoke();
        Widgets.Add(layout.Root);
        FieldType = FieldTypeEnum.name;
    }

    /// <summary>Somebody pressed Enter in it.</summary>
    public event Action? Entered;

    public event Action? TextChangedByUser;

    /// <summary>Somebody is done with it.</summary>
    public event Action? EditEnded;

    public FieldTypeEnum FieldType
    {
        get;
        set
        {
            field = value;
            _eyeToggle.Visible = _field.PasswordField = value == FieldTypeEnum.password;
            _field.MaxLength = value switch
            {
                FieldTypeEnum.password => LongestPassword,
                FieldTypeEnum.message => LongestMessage,
                _ => 0,
            };
            _field.Accepts = value == FieldTypeEnum.email ? letter => !char.IsWhiteSpace(letter) : null;
        }
    }

    public MethodEnum Method { get; set; } = MethodEnum.auth;

    /// <summary>The server may refuse the text. What it says of other fields is not shown and stops nobody.</summary>
    public bool ObligatoryField { get; set; } = true;

    public string PlaceholderText
    {
        get => _placeholderText.Text;
        set => _placeholderText.Text = value;
    }

    /// <summary>Shown in the field while it is empty.</summary>
    public string HintText
    {
        get => _field.HintText;
        set => _field.HintText = value;
    }

    /// <summary>Shown under the field whatever the server says.</summary>
    public string? StandartText { get; set; }

    public string Text
    {
        get => _field.Text ?? "";
        set => _field.Text = value;
    }

    /// <summary>How the last finished validation ended.</summary>
    public bool Valid { get; private set; }

    /// <summary>What is wrong with the text, as it stands under the field.</summary>
    public string? Reason => _errorText.Visible ? _errorText.Text : null;

    public bool IsBeingTyped => _field.IsKeyboardFocused;

    /// <summary>The last validation got no word from the server, so nothing is known of the text.</summary>
    public bool IsServerSilent { get; private set; }

    public void Construct(ApiService api, IChannelUI_Effects effects) => (_api, _effects) = (api, effects);

    /// <summary>
    /// Asks about a whole form. However much of it the server refuses, that sounds once, and the first such field gets the
    /// caret.
    /// </summary>
    /// <returns>Whether all texts may be used.</returns>
    public static async Task<bool> ValidateForm(CancellationToken cancel, params UniversalInputField[] fields)
    {
        bool[] valid = await Task.WhenAll(fields.Select(field => field.Validate(cancel)));
        if (fields.FirstOrDefault(field => field._errorText.Visible) is { } refused)
        {
            refused._effects.Play(UI_Effects.Error);
            refused.AskAgain();
        }
        return valid.All(isValid => isValid);
    }

    /// <param name="text">None marks the field without a word.</param>
    public void InitError(string? text = null)
    {
        Mark(text);
        _effects.Play(UI_Effects.Error);
    }

    /// <summary>Without a sound, for the second field of an error that has sounded.</summary>
    public void Mark(string? text = null)
    {
        Wear("calm-field-error");
        text = StandartText ?? text?.ReplaceLineEndings("");
        _errorText.Text = text == "" ? "Ошибка (Текст от АПИ пустой)" : text;
        // before its first frame the field has no width yet
        _errorText.Fit(new(Math.Max(_field.Bounds.Width, Width ?? 0), ErrorRoom), 28, 24, 20, 17);
        _errorText.Visible = text is not null;
    }

    private async Task<bool> Validate(CancellationToken cancel)
    {
        ResetError();
        IsServerSilent = false;
        var text = Text;
        try
        {
            var answer = await _api.ValidateField($"{FieldType}", text, $"{Method}", cancel);
            answer.ThrowIfRefused();
            Valid = true;
        }
        catch (RequestException e)
        {
            IsServerSilent = !e.IsRefused;
            Valid = !ObligatoryField;
            if (ObligatoryField && text == Text) // else somebody has typed on meanwhile
                Mark(e.IsRefused ? e.Refusal!.Reasons : "Не удалось проверить. Попробуйте ещё раз.");
        }
        var outcome = Valid ? "<color=green><b>SUCCESS</b></color>" : "<color=red><b>FAIL</b></color>";
        Logger.Log($"VALIDATE [{FieldType}] {outcome}");
        return Valid;
    }

    public void ResetError()
    {
        Wear("calm-field");
        _errorText.Visible = false;
    }

    public void ShowPassword(bool isActive)
    {
        _eyeToggle.Icon = isActive ? "icon-eye" : "icon-eye-closed";
        _field.PasswordField = !isActive;
        _field.SetKeyboardFocus();
    }

    /// <summary>What is typed goes here, behind what stands there.</summary>
    public void Select() => _field.TypeOn();

    /// <summary>What is typed mends a wrong text, or takes the place of a password, which nobody can see to mend.</summary>
    public void AskAgain()
    {
        Select();
        if (_field.PasswordField)
            _field.SelectWhole();
    }

    private void Wear(string style)
    {
        var field = Theme.Current.TextBoxStyles[style];
        (_field.Background, _field.FocusedBackground) = (field.Background, field.FocusedBackground);
    }
}
