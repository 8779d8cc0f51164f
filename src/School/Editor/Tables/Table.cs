using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>A table as its view sees it.</summary>
public interface ITableToView
{
    int ColumnCount { get; }

    /// <summary>The rows that pass all filters, as places in the list of records.</summary>
    IReadOnlyList<int> FilteredIntCells { get; }

    void SetFilter(int columnIndex, string? filter);

    /// <summary>What a column shows of the record at this place.</summary>
    object? GetValue(int columnIndex, int cell);
}

/// <summary>
/// Records as rows. Each column computes its value from the record, so an edit shows as soon as its row is drawn again,
/// and may have a filter: a text that the value must contain, in capitals or not.
/// </summary>
public sealed class Table<T>(params IReadOnlyList<Func<T, object?>> columns) : ITableToView
{
    private readonly List<T> _cells = [];
    private readonly List<int> _filtered = [];
    private readonly string[] _filters = [.. columns.Select(_ => "")];

    public int ColumnCount => columns.Count;
    public IReadOnlyList<int> FilteredIntCells => _filtered;

    /// <summary>The row is seen until the next filter.</summary>
    public void AddRow(T record)
    {
        _filtered.Add(_cells.Count);
        _cells.Add(record);
    }

    public void RemoveRow(T record)
    {
        var index = _cells.IndexOf(record);
        if (index < 0)
            return;

        _cells.RemoveAt(index);
        _filtered.Remove(index);
        for (var i = 0; i < _filtered.Count; i++)
        {
            if (_filtered[i] > index)
                _filtered[i]--;
        }
    }

    /// <summary>The record of a row on the screen; none beyond them.</summary>
    public T? GetMainCell(int row) => row >= 0 && row < _filtered.Count ? _cells[_filtered[row]] : default;

    /// <summary>Where the record stands on the screen; -1 when a filter hides it.</summary>
    public int FindRow(T record) => _filtered.IndexOf(_cells.IndexOf(record));

    public object? GetValue(int columnIndex, int cell) => columns[columnIndex](_cells[cell]);

    /// <summary>The filters of other columns stay in force.</summary>
    public void SetFilter(int columnIndex, string? filter)
    {
        if (columnIndex < 0 || columnIndex >= columns.Count)
        {
            Logger.LogError(
                $"[Table] Table has only {columns.Count} columns, but you try get number {columnIndex + 1}"
            );
            return;
        }

        _filters[columnIndex] = filter?.ToLowerInvariant() ?? "";
        _filtered.Clear();
        _filtered.AddRange(Enumerable.Range(0, _cells.Count).Where(PassesFilters));
        Logger.Log($"<b>[Table] Filter result: Count= </b>{_filtered.Count}");
    }

    /// <summary>Forgets the filters, too.</summary>
    public void Clear()
    {
        _cells.Clear();
        _filtered.Clear();
        Array.Fill(_filters, "");
    }

    private bool PassesFilters(int cell)
    {
        for (var i = 0; i < columns.Count; i++)
        {
            if (
                _filters[i].Length > 0
                && GetValue(i, cell)?.ToString()?.ToLowerInvariant().Contains(_filters[i]) != true
            )
                return false;
        }
        return true;
    }
}
