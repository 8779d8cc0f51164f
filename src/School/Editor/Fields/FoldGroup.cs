using System.Collections.ObjectModel;
using Myra.Attributes;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>A part of a long form. Its head folds away what stands below.</summary>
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
    private readonly ColumnPanel _body = new() { Spacing = 12 };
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
        base.Widgets.Add(Head);
        base.Widgets.Add(_body);
    }

    public PressButton Head { get; }

    /// <summary>What stands below the head. Each is shown or hidden by its own lights, folded or not.</summary>
    [Content]
    public new ObservableCollection<Widget> Widgets => _body.Widgets;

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
            _arrow.Source = value ? "icon-next" : "icon-down";
            _body.Visible = !value;
        }
    }
}
