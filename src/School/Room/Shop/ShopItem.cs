using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Room;

/// <summary>Something that the shop sells: a kind of things, or a portion of feed.</summary>
public sealed class ShopItem
{
    private Picture? _picture;

    public ShopItem(IRoomObjectPrototype kind)
    {
        Kind = kind;
        InnerName = kind.Name ?? "";
        Price = kind.Price;
        (Section, Tab) = (kind.Category / 1000 - 1, kind.Subcategory % 1000 - 1);
    }

    public ShopItem(IRoomFeed feed, RoomLifeType eater, int tab)
    {
        (Feed, Eater) = (feed, eater);
        InnerName = feed.GetStoreIconName();
        Price = feed.GetCost();
        (Section, Tab) = (ShopSections.Feed, tab);
    }

    /// <summary>None for feed.</summary>
    public IRoomObjectPrototype? Kind { get; }
    public IRoomFeed? Feed { get; }
    public RoomLifeType Eater { get; }

    /// <summary>By it the server's price list knows the thing.</summary>
    public string InnerName { get; }
    public int Section { get; }
    public int Tab { get; }

    /// <summary>What is shown and asked of the server; from its price list, as soon as that is here.</summary>
    public string Name { get; private set; } = "";

    /// <summary>In tickets.</summary>
    public int Price { get; private set; }
    public int ServerId { get; private set; }

    public bool Is(RoomObjectSubCategory subcategory) => Kind?.Subcategory == (int)subcategory;

    public bool IsTile => Is(RoomObjectSubCategory.RepairsFloor) || Is(RoomObjectSubCategory.RepairsWall);

    public void SetPrice(int price, int serverId, string name)
    {
        (Price, ServerId, Name) = (price, serverId, name);
        if (Kind is not null)
            Kind.Price = price;
    }

    /// <summary>Made when the child first sees it: there are more than a hundred.</summary>
    public Picture? GetPicture()
    {
        if (_picture is null && Kind?.HasPreview() == true)
            _picture = ShopPictures.Make(Kind);
        return _picture;
    }

    public void Free()
    {
        _picture?.Destroy();
        _picture = null;
    }
}
