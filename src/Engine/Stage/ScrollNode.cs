using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>A window on a row or column that may be longer. A finger pulls it along; taps reach what is inside.</summary>
public class ScrollNode : Node
{
    private readonly StackNode _content;
    private readonly bool _isColumn;
    private float _pulledFrom;
    private Vector2 _finger;

    /// <summary>The content stretches across and grows along as its children need.</summary>
    public ScrollNode(StackNode content)
    {
        _content = Add(content);
        _isColumn = content is ColumnNode;
        content.Grows = true;
        Clips = true;
        DragBegan += e => (_pulledFrom, _finger) = (Position, ToLocal(e.Place));
        Dragged += e =>
        {
            var pulled = ToLocal(e.Place) - _finger;
            Position = _pulledFrom + (_isColumn ? pulled.Y : -pulled.X);
        };
    }

    /// <summary>Units that are hidden before the window; it never runs past either end.</summary>
    public float Position
    {
        get => Math.Clamp(field, 0, Hidden);
        set
        {
            field = Math.Clamp(value, 0, Hidden);
            PlaceChildren();
        }
    }

    /// <summary>How much longer the content is than the window. True after a layout pass.</summary>
    public float Hidden => Math.Max(0, _isColumn ? _content.Size.Y - Size.Y : _content.Size.X - Size.X);

    protected override void SizeChildren() =>
        _content.Size = _isColumn ? new(Size.X, _content.Size.Y) : new(_content.Size.X, Size.Y);

    protected override void PlaceChildren()
    {
        var upperLeft = new Vector2(Area.Left, Area.Top) + (_isColumn ? new(0, Position) : new Vector2(-Position, 0));
        _content.Place = upperLeft + new Vector2(_content.Pivot.X, _content.Pivot.Y - 1) * _content.Size;
    }

    protected override bool IsHit(Vector2 point) => Area.Contains(point);
}
