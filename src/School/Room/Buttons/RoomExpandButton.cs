using System.Globalization;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Stands beyond an edge of the floor and sells more room on that side.</summary>
public sealed class RoomExpandButton : IFrameStep
{
    /// <summary>So much must be missing to the largest size.</summary>
    private const int Least = 2;

    private readonly PressButton _button;
    private readonly RoomExpandDirection _direction;
    private readonly IRoomMiniGame _game;
    private readonly IRoomStorage _storage;
    private readonly IRoomStoreUI _shop;
    private readonly IRoomManipulator _manipulator;
    private readonly WorldCamera _camera;

    /// <param name="button">Placed from the middle of its parent, which lies over the whole room.</param>
    public RoomExpandButton(
        PressButton button,
        RoomExpandDirection direction,
        IRoomMiniGame game,
        IRoomStorage storage,
        IRoomStoreUI shop,
        IRoomManipulator manipulator,
        WorldCamera camera
    )
    {
        (_button, _direction, _game, _storage) = (button, direction, game, storage);
        (_shop, _manipulator, _camera) = (shop, manipulator, camera);
        button.Visible = false;
        button.Click += (_, _) => Expand();
    }

    public void SetPriceText(int price) => _button.Text = price.ToString(CultureInfo.InvariantCulture);

    public void Expand()
    {
        if (_game.IsInStore())
            return;
        if (_direction == RoomExpandDirection.Length)
            _shop.BuySpaceLength();
        else
            _shop.BuySpaceWidth();
        _game.Save();
    }

    void IFrameStep.OnFrame()
    {
        _button.Visible = IsOffered();
        if (!_button.Visible || _button.Parent is not { } canvas)
            return;

        _storage.GetSize(out var width, out var length);
        var beside =
            _direction == RoomExpandDirection.Length
                ? new Vector3(width * 0.5f, 0, length + 4)
                : new Vector3(width + 2, 0, length * 0.5f);
        var place = _camera.ToCanvas(beside, canvas.Bounds.Size.ToVector2());
        (_button.Left, _button.Top) = ((int)place.X, -(int)place.Y);
    }

    /// <summary>Not before the shop knows the price.</summary>
    private bool IsOffered() =>
        !string.IsNullOrEmpty(_button.Text)
        && !_game.IsInStore()
        && !_manipulator.IsPlacementInProgress()
        && !_manipulator.IsFloorReplacementInProgress()
        && !_manipulator.IsWallReplacementInProgress()
        && MayGrow();

    private bool MayGrow()
    {
        _storage.GetSize(out var width, out var length);
        _storage.GetMaxSize(out var maxWidth, out var maxLength);
        return _direction switch
        {
            RoomExpandDirection.Length => length < maxLength - Least,
            RoomExpandDirection.Width => width < maxWidth - Least,
            _ => true,
        };
    }
}
