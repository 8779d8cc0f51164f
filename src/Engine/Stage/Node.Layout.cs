using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>How a node keeps the shape of its picture.</summary>
public enum Aspect
{
    Free,
    WidthFollowsHeight,
    HeightFollowsWidth,

    /// <summary>As large as its parent allows, in the middle of it.</summary>
    FitsParent,

    /// <summary>Leaves nothing of its parent free, as a background does.</summary>
    CoversParent,
}

public partial class Node
{
    public Anchors? Anchors
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    public Aspect Aspect
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>Width divided by height, for <see cref="Aspect"/>.</summary>
    public float Ratio
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = 1;

    /// <summary>
    /// Gives all that is below its sizes and places now, for who must measure in the same call. Otherwise it happens once
    /// before the frame is drawn.
    /// </summary>
    public void LayOut()
    {
        if (!Active)
            return;

        FitParent();
        SizeChildren();
        foreach (var child in _children)
            child.LayOut();
        PlaceChildren();
    }

    /// <summary>Rows and grids decide here how large their children are,</summary>
    protected virtual void SizeChildren() { }

    /// <summary>and here, once these have laid out themselves, where they stand.</summary>
    protected virtual void PlaceChildren() { }

    protected void LayoutChanged() => Stage?.LayoutChanged();

    private void FitParent()
    {
        if (Parent is { } parent)
            Anchors?.Apply(this, parent.Area);

        switch (Aspect)
        {
            case Aspect.WidthFollowsHeight:
                Size = new Vector2(Size.Y * Ratio, Size.Y);
                break;
            case Aspect.HeightFollowsWidth:
                Size = new Vector2(Size.X, Size.X / Ratio);
                break;
            case Aspect.FitsParent when Parent is { } outer:
                FitInto(outer.Area, Math.Min(outer.Size.Y, outer.Size.X / Ratio));
                break;
            case Aspect.CoversParent when Parent is { } outer:
                FitInto(outer.Area, Math.Max(outer.Size.Y, outer.Size.X / Ratio));
                break;
        }
    }

    private void FitInto(Area outer, float height)
    {
        Size = new Vector2(height * Ratio, height);
        Place = outer.Centre + (Pivot - new Vector2(0.5f)) * Size;
    }
}
