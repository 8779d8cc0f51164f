using Microsoft.Xna.Framework.Input;
using Myra.Events;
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
    private const float Moment = 0.3f;

    private readonly RowList _rows = new() { Id = "Rows", Margin = new Thickness(0, 8, 10, 8) };
    private readonly TextLabel _news = new("staff-second")
    {
        Id = "TableNews",
        HorizontalAlignment = HorizontalAlignment.Center,
        VerticalAlignment = VerticalAlignment.Center,
        Visible = false,
    };
    private readonly List<FilterFieldView> _filters = [];
    private Panel? _titles;
    private int _chosen = -1;
    private int? _left; // where the list stood when a row was opened
    private Desktop? _followed;

    public TableView()
    {
        Background = Theme.Current.PlateStyles["calm-card"].Background;
        Padding = new Thickness(6, 0, 6, 8);
        var parts = new Grid();
        parts.RowsProportions.Add(new Proportion(ProportionType.Auto));
        parts.RowsProportions.Add(new Proportion(ProportionType.Fill));
        Grid.SetRow(_rows, 1);
        Grid.SetRow(_news, 1);
        parts.Widgets.Add(_rows);
        parts.Widgets.Add(_news);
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

    private bool IsPressed => Desktop?.TouchPosition is not null && _rows.IsTouchInside;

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
                    Narrow(filter.Column, text);
                    return false;
                });
        }
    }

    /// <summary>
    /// Says that the list is on its way, if that takes longer than a moment. Who presses a row of the old list just now
    /// means that one: nothing changes before it is let go.
    /// </summary>
    public async Task<T> Await<T>(Task<T> loading)
    {
        var waited = 0f;
        WidgetFrames.Animate(seconds =>
        {
            if (loading.IsCompleted)
                return false;
            waited += seconds;
            if (waited <= Moment || IsPressed)
                return true;
            Tell("Загрузка…");
            return false;
        });
        try
        {
            var list = await loading;
            await LetGo();
            return list;
        }
        finally
        {
            Tell(loading.IsCompletedSuccessfully || _rows.Count > 0 ? null : "Список не загрузился.");
        }
    }

    /// <summary>The list of something else: neither filters nor its place mean anything any longer.</summary>
    public void BeginAnew()
    {
        _left = null;
        foreach (var filter in _filters)
            filter.Value = "";
    }

    /// <summary>
    /// Shows the table from its top or, after a visit to one of its records, from where it was left. What stands in the
    /// filters is in force.
    /// </summary>
    public void SetTable(ITableToView table)
    {
        MyTable = table;
        foreach (var filter in _filters.Where(filter => filter.Value.Length > 0))
            table.SetFilter(filter.Column, filter.Value);
        ShowTitles();
        ShowRows();
        if (_left is not { } place || _rows.Count == 0)
            return;
        _left = null;
        GoTo(place);
    }

    /// <summary>Draws one row again, from what its record holds now.</summary>
    public void UpdateRow(int row) => _rows.Refill(row);

    public void ScrollTo(int row) => GoTo(row * RowHeight);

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

    protected override void OnPlacedChanged()
    {
        base.OnPlacedChanged();
        _followed?.KeyDown -= OnKey;
        _followed = Desktop;
        _followed?.KeyDown += OnKey;
    }

    /// <summary>Somebody who types needs most of these keys himself.</summary>
    private void OnKey(object? sender, GenericEventArgs<Keys> key)
    {
        var isTyping = Desktop?.FocusedKeyboardWidget is TextBox;
        int? rows = key.Data switch
        {
            Keys.PageDown => Math.Max(1, Seen.To - Seen.From - 2),
            Keys.PageUp => -Math.Max(1, Seen.To - Seen.From - 2),
            Keys.Down when !isTyping => 1,
            Keys.Up when !isTyping => -1,
            Keys.End when !isTyping => _rows.Count,
            Keys.Home when !isTyping => -_rows.Count,
            _ => null,
        };
        if (rows is { } way && _rows.IsInReach())
            ScrollTo((_rows.ScrollPosition.Y + RowHeight / 2) / RowHeight + way);
    }

    /// <summary>The list has its new height only after the next layout, so its end is reckoned here.</summary>
    private void GoTo(int place)
    {
        var end = Math.Max(0, _rows.Count * RowHeight - _rows.ActualBounds.Height);
        _rows.ScrollPosition = new(0, Math.Clamp(place, 0, end));
    }

    /// <summary>Who only looked into the field finds the list where it was.</summary>
    private void Narrow(int column, string text)
    {
        if (MyTable is null)
            return;
        int[] before = [.. MyTable.FilteredIntCells];
        MyTable.SetFilter(column, text);
        if (MyTable.FilteredIntCells.SequenceEqual(before))
            return;
        _left = null;
        ShowRows();
    }

    private Task LetGo()
    {
        if (!IsPressed)
            return Task.CompletedTask;
        var released = new TaskCompletionSource();
        WidgetFrames.Animate(_ =>
        {
            if (!IsPressed)
                released.SetResult();
            return IsPressed;
        });
        return released.Task;
    }

    private void ShowRows()
    {
        _chosen = -1;
        _rows.Show(MyTable?.FilteredIntCells.Count ?? 0);
        Tell(
            MyTable is not { FilteredIntCells.Count: 0 } ? null
            : _filters.Exists(filter => filter.Value.Length > 0) ? "Ничего не нашлось."
            : "Здесь ничего нет."
        );
    }

    /// <summary>In place of the rows.</summary>
    private void Tell(string? news)
    {
        _news.Text = news;
        _news.Visible = news is not null;
        _rows.Visible = news is null;
    }

    private TableRowView MakeRow()
    {
        var row = new TableRowView(Row);
        if (row.LastColumn >= MyTable!.ColumnCount)
            Logger.LogError(
                $"[TableView] \"{Row}\" has a cell {row.LastColumn}, the table {MyTable.ColumnCount} columns"
            );
        row.Click += (_, _) =>
        {
            _left = _rows.ScrollPosition.Y;
            SelectRowAction?.Invoke(row.Index);
        };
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
