/*
 * Puts two number inputs side by side under one label, with a single error line for both. Each
 * input has its own NumberInput and its own style, while Say settles which message the shared line
 * holds. The owner wires X and Y by Take or TakeWhole and calls Show to display a pair.
 */
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Two numbers that belong together, such as a size or a place.</summary>
public sealed class Vector2FieldView : ColumnPanel, INumberField
{
    private readonly TextLabel _label = new("staff-second");
    private readonly TextLabel _error = new("staff-error") { Wrap = true, Visible = false };

    public Vector2FieldView()
    {
        Spacing = 4;
        var row = new RowPanel { Spacing = 12 };
        row.Widgets.Add(XInput);
        row.Widgets.Add(YInput);
        Widgets.Add(_label);
        Widgets.Add(row);
        Widgets.Add(_error);
        X = new(XInput, error => Say(XInput, error));
        Y = new(YInput, error => Say(YInput, error));
    }

    public InputBox XInput { get; } = new("staff-field") { Width = 90 };
    public InputBox YInput { get; } = new("staff-field") { Width = 90 };
    public NumberInput X { get; }
    public NumberInput Y { get; }
    public bool HasWrongNumber => X.IsWrong || Y.IsWrong;
    public string Error => _error.Text ?? "";

    public string? Label
    {
        get => _label.Text;
        set => _label.Text = value;
    }

    public void Show(float x, float y)
    {
        X.Show(x);
        Y.Show(y);
    }

    private void Say(InputBox field, string error)
    {
        var width = field.Width; // a style brings its own
        field.SetStyle(error.Length > 0 ? "staff-field-error" : "staff-field");
        field.Width = width;
        // NumberInput updates IsWrong before it calls here, so a field that reports no error no
        // longer counts. If X holds a wrong number and Y is then accepted, Y gets its plain style
        // but X's reason stays.
        if (error.Length == 0 && HasWrongNumber)
            return; // the other one's
        _error.Text = error;
        _error.Visible = error.Length > 0;
    }
}
