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
    PurchaseBook book,
    ShopShelves shelves,
    MissedPurchases missed,
    ICurrentCoreGetter<IChild> currentChild,
    IProgressManagerService progress,
    SceneLife life
)
{
    private Task? _asking;

    /// <summary>The prices are known, and the child has all that it has paid.</summary>
    public bool IsOpen { get; private set; }

    public int Tickets => currentChild.Value?.Tickets ?? 0;

    /// <summary>Asks for the prices, unless they are known.</summary>
    public Task Open()
    {
        if (!IsOpen && _asking is null or { IsCompleted: true })
            _asking = Ask();
        return _asking ?? Task.CompletedTask;
    }

    /// <returns>Whether the thing is the child's now. It still has to be given, and entered in the book.</returns>
    /// <exception cref="OperationCanceledException">The child has left: it gets the thing at its next visit.</exception>
    public async Task<bool> Pay(string thing, int serverId, int price)
    {
        if (currentChild.Value is not { } child || !IsOpen || !await Sell(child.ID, thing, serverId))
            return false;
        child.AddTickets(-price); // also when it has left the room meanwhile
        life.Ended.ThrowIfCancellationRequested();
        return true;
    }

    private async Task<bool> Sell(int child, string thing, int serverId)
    {
        try
        {
            await api.RoomItemBuy(child, serverId);
            return true;
        }
        catch (RequestException failure) when (failure.Refusal is not null)
        {
            return false;
        }
        catch (RequestException)
        {
            IsOpen = false;
            life.Ended.ThrowIfCancellationRequested();
            return await WasSold(child, thing);
        }
    }

    private async Task<bool> WasSold(int child, string thing)
    {
        try
        {
            var list = await api.RoomGetItems(child);
            IsOpen = true;
            return list.Any(entry => entry.InnerId == thing && entry.Count > book.Given(thing));
        }
        catch (RequestException)
        {
            return false;
        }
    }

    private async Task Ask()
    {
        try
        {
            if (currentChild.Value is not { } child)
                return;
            var list = await api.RoomGetItems(child.ID);
            life.Ended.ThrowIfCancellationRequested();
            shelves.SetShopItems(list);
            if (missed.Deliver(list))
                await progress.RefreshTickets(child);
            IsOpen = true;
        }
        catch (RequestException failure)
        {
            Logger.LogError($"No prices: {failure.Message}");
        }
    }
}
