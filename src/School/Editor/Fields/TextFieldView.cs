/*
 * Stacks a label, an input and an error line, and joins them to a NumberInput for fields that hold
 * numbers. The NumberInput checks an entry when editing ends and reports through the Error setter,
 * which also switches the input's style. A field for plain text can leave Number alone.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>A field with its name above and, when something is wrong with it, the reason below.</summary>
public class TextFieldView : ColumnPanel, INumberField
{
    private readonly TextLabel _label = new("staff-second");
    private readonly TextLabel _error = new("staff-error") { Wrap = true, Visible = false };

    public TextFieldView()
    {
        Spacing = 4;
        Widgets.Add(_label);
        Widgets.Add(TextInput);
        Widgets.Add(_error);
        Number = new(TextInput, error => Error = error);
        // Only the message goes while somebody types; HasWrongNumber stays true until the
        // NumberInput next shows a number from the record.
        TextInput.TextChangedByUser += (_, _) => Error = "";
    }

    public InputBox TextInput { get; } = new("staff-field") { HorizontalAlignment = HorizontalAlignment.Stretch };

    /// <summary>For fields with numbers.</summary>
    public NumberInput Number { get; }
    public bool HasWrongNumber => Number.IsWrong;

    public string? Label
    {
        get => _label.Text;
        set => _label.Text = value;
    }

    public string? HintText
    {
        get => TextInput.HintText;
        set => TextInput.HintText = value;
    }

    /// <summary>Takes numbers only.</summary>
    public bool Numeric
    {
        get;
        set
        {
            // Setting true while it is already true must not attach a second corrector to the same
            // input.
            if (value && !field)
                InputFieldNumericCorrector.Watch(TextInput);
            field = value;
        }
    }

    /// <summary>Gone as soon as somebody types.</summary>
    public string Error
    {
        get => _error.Text ?? "";
        set
        {
            _error.Text = value;
            _error.Visible = value.Length > 0;
            TextInput.SetStyle(value.Length > 0 ? "staff-field-error" : "staff-field");
        }
    }
}
