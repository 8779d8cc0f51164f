using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Stage;

/// <summary>Its children stand side by side, from the left.</summary>
public class RowNode() : StackNode(isColumn: false);

/// <summary>Its children stand one below the other, from the top.</summary>
public class ColumnNode() : StackNode(isColumn: true);

public abstract class StackNode(bool isColumn) : Node
{
    public float Spacing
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

    /// <summary>Where the children stand in the room that is left over: (0, 0) lower left, (1, 1) upper right.</summary>
    public Vector2 Align
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = new(0.5f, 0.5f);

    /// <summary>Children become as high as the row, or as wide as the column.</summary>
    public bool Stretches
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>It becomes as long as its children need.</summary>
    public bool Grows
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>What the children need along the row or column, padding included. True after a layout pass.</summary>
    public float Length { get; private set; }

    protected override void SizeChildren()
    {
        if (!Stretches)
            return;

        var inside = Padding.Inside(Area);
        foreach (var child in Children)
            child.Size = isColumn ? new(inside.Width, child.Size.Y) : new(child.Size.X, inside.Height);
    }

    protected override void PlaceChildren()
    {
        var needed = -Spacing;
        foreach (var child in Children)
        {
            if (child.Active)
                needed += Spacing + (isColumn ? child.Size.Y : child.Size.X);
        }
        needed = Math.Max(0, needed);
        Length = needed + (isColumn ? Padding.Bottom + Padding.Top : Padding.Left + Padding.Right);
        if (Grows)
            Size = isColumn ? new(Size.X, Length) : new(Length, Size.Y);

        var inside = Padding.Inside(Area);
        var next = isColumn
            ? inside.Top - (inside.Height - needed) * (1 - Align.Y)
            : inside.Left + (inside.Width - needed) * Align.X;
        foreach (var child in Children)
        {
            if (!child.Active)
                continue;

            var corner = isColumn
                ? new Vector2(inside.Left + (inside.Width - child.Size.X) * Align.X, next - child.Size.Y)
                : new Vector2(next, inside.Bottom + (inside.Height - child.Size.Y) * Align.Y);
            child.Place = corner + child.Pivot * child.Size;
            next += isColumn ? -child.Size.Y - Spacing : child.Size.X + Spacing;
        }
    }
}
