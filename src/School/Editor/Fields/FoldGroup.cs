using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>
/// A part of a long form. Its head folds away what stands below; what is shown and hidden by itself needs a panel around
/// it.
/// </summary>
public sealed class FoldGroup : ColumnPanel
{
    private readonly PictureBox _arrow = new()
    {
        Source = "icon-down",
        Width = 22,
        Height = 22,
        Color = Palette.Ink,
        VerticalAlignment = VerticalAlignment.Center,
    };
    private readonly TextLabel _title = new() { VerticalAlignment = VerticalAlignment.Center };
    private readonly TextLabel _count = new("staff-number")
    {
        HorizontalAlignment = HorizontalAlignment.Right,
        VerticalAlignment = VerticalAlignment.Center,
    };

    public FoldGroup()
    {
        Spacing = 12;
        var row = new RowPanel { Spacing = 12 };
        row.Widgets.Add(_arrow);
        row.Widgets.Add(_title);
        var content = new Panel { VerticalAlignment = VerticalAlignment.Stretch };
        content.Widgets.Add(row);
        content.Widgets.Add(_count);
        Head = new PressButton("staff-group") { HorizontalAlignment = HorizontalAlignment.Stretch, Content = content };
        Head.Click += (_, _) => IsFolded = !IsFolded;
        Widgets.Add(Head);
        Widgets.CollectionChanged += (_, _) =>
        {
            if (IsFolded)
                Fold();
        };
    }

    public PressButton Head { get; }

    public string? Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary>At the right end of the head: how many there are, say.</summary>
    public string? Count
    {
        get => _count.Text;
        set => _count.Text = value;
    }

    public bool IsFolded
    {
        get;
        set
        {
            field = value;
            Fold();
        }
    }

    private void Fold()
    {
        _arrow.Source = IsFolded ? "icon-next" : "icon-down";
        foreach (var part in Widgets)
            part.Visible = part == Head || !IsFolded;
    }
}
