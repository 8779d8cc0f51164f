/*
 * Shows a list of choices as a grid of equal buttons and reports the pressed one to the caller.
 * Show rebuilds everything on each call: it empties the grid, works out columns and rows from the
 * number of cells, adds a button per cell and then makes the page visible. The panel doesn't hide
 * itself after a choice; the callers do that.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <param name="Target">What the cell stands for.</param>
/// <param name="Picture">The name of a picture among the assets.</param>
public sealed record GridCellData(string Name, object? Target = null, string? Picture = null);

/// <summary>A page that offers a choice. All share this one, and each says anew who hears of the choice.</summary>
public sealed class ContentGridPanel(SceneLife life) : EditorPage(life, "ContentGrid")
{
    /// <summary>
    /// The upper end of the range that CountColumns tries: Range(3, 5 - 2) gives 3, 4 and 5.
    /// </summary>
    private const int MostColumns = 5;
    private const int RowHeight = 148;

    /// <summary>Four rows of them are seen whole.</summary>
    private const int PictureRowHeight = 212;
    private const int PictureHeight = 84;

    private Grid Cells => Find<Grid>("_cells");

    public void Show(IReadOnlyList<GridCellData> cells, Action<GridCellData> onSelect)
    {
        // Buttons and proportions of the last call must both go, or they would pile up. The old
        // buttons take their handlers, and so the former onSelect, with them.
        Cells.Widgets.Clear();
        Cells.ColumnsProportions.Clear();
        Cells.RowsProportions.Clear();
        // For 7 cells, 3 columns leave 2 places empty, 4 leave 1 and 5 leave 3, so it is 4. For
        // 15, both 3 and 5 leave none, and 5 wins. An empty list still gets 3.
        var columns = CountColumns(cells.Count);
        // One cell with a picture makes all the rows tall, so the buttons stay equal.
        var height = cells.Any(cell => cell.Picture is not null) ? PictureRowHeight : RowHeight;
        for (var i = 0; i < columns; i++)
            Cells.ColumnsProportions.Add(new Proportion(ProportionType.Part));
        // Steps by whole rows, so a last row that is partly filled counts too: 7 cells in 4
        // columns make 2 rows.
        for (var i = 0; i < cells.Count; i += columns)
            Cells.RowsProportions.Add(new Proportion(ProportionType.Auto));
        foreach (var (place, cell) in cells.Index())
        {
            var button = new PressButton("staff-choice")
            {
                Id = cell.Name,
                HorizontalAlignment = HorizontalAlignment.Stretch,
                Height = height,
                Content = Face(cell),
            };
            button.Click += (_, _) => onSelect(cell);
            // Fills row by row: with 4 columns, place 5 goes to column 1, row 1.
            Grid.SetColumn(button, place % columns);
            Grid.SetRow(button, place / columns);
            Cells.Widgets.Add(button);
        }
        SetActive(true);
    }

    /// <summary>As few empty places as can be; of equal ones the wider page.</summary>
    internal static int CountColumns(int cells) =>
        cells <= 4
            ? Math.Max(cells, 3)
            : Enumerable
                .Range(3, MostColumns - 2)
                .OrderBy(columns => (columns - cells % columns) % columns)
                .ThenByDescending(columns => columns)
                .First();

    private static ColumnPanel Face(GridCellData cell)
    {
        var face = new ColumnPanel
        {
            Spacing = 10,
            HorizontalAlignment = HorizontalAlignment.Center,
            VerticalAlignment = VerticalAlignment.Center,
        };
        if (cell.Picture is { } picture)
            face.Widgets.Add(
                new PictureBox
                {
                    Source = picture,
                    Height = PictureHeight,
                    HorizontalAlignment = HorizontalAlignment.Center,
                }
            );
        face.Widgets.Add(
            new TextLabel
            {
                Text = cell.Name,
                Wrap = true,
                TextAlign = FontStashSharp.RichText.TextHorizontalAlignment.Center,
                HorizontalAlignment = HorizontalAlignment.Center,
            }
        );
        return face;
    }
}
