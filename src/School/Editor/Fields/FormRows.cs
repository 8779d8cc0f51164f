using Myra.Graphics2D.UI;

namespace Zorvishek.School.Editor;

/// <summary>
/// Shows a list of the record as rows of the form. Rows serve again whenever the list is shown anew, so that none
/// flickers and a field keeps what is typed in it.
/// </summary>
/// <param name="make">A row that tells its owner by callbacks which <see cref="Show"/> sets anew each time.</param>
public sealed class FormRows<TRow>(Container parent, Func<TRow> make)
    where TRow : Widget
{
    private readonly List<TRow> _rows = [];

    /// <summary>Those that are shown, in the order of the list.</summary>
    public IReadOnlyList<TRow> Shown => [.. _rows.Where(row => row.Visible)];

    /// <param name="fill">Gets the row, what it is to show, and its place in the list.</param>
    public void Show<T>(IEnumerable<T> items, Action<TRow, T, int> fill)
    {
        var count = 0;
        foreach (var item in items)
        {
            if (count == _rows.Count)
            {
                _rows.Add(make());
                parent.Widgets.Insert(count, _rows[^1]); // what else the parent holds stays behind the rows
            }
            var row = _rows[count];
            fill(row, item, count++);
            row.Visible = true;
        }
        foreach (var row in _rows.Skip(count))
            row.Visible = false;
    }
}
