using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Two numbers that belong together, such as a size or a place.</summary>
public sealed class Vector2FieldView : ColumnPanel
{
    private readonly TextLabel _label = new("staff-second");

    public Vector2FieldView()
    {
        Spacing = 4;
        var row = new RowPanel { Spacing = 12 };
        row.Widgets.Add(XInput);
        row.Widgets.Add(YInput);
        Widgets.Add(_label);
        Widgets.Add(row);
    }

    public InputBox XInput { get; } = new("staff-field") { Width = 90 };
    public InputBox YInput { get; } = new("staff-field") { Width = 90 };

    public string? Label
    {
        get => _label.Text;
        set => _label.Text = value;
    }
}
