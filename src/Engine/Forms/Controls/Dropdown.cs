using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// A button that unfolds a list to choose from. The toolkit's own opens in a wrong place as soon as the canvas is
/// scaled.
/// </summary>
public class Dropdown : PressButton
{
    private const int MostRows = 8;

    private readonly TextLabel _caption = new() { VerticalAlignment = VerticalAlignment.Center };
    private readonly PictureBox _arrow = new() { Source = "icon-down", VerticalAlignment = VerticalAlignment.Center };
    private int _chosen = -1;
    private string _emptyCaption = "";

    public Dropdown()
        : this("staff-white") { }

    public Dropdown(string styleName)
        : base(styleName == "" ? "staff-white" : styleName)
    {
        var row = new Grid { ColumnSpacing = 16 };
        row.ColumnsProportions.Add(new Proportion(ProportionType.Fill));
        row.ColumnsProportions.Add(new Proportion(ProportionType.Auto));
        row.Widgets.Add(_caption);
        row.Widgets.Add(_arrow);
        Grid.SetColumn(_arrow, 1);
        _arrow.Width = _arrow.Height = 28;
        _arrow.Color = Palette.Ink;
        Content = row;
        Sound = "Btn_1";
        Click += (_, _) => Open();
    }

    /// <summary>Raised at every change, also by the program.</summary>
    public event Action<int>? Changed;

    /// <summary>Raised only when the person chose, after <see cref="Changed"/>.</summary>
    public event Action<int>? ChosenByUser;

    public IReadOnlyList<string> Options { get; private set; } = [];

    /// <summary>-1 when nothing is chosen.</summary>
    public int Chosen
    {
        get => _chosen;
        set
        {
            value = value < Options.Count ? value : -1;
            if (value == _chosen)
                return;
            SetSilently(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>Shown while nothing is chosen.</summary>
    public string EmptyCaption
    {
        get => _emptyCaption;
        set
        {
            _emptyCaption = value;
            SetSilently(_chosen);
        }
    }

    /// <summary>Replaces the options without any event; the same place stays chosen if it is still there.</summary>
    public void SetOptions(IEnumerable<string> options)
    {
        Options = [.. options];
        SetSilently(_chosen < Options.Count ? _chosen : -1);
    }

    public void SetSilently(int chosen)
    {
        _chosen = chosen;
        _caption.Text = chosen < 0 ? _emptyCaption : Options[chosen];
    }

    private void Open()
    {
        if (Desktop is not { } desktop || Options.Count == 0)
            return;

        var page = StyleName.Split('-')[0]; // the parents' or the staff's
        var rows = new VerticalStackPanel();
        for (var i = 0; i < Options.Count; i++)
        {
            var option = i;
            var row = new PressButton(i == _chosen ? $"{page}-tab-on" : $"{page}-tab")
            {
                Id = $"Option{i}",
                HorizontalAlignment = HorizontalAlignment.Stretch,
                Content = new TextLabel { Text = Options[i], VerticalAlignment = VerticalAlignment.Center },
            };
            row.Click += (_, _) =>
            {
                desktop.HideContextMenu();
                Chosen = option;
                ChosenByUser?.Invoke(option);
            };
            rows.Widgets.Add(row);
        }

        // the list lies outside our layer, which may be shown smaller
        var corner = desktop.ToLocal(ToGlobal(new Vector2(0, Bounds.Height)));
        var right = desktop.ToLocal(ToGlobal(new Vector2(Bounds.Width, 0)));
        var list = new Panel
        {
            Id = "Options",
            Background = Theme.Current.PlateStyles["calm-field"].Background,
            Padding = new Thickness(6),
            Width = (int)(right.X - corner.X),
            Height = Math.Min(Options.Count, MostRows) * rows.Widgets[0].Height!.Value + 12,
        };
        list.Widgets.Add(new ScrollBox { Content = rows });
        desktop.ShowContextMenu(list, corner.ToPoint());
    }
}
