using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Room;

/// <summary>
/// Takes tickets for things. An answer may be lost after the server has taken them: then its count of the child's things
/// tells. If that can't be had either, nothing more is sold until it is, and the child gets then what it has paid.
/// </summary>
public sealed class RoomCashier(
    ApiService api,
    IRoomStore store,
    ShopShelves shelves,
    MissedPurchases missed,
    ICurrentCoreGetter<IChild> currentChild,
    IProgressManagerService progress,
    SceneLife life
)
{
    /// <summary>The server's count and ours are compared only while nothing is being bought.</summary>
    private readonly SemaphoreSlim _turn = new(1);

    /// <summary>The prices are known, and the child has all that it has paid.</summary>
    public bool IsOpen { get; private set; }

    public int Tickets => currentChild.Value?.Tickets ?? 0;

    /// <summary>Asks for the prices, unless they are known.</summary>
    public async Task Open()
    {
        await _turn.WaitAsync(life.Ended);
        try
        {
            if (!IsOpen && currentChild.Value is { } child)
                await Ask(child);
        }
        finally
        {
            _turn.Release();
        }
    }

    /// <returns>
    /// Whether the thing is the child's now. It has to be given at once. If not, the shelves have the latest prices.
    /// </returns>
    /// <exception cref="OperationCanceledException">The child has left: it gets the thing at its next visit.</exception>
    public async Task<bool> Pay(string thing, int serverId, int price)
    {
        await _turn.WaitAsync(life.Ended);
        try
        {
            if (!IsOpen || currentChild.Value is not { } child || !await Sell(child, thing, serverId, price))
                return false;
            child.AddTickets(-price); // also when it has left the room meanwhile
            life.Ended.ThrowIfCancellationRequested();
            store.Give(thing);
            return true;
        }
        finally
        {
            _turn.Release();
        }
    }

    /// <summary>Ends in time whatever the server does: half as long again as a purchase may take, for a second look.</summary>
    private async Task<bool> Sell(IChild child, string thing, int serverId, int price)
    {
        using var patience = new CancellationTokenSource(api.PurchaseTimeout * 1.5);
        var given = store.Given(thing);
        try
        {
            await api.RoomItemBuy(child.ID, serverId, price);
            return true;
        }
        catch (RequestException failure) when (failure.Refusal is not null)
        {
            // staff may have changed the price, or the tickets were spent on another device
            var news = Ask(child, isTotalDoubted: true);
            await Task.WhenAny(news, Task.Delay(Timeout.InfiniteTimeSpan, patience.Token));
            life.Ended.ThrowIfCancellationRequested();
            return false;
        }
        catch (RequestException)
        {
            IsOpen = false;
            life.Ended.ThrowIfCancellationRequested();
            return await WasSold(child.ID, thing, given, patience.Token);
        }
    }

    private async Task<bool> WasSold(int child, string thing, int given, CancellationToken patience)
    {
        try
        {
            var list = await api.RoomGetItems(child).WaitAsync(patience);
            IsOpen = true;
            return list.Any(entry => entry.InnerId == thing && entry.Count > given);
        }
        catch (Exception e) when (e is RequestException or OperationCanceledException)
        {
            return false;
        }
    }

    private async Task Ask(IChild child, bool isTotalDoubted = false)
    {
        try
        {
            var list = await api.RoomGetItems(child.ID);
            life.Ended.ThrowIfCancellationRequested();
            shelves.SetShopItems(list);
            var isBehind = missed.Deliver(list);
            // the server sells for tickets that it knows
            if (isBehind || isTotalDoubted || progress.GetUnsentTickets(child) > 0)
                await progress.RefreshTickets(child);
            IsOpen = true;
        }
        catch (RequestException failure)
        {
            Logger.LogError($"No prices: {failure.Message}");
        }
    }
}
