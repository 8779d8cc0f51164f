/*
 * Runs the shop screen: sections at the side, tabs above the goods, and a scrolling row of item
 * tiles. A choice flows from ChooseCategory to ChooseSubcategory to ShowTab, which asks
 * ShopShelves for the goods and their offers. A tap on a tile goes to
 * ShowPurchaseConfirmationPanel, which refuses, gives back or asks to confirm, and a confirmed
 * purchase goes on to RoomPurchases. Setup has to fill the shelves before Show has goods to
 * display. Prices arrive later through BringPrices, which redraws the tab if the shop is open.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Room;

/// <summary>The shop's screen. The shelves know what may be bought, the purchases carry it through.</summary>
public sealed class ShopRoom : IRoomStoreUI, IHasContent, IDisposable
{
    private const int BesideCloseButton = 150;
    private const int Width = 1920;

    private readonly ShopShelves _shelves;
    private readonly RoomCashier _cashier;
    private readonly MissedPurchases _missed;
    private readonly RoomPurchases _purchases;
    private readonly ShopMessages _messages;
    private readonly BuyItemView _buyItemView;
    private readonly IRoomManipulator _manipulator;
    private readonly IRoomMiniGame _game;
    private readonly IRoomUI _ui;
    private readonly TicketsView _tickets;
    /// <summary>
    /// The tickets' Left at construction. PlaceTickets reckons from it each time, so shifts do not
    /// add up, and the view must stand in its ordinary place when this object is made.
    /// </summary>
    private readonly int _ticketsPlace;
    private readonly SceneLife _life;
    private readonly ShopCategory[] _categoriesObject;
    private readonly ShopSubcategory[] _subcategoriesObject;
    private readonly HorizontalStackPanel _items;
    private readonly ScrollBox _tabs;
    private readonly ScrollBox _scroll;
    private readonly PressButton _previousButton;
    private readonly PressButton _nextButton;
    /// <summary>
    /// Grows to the longest tab shown so far and is then reused; surplus tiles are hidden.
    /// </summary>
    private readonly List<RoomStoreUIItemButton> _itemsButtons = [];
    private ShopCategory _currentCategory;
    private ShopSubcategory _currentSubcategory;

    public ShopRoom(
        ShopShelves shelves,
        RoomCashier cashier,
        MissedPurchases missed,
        RoomPurchases purchases,
        ShopMessages messages,
        BuyItemView buyItemView,
        IRoomManipulator manipulator,
        IRoomMiniGame game,
        IRoomUI ui,
        TicketsView tickets,
        SceneLife life
    )
    {
        (_shelves, _cashier, _purchases, _messages, _buyItemView) = (
            shelves,
            cashier,
            purchases,
            messages,
            buyItemView
        );
        (_missed, _manipulator, _game, _ui, _life) = (missed, manipulator, game, ui, life);
        (_tickets, _ticketsPlace) = (tickets, tickets.Content.Left);
        var layout = Layout.Load("Shop");
        Content = layout.Root;
        // The shift depends on the window's width, so it is reckoned again after each layout. With
        // a width of 2120 the tickets move left by 150 + 100.
        Content.ArrangeUpdated += (_, _) => PlaceTickets();
        _items = layout.Find<HorizontalStackPanel>("Items");
        _tabs = layout.Find<ScrollBox>("Tabs");
        _scroll = layout.Find<ScrollBox>("Scroll");
        _scroll.Scrolled += (_, _) => HideButton();
        // New contents or a new size can change whether there is anything to scroll, even when
        // nobody has scrolled.
        _scroll.ArrangeUpdated += (_, _) => HideButton();
        _previousButton = layout.Find<PressButton>("PreviousButton");
        _previousButton.Click += (_, _) => PreviousItem();
        _nextButton = layout.Find<PressButton>("NextButton");
        _nextButton.Click += (_, _) => NextItem();
        layout.Find<PressButton>("CloseButton").Click += (_, _) => CloseShopPanel();

        _categoriesObject = [.. ShopSections.All.Select((_, i) => new ShopCategory(i, ChooseCategory))];
        foreach (var category in _categoriesObject)
            layout.Find<Panel>("Sections").Widgets.Add(category.Content);
        // One set of tab buttons serves all sections, as many as the longest needs: eight, for
        // furniture.
        _subcategoriesObject =
        [
            .. Enumerable
                .Range(0, ShopSections.All.Max(section => section.Tabs.Length))
                .Select(i => new ShopSubcategory(i, ChooseSubcategory)),
        ];
        foreach (var tab in _subcategoriesObject)
            layout.Find<HorizontalStackPanel>("TabRow").Widgets.Add(tab.Content);
        (_currentCategory, _currentSubcategory) = (_categoriesObject[0], _subcategoriesObject[0]);
    }

    public Widget Content { get; }

    public bool IsShopRoomActive => Content.Visible;

    public Widget SectionButton(int section) => _categoriesObject[section].Content;

    /// <summary>None while it is in another tab.</summary>
    public Widget? ItemButton(string name) =>
        _itemsButtons.Find(button => button.Content.Visible && button.Item?.InnerName == name)?.Content;

    public void Setup()
    {
        Logger.Log("Setup!");
        // Comes before the prices, because ShopShelves.SetShopItems writes them onto the items
        // already on the shelves.
        _shelves.Fill();
        _life.Run(_ => BringPrices());
    }

    public void Show()
    {
        Content.Visible = true;
        // Needs Visible set first, since PlaceTickets reads it through IsShopRoomActive. The same
        // order holds in Hide.
        PlaceTickets();
        // A waiting purchase chooses its own tab; otherwise the last section and tab are opened
        // again with fresh offers.
        if (!TurnToMissed())
            ChooseCategory(_currentCategory);
        AmplitudeService.LogEvent("View_Shop");
        // Tries again for the price list if an earlier attempt did not open the cashier.
        if (!_cashier.IsOpen)
            _life.Run(_ => BringPrices());
    }

    public void Hide()
    {
        Content.Visible = false;
        PlaceTickets();
    }

    public void BuyPrototype(int index)
    {
        // The index is a position in the shelves' Items, as IndexOf gives it, and not a place
        // within a tab.
        var item = _shelves.Items[index];
        Logger.Log($"BUY {item.InnerName}");
        _purchases.Begin(item);
    }

    public void Dispose()
    {
        // Items make their pictures on first sight and keep them, so they are released here, with
        // the screen.
        foreach (var item in _shelves.Items)
            item.Free();
    }

    /// <summary>In a wide window the shop's way out is far from the edge.</summary>
    private void PlaceTickets() =>
        _tickets.Content.Left = IsShopRoomActive
            ? _ticketsPlace - BesideCloseButton - Math.Max(0, Content.Bounds.Width - Width) / 2
            : _ticketsPlace;

    /// <summary>Until the prices are known, nobody can tell what a tap would cost.</summary>
    private async Task BringPrices()
    {
        _ui.SetStoreButtonInteractable(false);
        try
        {
            await _cashier.Open();
        }
        finally
        {
            // Runs even if Open throws, so the store button does not stay disabled; the redraw
            // below is then skipped.
            _ui.SetStoreButtonInteractable(true);
        }
        // ShowTab alone, rather than ChooseSubcategory, leaves the child's scroll position where
        // it was.
        if (IsShopRoomActive && !TurnToMissed())
            ShowTab();
    }

    /// <summary>A child that can't read finds its thing by its picture.</summary>
    private bool TurnToMissed()
    {
        if (_missed.TakeWaiting() is not { } item)
            return false;
        (_currentCategory, _currentSubcategory) = (_categoriesObject[item.Section], _subcategoriesObject[item.Tab]);
        // Both fields are already set, so ChooseCategory sees no change of section and keeps the
        // item's tab. With the old section still in place it would open the first tab instead.
        ChooseCategory(_currentCategory);
        // The tile can be found only now, after the tab has been filled.
        if (ItemButton(item.InnerName) is { } thing)
            _scroll.Show(thing);
        return true;
    }

    private void ChooseCategory(ShopCategory category)
    {
        // Must be worked out before _currentCategory is overwritten. Another section opens at its
        // first tab with the tab row scrolled back; the same section keeps its tab.
        var isOther = category != _currentCategory;
        foreach (var other in _categoriesObject)
            other.Passive();
        category.Active();
        _currentCategory = category;
        ChooseSubcategory(isOther ? _subcategoriesObject[0] : _currentSubcategory);
        if (isOther)
            _tabs.Across = 0;
    }

    private void ChooseSubcategory(ShopSubcategory tab)
    {
        // Every tab is refreshed, not just the chosen one, because its example depends on the
        // current section and on what is on the shelves.
        foreach (var other in _subcategoriesObject)
        {
            var sold = _shelves.OnTab(_currentCategory.Index, other.Index);
            other.Show(_currentCategory.Index, ShopSections.ExampleOf(sold));
            other.SetNormalBackground();
        }
        tab.SetActiveBackground();
        _currentSubcategory = tab;
        ShowTab();
        _scroll.Across = 0;
        HideButton();
    }

    private void ShowTab()
    {
        var shown = _shelves.OnTab(_currentCategory.Index, _currentSubcategory.Index);
        while (_itemsButtons.Count < shown.Count)
        {
            _itemsButtons.Add(new RoomStoreUIItemButton(ShowPurchaseConfirmationPanel));
            _items.Widgets.Add(_itemsButtons[^1].Content);
        }
        foreach (var (i, button) in _itemsButtons.Index())
        {
            // After a tab of 12 things, a tab of 5 fills the first five tiles and hides the other
            // seven.
            if (i < shown.Count)
                button.ShowItem(shown[i], _shelves.OfferOf(shown[i]), _shelves.OnStorageCount(shown[i]));
            else
                button.HideItem();
        }
    }

    private void ShowPurchaseConfirmationPanel(ShopItem item)
    {
        // The offer is asked for again at the tap, since it may have changed after the tile was
        // drawn. A Buy that is not for sale leads to another try for the prices while the cashier
        // is closed; with the cashier open it does nothing.
        switch (_shelves.OfferOf(item))
        {
            case ShopOffer.Nothing:
                _messages.Refuse(item);
                break;
            case ShopOffer.TakeBack:
                TakeBack(item);
                break;
            case ShopOffer.Buy when _purchases.IsForSale(item):
                _buyItemView.ShowPanel(item, () => BuyPrototype(_shelves.IndexOf(item)));
                break;
            case ShopOffer.Buy when !_cashier.IsOpen:
                _life.Run(_ => BringPrices());
                break;
        }
    }

    private void TakeBack(ShopItem item)
    {
        // Tiles are kept as a count in storage and go through the purchases. Other things are
        // single removed objects, which Stored must find, so call this only after OfferOf has
        // answered TakeBack.
        if (item.IsTile)
            _purchases.Begin(item);
        else if (item.Is(RoomObjectSubCategory.VariousCurtain))
            _manipulator.RestoreCurtain(_shelves.Stored(item.Kind!)!);
        else
            _manipulator.BeginRestoreManipulation(_shelves.Stored(item.Kind!)!);
        CloseShopPanel();
    }

    private void CloseShopPanel() => _game.OpenRoom();

    private void PreviousItem() => Step(-1);

    private void NextItem() => Step(1);

    private void Step(int way)
    {
        var count = _itemsButtons.Count(button => button.Content.Visible);
        // One step is one visible item's share of the whole way: with 10 items, 0.1. The cast
        // prevents integer division, which would give 0, and the check prevents division by zero.
        if (count > 0)
            _scroll.Across += (float)way / count;
        HideButton();
    }

    private void HideButton()
    {
        // Across runs from 0 at the start to 1 at the end, so each arrow vanishes at its own end,
        // and both do when the box does not scroll sideways.
        _previousButton.Visible = _scroll.FollowsAcross && _scroll.Across > 0;
        _nextButton.Visible = _scroll.FollowsAcross && _scroll.Across < 1;
    }
}
