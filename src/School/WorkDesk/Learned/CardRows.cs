using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// Cards side by side in the rows of a list, however many. Only those on the screen exist; they serve again as the
/// child scrolls.
/// </summary>
internal sealed class CardRows<TCard, TEntry>
{
    private readonly RowList _list;
    private readonly Dictionary<Widget, TCard[]> _rows = [];
    private IReadOnlyList<TEntry> _entries = [];

    /// <param name="widgetOf">All cards have the size of the first.</param>
    public CardRows(RowList list, int inRow, int spacing, Func<TCard> make, Func<TCard, Widget> widgetOf)
    {
        _list = list;
        list.MakeRow = () =>
        {
            var row = new HorizontalStackPanel { Spacing = spacing, HorizontalAlignment = HorizontalAlignment.Center };
            TCard[] cards = [.. Enumerable.Range(0, inRow).Select(_ => make())];
            foreach (var card in cards.Select(widgetOf))
            {
                // a hidden card keeps its place
                var place = new Panel { Width = card.Width, Height = card.Height };
                place.Widgets.Add(card);
                row.Widgets.Add(place);
            }
            _rows.Add(row, cards);
            return row;
        };
        list.FillRow = FillRow;
        InRow = inRow;
    }

    public int InRow { get; }
    public required Action<TCard, TEntry> Fill { get; init; }

    /// <summary>Hides a card and frees what it holds.</summary>
    public required Action<TCard> Clear { get; init; }

    public void Show(IReadOnlyList<TEntry> entries)
    {
        _entries = entries;
        _list.Show((entries.Count + InRow - 1) / InRow);
    }

    /// <summary>Nobody sees the list any more.</summary>
    public void Free()
    {
        Show([]);
        foreach (var card in _rows.Values.SelectMany(cards => cards))
            Clear(card);
    }

    private void FillRow(Widget row, int index)
    {
        for (var i = 0; i < InRow; i++)
        {
            var place = index * InRow + i;
            if (place < _entries.Count)
                Fill(_rows[row][i], _entries[place]);
            else
                Clear(_rows[row][i]);
        }
    }
}
