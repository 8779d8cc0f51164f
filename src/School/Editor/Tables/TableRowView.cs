using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>One row on the screen. Its layout names the widgets: Cell0 shows the first column, Cell1 the second.</summary>
internal sealed class TableRowView : PressButton
{
    private const int MostColumns = 10;

    private readonly (int Column, CellView View)[] _cells;

    public TableRowView(string layout)
        : base("staff-row")
    {
        HorizontalAlignment = HorizontalAlignment.Stretch;
        var row = Layout.Load(layout).Root;
        _cells =
        [
            .. from column in Enumerable.Range(0, MostColumns)
            let cell = row.FindChildById($"Cell{column}")
            where cell is not null
            select (column, CellView.Of(cell)),
        ];
        var content = new Panel();
        content.Widgets.Add(row);
        content.Widgets.Add(
            new HorizontalSeparator { VerticalAlignment = VerticalAlignment.Bottom, Margin = new Thickness(18, 0) }
        );
        Content = content;
        VisibleChanged += (_, _) => LetGo(); // it will show another record: a press that has begun did not mean that one
    }

    /// <summary>The place in the table as it is shown.</summary>
    public int Index { get; private set; }

    /// <summary>Its page is the one that is open beside the table.</summary>
    public bool IsChosen { get; set; }

    public int LastColumn => _cells is [.., var last] ? last.Column : -1;

    public override IBrush GetCurrentBackground() => IsChosen ? Theme.Current.Band : base.GetCurrentBackground();

    /// <summary>A press on a button or a field in the row is none on the row.</summary>
    public override void OnTouchDown()
    {
        base.OnTouchDown();
        for (var hit = HitTest(Desktop.TouchPosition!.Value); hit is not null && hit != this; hit = hit.Parent)
        {
            if (hit is ButtonBase2 or TextBox)
                LetGo();
        }
    }

    public void Fill(ITableToView table, int index)
    {
        Index = index;
        foreach (var (_, view) in _cells)
            view.Forget();
        var cell = table.FilteredIntCells[index];
        foreach (var (column, view) in _cells)
            view.UpdateView(table.GetValue(column, cell));
    }
}
