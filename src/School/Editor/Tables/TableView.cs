using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>
/// A table on a card: <c>&lt;TableView Row="LessonRow" Titles="Неделя|Название" /&gt;</c>. The row is a layout of its own.
/// </summary>
public sealed class TableView : Panel
{
    private const int ScrollBar = 20; // with the gap beside it

    private readonly RowList _rows = new() { Id = "Rows", Margin = new Thickness(0, 8, 10, 8) };
    private readonly List<FilterFieldView> _filters = [];
    private Panel? _titles;
    private int _chosen = -1;

    public TableView()
    {
        Background = Theme.Current.PlateStyles["calm-card"].Background;
        Padding = new Thickness(6, 0, 6, 8);
        var parts = new Grid();
        parts.RowsProportions.Add(new Proportion(ProportionType.Auto));
        parts.RowsProportions.Add(new Proportion(ProportionType.Fill));
        Grid.SetRow(_rows, 1);
        parts.Widgets.Add(_rows);
        Widgets.Add(parts);
        _rows.RowsChanged += () => RowsChanged?.Invoke();
        _rows.MakeRow = MakeRow;
        _rows.FillRow = (row, index) => Fill((TableRowView)row, index);
    }

    /// <summary>A row was clicked; <see cref="Table{T}.GetMainCell"/> tells whose it is.</summary>
    public event Action<int>? SelectRowAction;

    /// <summary>The table was scrolled to other rows, or is another one.</summary>
    public event Action? RowsChanged;

    /// <summary>The first row on the screen, and the one behind the last.</summary>
    public (int From, int To) Seen => _rows.Seen;

    /// <summary>The layout of a row.</summary>
    public string Row { get; set; } = "";

    public int RowHeight
    {
        get => _rows.RowHeight;
        set => _rows.RowHeight = value;
    }

    /// <summary>Names of the columns, one for each cell, with "|" between them.</summary>
    public string Titles { get; set; } = "";

    public ITableToView? MyTable { get; private set; }

    /// <summary>Fields above the table, each for the column that it names.</summary>
    public void UseFilters(params ReadOnlySpan<FilterFieldView> filters)
    {
        foreach (var filter in filters)
        {
            _filters.Add(filter);
            // typing ends with a press, perhaps on a row: that one must still be there to be let go
            filter.OnChangeValue += text =>
                WidgetFrames.Animate(_ =>
                {
                    MyTable?.SetFilter(filter.Column, text);
                    ShowRows();
                    return false;
                });
        }
    }

    /// <summary>Shows the table from its top. What stands in the filters is in force.</summary>
    public void SetTable(ITableToView table)
    {
        MyTable = table;
        foreach (var filter in _filters.Where(filter => filter.Value.Length > 0))
            table.SetFilter(filter.Column, filter.Value);
        ShowTitles();
        ShowRows();
    }

    /// <summary>Draws one row again, from what its record holds now.</summary>
    public void UpdateRow(int row) => _rows.Refill(row);

    public void ScrollTo(int row) => _rows.ScrollPosition = new(0, row * RowHeight);

    /// <summary>Marks a row; -1 for none.</summary>
    public void Choose(int row)
    {
        var before = _chosen;
        _chosen = row;
        UpdateRow(before);
        UpdateRow(row);
    }

    public void Clear()
    {
        MyTable = null;
        ShowRows();
    }

    private void ShowRows()
    {
        _chosen = -1;
        _rows.Show(MyTable?.FilteredIntCells.Count ?? 0);
    }

    private TableRowView MakeRow()
    {
        var row = new TableRowView(Row);
        if (row.LastColumn >= MyTable!.ColumnCount)
            Logger.LogError(
                $"[TableView] \"{Row}\" has a cell {row.LastColumn}, the table {MyTable.ColumnCount} columns"
            );
        row.Click += (_, _) => SelectRowAction?.Invoke(row.Index);
        return row;
    }

    private void Fill(TableRowView row, int index)
    {
        row.Fill(MyTable!, index);
        row.IsChosen = index == _chosen;
    }

    /// <summary>A row with names in place of values, so that they stand above them.</summary>
    private void ShowTitles()
    {
        if (_titles is not null || Titles.Length == 0)
            return;

        var row = Layout.Load(Row).Root;
        var names = Titles.Split('|');
        foreach (var widget in row.GetChildren().ToList())
            widget.Opacity = 0; // it keeps its room
        for (var i = 0; i < names.Length; i++)
        {
            if (row.FindChildById($"Cell{i}") is not { } cell)
                continue;
            while (cell.Parent != row)
                cell = cell.Parent!;
            var title = new TextLabel("staff-second")
            {
                Text = names[i],
                HorizontalAlignment = cell.HorizontalAlignment,
                VerticalAlignment = VerticalAlignment.Center,
            };
            Grid.SetColumn(title, Grid.GetColumn(cell));
            ((Container)row).Widgets.Add(title);
        }
        _titles = new Panel { Height = 56, Padding = new Thickness(0, 0, ScrollBar, 0) };
        _titles.Widgets.Add(row);
        _titles.Widgets.Add(new HorizontalSeparator { VerticalAlignment = VerticalAlignment.Bottom });
        ((Grid)_rows.Parent!).Widgets.Add(_titles);
    }
}
