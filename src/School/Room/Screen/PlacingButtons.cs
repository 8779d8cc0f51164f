using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>The buttons around a thing that is being placed: move, turn, take out, done.</summary>
public sealed class PlacingButtons : IHasContent
{
    private readonly WorldCamera _camera;
    private readonly RoomPurchases _purchases;
    private readonly PressButton _move;
    private readonly PressButton _turn;
    private readonly PressButton _cancel;
    private readonly PressButton _apply;

    public PlacingButtons(
        WorldView view,
        IRoomManipulator manipulator,
        RemoveRoomItemPopup removePopup,
        RoomPurchases purchases
    )
    {
        (_camera, _purchases) = (view.Camera, purchases);
        var layout = Layout.Load("RoomPlacing");
        Content = layout.Root;
        Content.Visible = false;
        _move = layout.Find<PressButton>("MoveButton");
        _turn = layout.Find<PressButton>("TurnButton");
        _cancel = layout.Find<PressButton>("CancelButton");
        _apply = layout.Find<PressButton>("ApplyButton");
        _move.TouchDown += (_, _) => MovePressed?.Invoke();
        _turn.Click += (_, _) => manipulator.TurnTarget(clockwise: true);
        _cancel.Click += (_, _) => removePopup.OpenPopup();
        _apply.Click += (_, _) => Apply();
    }

    public event Action? MovePressed;

    public Widget Content { get; }
    public Widget MoveButton => _move;
    public Widget TurnButton => _turn;
    public Widget ApplyButton => _apply;

    public void Hide() => Content.Visible = false;

    /// <param name="size">From 0 to 1, while they grow.</param>
    public void Show(IRoomObject thing, float size)
    {
        Content.Visible = true;
        var canMove = !thing.Is(RoomObjectSubCategory.VariousCurtain);
        (_move.Visible, _turn.Visible) = (canMove, canMove);
        foreach (var button in (PressButton[])[_move, _turn, _cancel, _apply])
            button.Scale = new Vector2(Math.Clamp(size, 0.001f, 1));

        var canvas = Content.Bounds.Size.ToVector2();
        RoomObjectPrototypeUtility.GetBounds(thing, out var centre, out var half);
        var side = Math.Max(half.X, half.Z);
        var below = _camera.ToCanvas(centre with { Y = centre.Y - half.Y }, canvas) - new Vector2(0, 0.15f * canvas.Y);
        var left =
            _camera.ToCanvas(new(centre.X - side, centre.Y + half.Y, centre.Z - side), canvas)
            - new Vector2(0.1f * canvas.X, 0);
        var middle = _camera.ToCanvas(centre, canvas);
        Put(_apply, below);
        Put(_cancel, left);
        Put(_turn, new(2 * middle.X - left.X, left.Y));
        Put(_move, middle);

        // a thing at the edge keeps its buttons in reach
        void Put(Widget button, Vector2 place)
        {
            var reach = (canvas - new Vector2(button.Width ?? 0, button.Height ?? 0)) / 2;
            place = Vector2.Clamp(place, -reach, reach);
            (button.Left, button.Top) = ((int)place.X, -(int)place.Y);
        }
    }

    private void Apply()
    {
        _purchases.ConfirmBuyingItem();
        AmplitudeService.LogEvent("Placement_Thing");
    }
}
