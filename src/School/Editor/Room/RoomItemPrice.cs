using Zorvishek.Engine.Pictures;
using Zorvishek.School.Room;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Something that children buy for their room, without what the server says of it.</summary>
/// <param name="InnerId">By it the server's price list knows the thing.</param>
/// <param name="FirstPrice">Until staff set another one.</param>
public sealed record RoomThing(string InnerId, string? PictureName, IRoomObjectPrototype? Kind, int FirstPrice)
{
    private Picture? _preview;

    /// <summary>For a table's cell. Previews are made when they are first seen: there are more than a hundred.</summary>
    public object? GetPicture() => PictureName ?? (object?)(_preview ??= Kind is null ? null : ShopPictures.Make(Kind));
}

/// <summary>What a thing is called and costs, as staff have left it.</summary>
public sealed class RoomItemPrice
{
    private readonly RoomThing _thing;

    /// <param name="item">None while the server doesn't know the thing.</param>
    public RoomItemPrice(RoomThing thing, ApiRoomItem? item)
    {
        _thing = thing;
        (Id, BoughtCount) = (item?.Id ?? 0, item?.Popularity ?? 0);
        Stored = (Name, Price) = item is null ? ("", thing.FirstPrice) : Read(item);
        Saves = [item?.SaveId ?? ""];
    }

    public string InnerId => _thing.InnerId;
    public object? Image => _thing.GetPicture();
    public int Id { get; }
    public int BoughtCount { get; }
    public string Name { get; set; }

    /// <summary>In tickets.</summary>
    public int Price { get; set; }

    /// <summary>What the server has.</summary>
    public (string Name, int Price) Stored { get; set; }

    /// <summary>What staff know of that.</summary>
    public HashSet<string> Saves { get; private set; }

    /// <summary>Somebody else has changed it meanwhile.</summary>
    public void TakeOver(ApiRoomItem item)
    {
        Saves.Remove(item.SaveId); // what was typed before staff knew of it is refused, too
        (Stored, Saves) = (Read(item), [item.SaveId]);
    }

    private static (string Name, int Price) Read(ApiRoomItem item) =>
        (string.IsNullOrEmpty(item.Name) ? "Не указано" : item.Name, item.TicketsCount);
}
