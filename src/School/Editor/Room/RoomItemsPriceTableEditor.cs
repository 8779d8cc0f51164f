using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Room;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The names and prices of all that the room's shop sells. Things new to the server are entered there.</summary>
public sealed class RoomItemsPriceTableEditor(ApiService api, RecordCodec codec, RoomPaths paths, WorkNotices notices)
{
    /// <summary>They are in every room, and in no shop.</summary>
    private static readonly string[] s_exceptions = ["broom", "trash", "start_corner"];

    private IReadOnlyList<RoomThing>? _things;
    private Task<bool> _lastChange = Task.FromResult(true);

    /// <summary>Things, feeds, and the room's widening as the last.</summary>
    /// <exception cref="RequestException">The prices can't be had.</exception>
    /// <exception cref="StaffException">They lack the widening, so the list is not that of our shop.</exception>
    public async Task<IReadOnlyList<RoomItemPrice>> LoadItems(CancellationToken cancel)
    {
        using var loading = notices.Loading();
        _things ??= await ReadThings(cancel);
        await _lastChange;
        var items = await Ask(cancel);
        var missing = _things.Where(thing => !items.ContainsKey(thing.InnerId)).ToList();
        if (missing.Count > 0)
        {
            await Task.WhenAll(missing.Select(AddItem));
            items = await Ask(cancel);
        }
        return
        [
            .. from thing in _things
            where !s_exceptions.Contains(thing.InnerId)
            select new RoomItemPrice(thing, items.GetValueOrDefault(thing.InnerId)),
            new RoomItemPrice(new(ShopShelves.Widening, "doors/room", null, 0), items[ShopShelves.Widening]),
        ];
    }

    /// <summary>Changes go one after the other. What the server refuses is taken back.</summary>
    /// <param name="refused">Called with the reason.</param>
    public void ChangeItem(RoomItemPrice item, string name, int price, Action<Exception> refused)
    {
        var before = (item.Name, item.Price);
        (item.Name, item.Price) = (name.Length == 0 ? item.InnerId : name, Math.Max(0, price));
        if (before != (item.Name, item.Price))
            _lastChange = Send(item, refused, _lastChange);
    }

    /// <returns>False when a change was still under way and is refused now.</returns>
    public async Task<bool> Settle() => _lastChange.IsCompleted || await _lastChange;

    private async Task<bool> Send(RoomItemPrice item, Action<Exception> refused, Task<bool> earlier)
    {
        var (sent, saves) = ((item.Name, item.Price), item.Saves); // as staff saw it when they typed
        using var saving = notices.Saving();
        await earlier;
        try
        {
            await api.UpdateRoomItem(item.Id, item.InnerId, sent.Price, sent.Name, remove: false, saves);
            item.Stored = sent;
            return true;
        }
        catch (Exception failure)
        {
            Logger.LogError(failure.Message);
            var reason = failure is RequestException { IsOutdated: true } ? await TakeOver(item) ?? failure : failure;
            if (sent == (item.Name, item.Price)) // else it is on its way once more
                (item.Name, item.Price) = item.Stored;
            refused(reason);
            return false;
        }
    }

    /// <returns>What to tell of it; none when it can't be asked for.</returns>
    private async Task<StaffException?> TakeOver(RoomItemPrice item)
    {
        try
        {
            item.TakeOver((await Ask(CancellationToken.None))[item.InnerId]);
            return new(
                $"Пока вы работали, это изменил кто-то другой. Теперь там «{item.Stored.Name}» по цене {item.Stored.Price}."
            );
        }
        catch (Exception failure) when (failure is RequestException or StaffException or KeyNotFoundException)
        {
            Logger.LogError(failure.Message);
            return null;
        }
    }

    private async Task<Dictionary<string, ApiRoomItem>> Ask(CancellationToken cancel)
    {
        var items = (await api.RoomGetItemsAdmin(cancel) ?? [])
            .GroupBy(item => item.InnerId)
            .ToDictionary(group => group.Key, group => group.First());
        return items.ContainsKey(ShopShelves.Widening)
            ? items
            : throw new StaffException("В списке сервера нет расширения комнаты: сообщите разработчикам.");
    }

    private async Task AddItem(RoomThing thing)
    {
        try
        {
            await api.RoomCreateItems(thing.InnerId, thing.FirstPrice);
            Logger.Log("Успешно добавлен!");
        }
        catch (RequestException failure)
        {
            Logger.LogError(failure.Message);
        }
    }

    private async Task<IReadOnlyList<RoomThing>> ReadThings(CancellationToken cancel)
    {
        var kinds = await RoomObjectPrototypeUtility.LoadFromDirectory(
            codec,
            RoomObjectPrototypeUtility.Folder,
            cancel
        );
        foreach (var kind in kinds)
            kind.Model = null; // the table shows the previews alone
        var life = new RoomLife(paths, []);
        life.Init();
        return
        [
            .. kinds.Select(kind => new RoomThing(kind.Name ?? "", PictureName: null, kind, FirstPrice: 0)),
            .. from eater in Enum.GetValues<RoomLifeType>()
            where life.HasFeedLifeType(eater)
            from type in Enumerable.Range(0, life.GetFeedTypeCount(eater))
            let feed = life.GetFeed(eater, type)!
            select new RoomThing(feed.GetStoreIconName(), feed.GetStoreIcon(), Kind: null, feed.GetCost()),
        ];
    }
}
