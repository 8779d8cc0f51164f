using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// Rows of one height, however many. Only those on the screen have widgets, which serve again as the list is scrolled.
/// </summary>
public sealed class RowList : ScrollBox
{
    private readonly Panel _all = new() { VerticalAlignment = VerticalAlignment.Top };
    private readonly Dictionary<int, Widget> _rows = [];
    private readonly Stack<Widget> _spare = [];
    private bool _isFilling;
    private bool _isOld;

    public RowList()
    {
        ShowHorizontalScrollBar = false;
        Content = _all;
        Scrolled += (_, _) => Follow();
    }

    /// <summary>Other rows have come into view.</summary>
    public event Action? RowsChanged;

    public int RowHeight { get; set; } = 64;

    /// <summary>Makes the widget of a row.</summary>
    public Func<Widget> MakeRow { get; set; } = () => new Panel();

    /// <summary>Shows one of the list's entries in a row's widget, in place of what it showed before.</summary>
    public Action<Widget, int> FillRow { get; set; } = (_, _) => { };

    public int Count { get; private set; }

    /// <summary>The first row on the screen, and the one behind the last.</summary>
    public (int From, int To) Seen { get; private set; }

    public IReadOnlyDictionary<int, Widget> Rows => _rows;

    /// <summary>Begins anew, at the top.</summary>
    public void Show(int count)
    {
        Count = count;
        Release(_rows.Keys);
        _all.Height = count * RowHeight;
        ResetScroll();
        Follow();
    }

    /// <summary>An entry has changed.</summary>
    public void Refill(int index)
    {
        if (_rows.TryGetValue(index, out var row))
            FillRow(row, index);
    }

    protected override void InternalArrange()
    {
        var room = ActualBounds;
        _all.Width = room.Width - (Count * RowHeight > room.Height ? VerticalScrollKnob.Size.X : 0); // long texts are cut
        Follow();
        base.InternalArrange();
    }

    /// <summary>What happens while rows are filled may ask for others: they wait until these are done.</summary>
    private void Follow()
    {
        _isOld = true;
        if (_isFilling)
            return;

        _isFilling = true;
        try
        {
            while (_isOld)
            {
                _isOld = false;
                FillSeen();
            }
        }
        finally
        {
            _isFilling = false;
        }
    }

    private void FillSeen()
    {
        var top = ScrollPosition.Y / RowHeight;
        var bottom = (ScrollPosition.Y + ActualBounds.Height + RowHeight - 1) / RowHeight;
        var seen = (Math.Clamp(top, 0, Count), Math.Clamp(bottom, 0, Count));
        if (seen == Seen && _rows.Count == seen.Item2 - seen.Item1)
            return;

        Seen = seen;
        Release(_rows.Keys.Where(index => index < Seen.From || index >= Seen.To));
        for (var index = Seen.From; index < Seen.To; index++)
        {
            if (!_rows.ContainsKey(index))
                Place(index);
        }
        RowsChanged?.Invoke();
    }

    private void Place(int index)
    {
        if (!_spare.TryPop(out var row))
        {
            row = MakeRow();
            row.Height = RowHeight;
            row.VerticalAlignment = VerticalAlignment.Top;
            _all.Widgets.Add(row);
        }
        _rows.Add(index, row);
        row.Top = index * RowHeight;
        row.Visible = true;
        FillRow(row, index);
    }

    private void Release(IEnumerable<int> indexes)
    {
        foreach (var index in indexes.ToList())
        {
            _rows.Remove(index, out var row);
            EndTyping(row!);
            row!.Visible = false;
            _spare.Push(row);
        }
    }

    /// <summary>While the row still shows its own entry: what was typed belongs to that one.</summary>
    private void EndTyping(Widget row)
    {
        for (var widget = Desktop?.FocusedKeyboardWidget; widget is not null; widget = widget.Parent)
        {
            if (widget == row)
                Desktop!.FocusedKeyboardWidget = null;
        }
    }
}
