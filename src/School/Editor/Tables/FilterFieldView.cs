/*
 * A text field with an optional title and a clear button, made to narrow one column of a table.
 * FiltersHandler checks each change while the person types, and a refused one is undone. Listeners
 * such as TableView hear of the text through OnChangeValue only when the edit ends or the field is
 * cleared.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>A text that narrows a list, once the person is done with typing.</summary>
public sealed class FilterFieldView : ColumnPanel
{
    private readonly TextLabel _title = new("staff-second") { Visible = false };
    private readonly InputBox _input = new("staff-field") { HorizontalAlignment = HorizontalAlignment.Stretch };
    private readonly PressButton _clear = new("staff-crumb")
    {
        Icon = "icon-close",
        IconSize = 20,
        Width = 44,
        HorizontalAlignment = HorizontalAlignment.Right,
        Visible = false,
    };

    public FilterFieldView()
    {
        Spacing = 4;
        var field = new Panel();
        field.Widgets.Add(_input);
        field.Widgets.Add(_clear);
        Widgets.Add(_title);
        Widgets.Add(field);
        _input.ValueChanging += (_, change) =>
        {
            // The whole change is undone, not just the wrong character: pasting "abc!" adds
            // nothing. Null counts as empty, which passes.
            if (!FiltersHandler.Validate(change.NewValue ?? "", AllowWhiteSpace))
                change.NewValue = change.OldValue;
        };
        _input.TextChanged += (_, _) => _clear.Visible = Value.Length > 0;
        _input.EditEnded += (_, _) => OnChangeValue?.Invoke(Value);
        _clear.Click += (_, _) => Clear();
    }

    public event Action<string>? OnChangeValue;

    /// <summary>The table's column that it narrows.</summary>
    public int Column { get; set; }

    /// <summary>
    /// Read at each change, so it can be set after construction; a text already there is not
    /// checked again.
    /// </summary>
    public bool AllowWhiteSpace { get; set; } = true;

    public string Value
    {
        get => _input.Text;
        set => _input.Text = value;
    }

    public string? Title
    {
        get => _title.Text;
        set
        {
            _title.Text = value;
            _title.Visible = !string.IsNullOrEmpty(value);
        }
    }

    public string? Placeholder
    {
        get => _input.HintText;
        set => _input.HintText = value;
    }

    public void Clear()
    {
        Value = "";
        // Raised here because the button's press must widen the list without an edit that ends.
        OnChangeValue?.Invoke("");
    }
}
