/*
 * Shows one shop item as a tile with its picture, name, price and a button to buy it or take it
 * back. The constructor loads the "ShopItem" layout and keeps its widgets; ShowItem then fills
 * them, and can be called again with another item, which lets ShopRoom reuse a tile from tab to
 * tab. The offer and the count come from the caller, so nothing here looks them up.
 */
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>A thing in the shop. Wherever it is tapped, the shop decides what that means.</summary>
public sealed class RoomStoreUIItemButton
{
    private static readonly SolidBrush s_ground = new("#E8F5FF");
    private static readonly SolidBrush s_greyGround = new("#EFEBF8");

    private readonly Panel _ground;
    private readonly Panel _frame;
    private readonly PictureBox _image;
    private readonly TextLabel _name;
    private readonly TextLabel _price;
    private readonly PressButton _mainButton;
    private readonly PressButton _buyButton;
    private readonly PressButton _returnButton;
    private readonly Panel _countCircle;
    private readonly TextLabel _countText;

    public RoomStoreUIItemButton(Action<ShopItem> tapped)
    {
        var layout = Layout.Load("ShopItem");
        Content = layout.Root;
        _ground = layout.Find<Panel>("Ground");
        _frame = layout.Find<Panel>("Frame");
        _image = layout.Find<PictureBox>("_image");
        _name = layout.Find<TextLabel>("Name");
        _price = layout.Find<TextLabel>("Price");
        _mainButton = layout.Find<PressButton>("MainButton");
        _buyButton = layout.Find<PressButton>("BuyButton");
        _returnButton = layout.Find<PressButton>("ReturnButton");
        _countCircle = layout.Find<Panel>("_countCircle");
        _countText = layout.Find<TextLabel>("_countText");
        // The handlers read Item when the tap comes, so a reused tile reports the thing it shows
        // now. Item is null until the first ShowItem, which therefore has to precede any tap.
        foreach (var button in (PressButton[])[_mainButton, _buyButton, _returnButton])
            button.Click += (_, _) => tapped(Item!);
    }

    public Widget Content { get; }
    public ShopItem? Item { get; private set; }

    /// <param name="count">Tiles that wait to be laid.</param>
    public void ShowItem(ShopItem item, ShopOffer offer, int count)
    {
        Item = item;
        Content.Id = "item-" + item.InnerName;
        (_image.Picture, _image.Source) = (item.GetPicture(), item.Feed?.GetStoreIcon());
        // Set before the rest, because opacity, colours, frame and style below are read back from
        // it.
        _image.Grey = offer == ShopOffer.Nothing;
        _image.Opacity = _image.Grey ? 0.42f : 1;
        _name.Text = item.Name;
        _name.TextColor = _image.Grey ? Palette.Locked : Palette.Ink;
        _price.Text = $"{item.Price}";
        _ground.Background = _image.Grey ? s_greyGround : s_ground;
        _frame.Background = Theme
            .Current
            .PlateStyles[_image.Grey ? "picture-frame-locked" : "picture-frame"]
            .Background;
        _mainButton.SetStyle(_image.Grey ? "tile-locked" : "tile");
        _buyButton.Visible = offer == ShopOffer.Buy;
        _returnButton.Visible = offer == ShopOffer.TakeBack;
        _countCircle.Visible = count > 0;
        _countText.Text = $"{count}";
        Content.Visible = true;
    }

    /// <summary>
    /// Item stays set after hiding, so a search by item must also check Visible, as
    /// ShopRoom.ItemButton does.
    /// </summary>
    public void HideItem() => Content.Visible = false;
}
