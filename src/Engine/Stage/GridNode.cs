using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>Its children stand in cells of one size.</summary>
public class GridNode : Node
{
    public Vector2 CellSize
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = new(100, 100);

    public Vector2 Spacing
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    public Padding Padding
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>Cells side by side; 0 takes as many as fit.</summary>
    public int Columns
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>Cells one above the other; counts only while <see cref="Columns"/> is 0.</summary>
    public int Rows
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>The corner where the first child stands, as a share of the grid: (0, 1) is the upper left one.</summary>
    public Vector2 StartCorner
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = new(0, 1);

    /// <summary>Fills column after column instead of row after row.</summary>
    public bool ColumnsFirst
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>Where the cells stand in the room that is left over.</summary>
    public Vector2 Align
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = new(0.5f, 0.5f);

    protected override void SizeChildren()
    {
        foreach (var child in Children)
            child.Size = CellSize;
    }

    protected override void PlaceChildren()
    {
        var count = 0;
        foreach (var child in Children)
            count += child.Active ? 1 : 0;
        if (count == 0)
            return;

        var inside = Padding.Inside(Area);
        var (columns, rows) = Shape(count, inside);
        var step = CellSize + Spacing;
        var used = new Vector2(columns, rows) * step - Spacing;
        var lowerLeft = new Vector2(inside.Left, inside.Bottom) + (inside.Size - used) * Align;

        var index = 0;
        foreach (var child in Children)
        {
            if (!child.Active)
                continue;

            var (column, row) = ColumnsFirst ? (index / rows, index % rows) : (index % columns, index / columns);
            if (StartCorner.X > 0.5f)
                column = columns - 1 - column;
            if (StartCorner.Y > 0.5f)
                row = rows - 1 - row;
            child.Place = lowerLeft + new Vector2(column, row) * step + child.Pivot * CellSize;
            index++;
        }
    }

    private (int Columns, int Rows) Shape(int count, Area inside)
    {
        if (Columns > 0)
            return Filled(Columns, Needed(Columns));
        if (Rows > 0)
            return Filled(Needed(Rows), Rows);
        if (ColumnsFirst)
        {
            var rows = Fitting(inside.Height, CellSize.Y, Spacing.Y);
            return (Needed(rows), Math.Min(rows, count));
        }
        var columns = Fitting(inside.Width, CellSize.X, Spacing.X);
        return (Math.Min(columns, count), Needed(columns));

        int Needed(int perLine) => (count + perLine - 1) / perLine;

        // a line that the children do not fill is as short as they are, so that they stand in the middle
        (int, int) Filled(int across, int up) =>
            ColumnsFirst
                ? (Needed(Math.Min(up, count)), Math.Min(up, count))
                : (Math.Min(across, count), Needed(Math.Min(across, count)));

        static int Fitting(float room, float cell, float spacing) =>
            Math.Max(1, (int)((room + spacing + 0.001f) / (cell + spacing)));
    }
}
