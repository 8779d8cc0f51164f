using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

public enum Side
{
    up,
    down,
    left,
    right,
}

/// <summary>A handle on one side of a rectangle, by which staff move that side.</summary>
public sealed class SideController : IconNode
{
    public SideController(Side side)
        : base(side is Side.left or Side.right ? "calm-handle" : "calm-handle-flat")
    {
        Side = side;
        Name = $"Side {side}";
        DragsAtOnce = true;
        Cursor = side is Side.left or Side.right ? MouseCursor.SizeWE : MouseCursor.SizeNS;
    }

    public Side Side { get; }

    /// <summary>Sits on its side of the rectangle.</summary>
    public void PlaceOn(Area area) =>
        Place = Side switch
        {
            Side.up => new(area.Centre.X, area.Top),
            Side.down => new(area.Centre.X, area.Bottom),
            Side.left => new(area.Left, area.Centre.Y),
            _ => new(area.Right, area.Centre.Y),
        };

    /// <summary>The rectangle with this side moved to a place.</summary>
    public Area Move(Area area, Vector2 place) =>
        Side switch
        {
            Side.up => area with { Height = place.Y - area.Bottom },
            Side.down => area with { Bottom = place.Y, Height = area.Top - place.Y },
            Side.left => area with { Left = place.X, Width = area.Right - place.X },
            _ => area with { Width = place.X - area.Left },
        };
}

/// <summary>A rectangle that staff change by its sides.</summary>
public sealed class SideFrame : Node
{
    private readonly PlateNode _frame;

    public SideFrame(params IEnumerable<Side> sides)
    {
        _frame = Add(new PlateNode("calm-frame-on") { CatchesPointer = false });
        foreach (var side in sides)
        {
            var handle = Add(new SideController(side));
            handle.Dragged += e =>
            {
                Show(handle.Move(Rect, ToLocal(e.Place)));
                Changed?.Invoke(Rect);
            };
            handle.DragEnded += _ => Ended?.Invoke();
        }
    }

    /// <summary>Told at each step of a drag.</summary>
    public new event Action<Area>? Changed;
    public event Action? Ended;

    public Area Rect { get; private set; }

    public void Show(Area rect)
    {
        Rect = rect;
        _frame.Place = rect.Centre;
        _frame.Size = new(MathF.Abs(rect.Width), MathF.Abs(rect.Height));
        foreach (var handle in Children.OfType<SideController>())
            handle.PlaceOn(rect);
    }
}
