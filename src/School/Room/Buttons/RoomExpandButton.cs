using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Stands beyond an edge of the floor and sells more room on that side.</summary>
public sealed class RoomExpandButton : IHasContent, IFrameStep
{
    /// <summary>So much must be missing to the largest size.</summary>
    private const int Least = 2;

    /// <summary>In cells, from the floor's edges.</summary>
    private const int BesideWidth = 2;
    private const int BesideLength = 4;

    private readonly PressButton _button;
    private readonly TextLabel _priceText;
    private readonly RoomExpandDirection _direction;
    private readonly ShopShelves _shelves;
    private readonly IRoomMiniGame _game;
    private readonly IRoomStorage _storage;
    private readonly RoomTools _tools;
    private readonly RoomUI _ui;
    private readonly WorldCamera _camera;

    public RoomExpandButton(
        RoomExpandDirection direction,
        ShopShelves shelves,
        RoomPurchases purchases,
        IRoomMiniGame game,
        IRoomStorage storage,
        RoomTools tools,
        RoomUI ui,
        WorldView view
    )
    {
        (_direction, _shelves, _game, _storage, _tools, _ui, _camera) = (
            direction,
            shelves,
            game,
            storage,
            tools,
            ui,
            view.Camera
        );
        var layout = Layout.Load("RoomExpand");
        Content = layout.Root;
        _priceText = layout.Find<TextLabel>("PriceText");
        _button = layout.Find<PressButton>("Button");
        _button.Id = $"Expand{direction}Button";
        _button.Click += (_, _) => purchases.OfferSpace(direction);
    }

    public Widget Content { get; }

    void IFrameStep.OnFrame()
    {
        Content.Visible = _shelves.SpaceCost is not null && !_game.IsInStore() && !_tools.IsPlacing() && MayGrow();
        if (!Content.Visible)
            return;

        _priceText.Text = $"{_shelves.SpaceCost}";
        _storage.GetSize(out var width, out var length);
        var beside =
            _direction == RoomExpandDirection.Length
                ? new Vector3(width * 0.5f, 0, length + BesideLength)
                : new Vector3(width + BesideWidth, 0, length * 0.5f);
        var canvas = Content.Bounds.Size.ToVector2();
        var place = _camera.ToCanvas(beside, canvas);
        var size = new Vector2(_button.Bounds.Width, _button.Bounds.Height);
        var inside = Vector2.Clamp(place, (size - canvas) / 2, (canvas - size) / 2);
        var outside = place - inside;
        if (Math.Abs(outside.X) < size.X && Math.Abs(outside.Y) < size.Y)
            place = inside; // half a button could not be read
        (_button.Left, _button.Top) = ((int)place.X, -(int)place.Y);
        LeaveShopFree(canvas, size);
    }

    /// <summary>Who wants into the shop must not touch this one.</summary>
    private void LeaveShopFree(Vector2 canvas, Vector2 size)
    {
        var shop = Content.FromPixels(_ui.StoreButton.Pixels());
        var corner = (canvas - size) / 2 + new Vector2(_button.Left, _button.Top);
        if (new Rectangle(corner.ToPoint(), size.ToPoint()).Intersects(shop))
            _button.Left -= (int)(corner.X + size.X) - shop.Left;
    }

    private bool MayGrow()
    {
        _storage.GetSize(out var width, out var length);
        _storage.GetMaxSize(out var maxWidth, out var maxLength);
        return _direction == RoomExpandDirection.Length ? length < maxLength - Least : width < maxWidth - Least;
    }
}
