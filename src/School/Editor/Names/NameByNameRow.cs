using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>Another form of a name.</summary>
public sealed class NameByNameRow : Grid
{
    private readonly InputBox _field = new("staff-field") { HorizontalAlignment = HorizontalAlignment.Stretch };

    public NameByNameRow(string name)
    {
        ColumnSpacing = 16;
        ColumnsProportions.Add(new Proportion(ProportionType.Fill));
        ColumnsProportions.Add(new Proportion(ProportionType.Auto));
        Normalise(_field);
        Name = name;
        var delete = new PressButton("staff-white")
        {
            Icon = "icon-bin",
            IconSize = 26,
            Width = 56,
            Padding = new(0, 0, 0, 4),
        };
        delete.Click += (_, _) => RemoveFromParent();
        SetColumn(delete, 1);
        Widgets.Add(_field);
        Widgets.Add(delete);
    }

    public string Name
    {
        get => _field.Text;
        set => _field.Text = value;
    }

    /// <summary>While somebody types, the text gets the form in which names are compared.</summary>
    public static void Normalise(InputBox field) =>
        field.ValueChanging += (_, change) => change.NewValue = NameSearcher.ConvertToLowerAndTurnE(change.NewValue);
}
