using Zorvishek.School.WebApi;

namespace Zorvishek.School.Room;

/// <summary>What a button of the shop offers.</summary>
public enum ShopOffer
{
    Buy,

    /// <summary>It is the child's, and waits to come back into the room.</summary>
    TakeBack,

    /// <summary>Nothing now: a tap tells why.</summary>
    Nothing,
}

/// <summary>What stands in which tab, what it costs, and what the child may do with it now.</summary>
public sealed class ShopShelves(IRoomStore store, IRoomStorage storage, IRoomLife life)
{
    public const string Widening = "widening";

    private readonly List<ShopItem> _items = [];

    /// <summary>In the order in which they were made; never changes while the room is open.</summary>
    public IReadOnlyList<ShopItem> Items => _items;

    public int IndexOf(ShopItem item) => _items.IndexOf(item);

    /// <summary>Of more room; none until the price list is here.</summary>
    public int? SpaceCost { get; private set; }
    public int SpaceId { get; private set; }
    public string SpaceName { get; private set; } = "";

    public void Fill()
    {
        _items.Clear();
        _items.AddRange(store.GetPrototypes().Select(kind => new ShopItem(kind)).Where(IsOnSale));
        foreach (var eater in Enum.GetValues<RoomLifeType>().Where(life.HasFeedLifeType))
        {
            for (var type = 0; type < life.GetFeedTypeCount(eater); type++)
                _items.Add(new ShopItem(life.GetFeed(eater, type)!, eater, ShopSections.FeedTabOf(eater)));
        }
    }

    /// <summary>What the list lacks can't be bought: the server has no number for it.</summary>
    public void SetShopItems(IReadOnlyList<ApiRoomItem> list)
    {
        var prices = list.GroupBy(entry => entry.InnerId).ToDictionary(group => group.Key, group => group.Last());
        foreach (var item in _items)
        {
            var entry = prices.GetValueOrDefault(item.InnerName);
            item.SetPrice(entry?.TicketsCount ?? 0, entry?.Id ?? 0, entry?.Name ?? "");
        }
        if (list.FirstOrDefault(entry => entry.InnerId == Widening) is { } space)
            (SpaceCost, SpaceId, SpaceName) = (space.TicketsCount, space.Id, space.Name);
    }

    /// <summary>The cheapest first.</summary>
    public IReadOnlyList<ShopItem> OnTab(int section, int tab) =>
        [.. _items.Where(item => item.Section == section && item.Tab == tab).OrderBy(item => item.Price)];

    public ShopOffer OfferOf(ShopItem item)
    {
        if (item.Kind is not { } kind)
            return NumberPurchasedItems(ShopSections.Pets, item.Tab) > 0 ? ShopOffer.Buy : ShopOffer.Nothing;
        if (IsOneOnly(item) && NumberPurchasedItems(item.Section, item.Tab) > 0)
            return ShopOffer.Nothing;
        if (OnStorage(kind))
            return ShopOffer.TakeBack;
        return store.IsPrototypeBought(kind) && !IsSoldAgain(item) ? ShopOffer.Nothing : ShopOffer.Buy;
    }

    /// <summary>The child's things of this tab that stand in the room.</summary>
    public int NumberPurchasedItems(int section, int tab) =>
        _items.Count(item =>
            item.Section == section
            && item.Tab == tab
            && item.Kind is { } kind
            && store.IsPrototypeBought(kind)
            && !OnStorage(kind)
        );

    public bool OnStorage(IRoomObjectPrototype kind) => storage.HasFloorOrWall(kind) || Stored(kind) is not null;

    public IRoomObject? Stored(IRoomObjectPrototype kind) =>
        storage.GetRemovedObjects().FirstOrDefault(thing => thing.GetPrototype() == kind);

    /// <summary>Tiles that are not laid.</summary>
    public int OnStorageCount(ShopItem item) => item.Kind is { } kind ? storage.GetFloorOrWallCount(kind) : 0;

    private static bool IsOneOnly(ShopItem item) =>
        item.Section == ShopSections.Pets
        || item.Is(RoomObjectSubCategory.RepairsDoor)
        || item.Is(RoomObjectSubCategory.FurnitureBed);

    private static bool IsSoldAgain(ShopItem item) =>
        item.IsTile || item.Is(RoomObjectSubCategory.RepairsWindow) || item.Is(RoomObjectSubCategory.VariousCurtain);

    private static bool IsOnSale(ShopItem item) =>
        item.Section >= 0
        && item.Section < ShopSections.All.Length
        && item.Tab >= 0
        && item.Tab < ShopSections.All[item.Section].Tabs.Length;
}
