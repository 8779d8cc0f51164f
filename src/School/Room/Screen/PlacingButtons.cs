using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Room;

/// <summary>
/// The buttons around a thing that is being placed: done, take out, turn, move. They stand beside it, for even a stool has
/// to be seen, and beside what else lies over the room.
/// </summary>
public sealed class PlacingButtons : IHasContent
{
    private const int Gap = 12;

    /// <summary>So far may the squares of two buttons overlap around a small thing: they are round.</summary>
    private const int Touch = 32;

    private static readonly Point s_left = new(-1, 0);
    private static readonly Point s_right = new(1, 0);
    private static readonly Point s_above = new(0, -1);
    private static readonly Point s_below = new(0, 1);

    /// <summary>The nearest first, for a button whose own sides are taken, as at the edge of the picture.</summary>
    private static readonly Point[] s_around =
    [
        .. Enumerable
            .Range(0, 25)
            .Select(i => new Point(i % 5 - 2, i / 5 - 2))
            .OrderBy(side => side.ToVector2().Length())
            .Skip(1),
    ];

    private readonly WorldCamera _camera;
    private readonly RoomUI _ui;

    /// <summary>What stays while a thing is placed.</summary>
    private readonly Widget[] _others;
    private readonly PressButton _move;
    private readonly PressButton _turn;

    /// <summary>Each with the sides of the thing where it would like to stand.</summary>
    private readonly (PressButton Button, Point[] Sides)[] _buttons;

    public PlacingButtons(
        WorldView view,
        RoomUI ui,
        IRoomManipulator manipulator,
        RemoveRoomItemPopup removePopup,
        RoomPurchases purchases,
        TicketsView tickets
    )
    {
        (_camera, _ui) = (view.Camera, ui);
        _others = [.. ui.Buttons, tickets.Content];
        var layout = Layout.Load("RoomPlacing");
        Content = layout.Root;
        Content.Visible = false;
        _move = layout.Find<PressButton>("MoveButton");
        _turn = layout.Find<PressButton>("TurnButton");
        var cancel = layout.Find<PressButton>("CancelButton");
        var apply = layout.Find<PressButton>("ApplyButton");
        _buttons =
        [
            (apply, [s_below, s_below + s_right, s_below + s_left, s_right, s_left]),
            (cancel, [s_left, s_above + s_left, s_below + s_left, s_above]),
            (_turn, [s_right, s_above + s_right, s_below + s_right, s_above]),
            (_move, [s_above, s_above + s_right, s_above + s_left, s_below, s_below + s_right, s_below + s_left]),
        ];
        _move.TouchDown += (_, _) => MovePressed?.Invoke();
        _turn.Click += (_, _) => manipulator.TurnTarget(clockwise: true);
        cancel.Click += (_, _) => removePopup.OpenPopup();
        apply.Click += (_, _) =>
        {
            purchases.ConfirmBuyingItem();
            AmplitudeService.LogEvent("Placement_Thing");
        };
        ApplyButton = apply;
    }

    public event Action? MovePressed;

    public Widget Content { get; }
    public Widget MoveButton => _move;
    public Widget TurnButton => _turn;
    public Widget ApplyButton { get; }

    public void Hide() => Content.Visible = false;

    /// <param name="size">From 0 to 1, while they grow.</param>
    public void Show(IRoomObject thing, float size)
    {
        Content.Visible = true;
        _move.Visible = _turn.Visible = !thing.Is(RoomObjectSubCategory.VariousCurtain);
        var seen = _ui.Content.FromPixels(_camera.ToScreen(thing.GetBox()));
        List<Rectangle> taken = [seen, .. _others.Select(other => _ui.Content.FromPixels(other.Pixels()))];
        foreach (var (button, sides) in _buttons.Where(entry => entry.Button.Visible))
        {
            var places = sides.Concat(s_around).Select(side => Inside(Beside(seen, side, SizeOf(button))));
            var place = places.FirstOrDefault(place => !taken.Exists(place.Intersects), places.First());
            (button.Left, button.Top) = (place.X, place.Y);
            place.Inflate(-Touch, -Touch);
            taken.Add(place);
            button.Scale = new Vector2(Math.Clamp(size, 0.001f, 1));
        }
    }

    private static Point SizeOf(PressButton button) => new(button.Width ?? 0, button.Height ?? 0);

    private static Rectangle Beside(Rectangle seen, Point side, Point size)
    {
        var way = (seen.Size + size + new Point(2 * Gap)).ToVector2() / 2 * side.ToVector2();
        return new Rectangle(seen.Center + way.ToPoint() - size / new Point(2), size);
    }

    /// <summary>A thing at the edge keeps its buttons in reach.</summary>
    private Rectangle Inside(Rectangle place)
    {
        var room = _ui.Content.Bounds.Size - place.Size;
        return place with { X = Math.Clamp(place.X, 0, room.X), Y = Math.Clamp(place.Y, 0, room.Y) };
    }
}
