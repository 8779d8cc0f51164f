using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Room;

/// <summary>
/// Carries a purchase through. What is placed in the room is paid when the child puts it down; what ends otherwise is not
/// paid, and goes. Curtains and feed are paid at once.
/// </summary>
public sealed class RoomPurchases(
    RoomParts parts,
    RoomCashier cashier,
    ShopShelves shelves,
    ShopMessages messages,
    IRoomManipulator manipulator,
    TileReplacer tiles,
    IRoomMiniGame game,
    IRoomUI ui,
    ApiService api,
    SceneLife life
) : IRoomPurchases
{
    private const string TurnedBed = "bed_1";

    /// <summary>What is being placed and has to be paid.</summary>
    private ShopItem? _buying;

    public bool IsBuying => _buying is not null;

    /// <summary>What the child owns already is only brought: it costs nothing.</summary>
    public void Begin(ShopItem item)
    {
        if (game.IsServerLocked)
            return;
        AmplitudeService.LogEvent(
            "Buy_Thing",
            ("category", item.Kind is null ? "Feed" : ((RoomObjectMainCategory)item.Kind.Category).ToString()),
            ("thing", item.Name)
        );
        if (item.Kind is not { } kind)
            life.Run(_ => BuyFeed(item));
        else if (item.Is(RoomObjectSubCategory.VariousCurtain))
            life.Run(_ => BuyCurtain(item, kind));
        else if (item.IsTile)
            BeginTile(item, kind);
        else
            BeginPlacing(item, kind);
        game.OpenRoom();
    }

    /// <summary>The child has put something down.</summary>
    public void ConfirmBuyingItem()
    {
        if (game.IsServerLocked)
            return; // it is being paid
        var item = _buying;
        _buying = null; // nobody pays for it by putting down another thing
        if (item is not null)
            life.Run(_ => Pay(item));
        else if (manipulator.IsPlacementInProgress())
            manipulator.FinishManipulation();
    }

    public void Drop()
    {
        if (_buying is null)
            return;
        _buying = null;
        tiles.Drop();
        manipulator.CancelManipulation(justRemove: false);
    }

    public void BuySpace(RoomExpandDirection direction)
    {
        if (game.IsServerLocked || shelves.SpaceCost is not { } cost)
            return;
        if (cashier.Tickets < cost)
            messages.TooFewTicketsForSpace();
        else
            life.Run(_ => Widen(direction, cost));
    }

    private void BeginTile(ShopItem item, IRoomObjectPrototype kind)
    {
        if (!parts.Storage.HasFloorOrWall(kind))
        {
            _buying = item;
            parts.Store.BuyFloorOrWall(kind);
        }
        if (item.Is(RoomObjectSubCategory.RepairsFloor))
            manipulator.BeginFloorReplacement(kind);
        else
            manipulator.BeginWallReplacement(kind);
    }

    private void BeginPlacing(ShopItem item, IRoomObjectPrototype kind)
    {
        manipulator.CancelManipulation(justRemove: false);
        _buying = item;
        manipulator.BeginManipulationWithPrototype(kind);
        if (kind.Name == TurnedBed)
            manipulator.TurnTarget(clockwise: false);
    }

    private async Task Pay(ShopItem item)
    {
        var kind = item.Kind!;
        if (await IsPaid(item))
        {
            if (item.IsTile)
            {
                game.SaveWhenFree(); // it lies there already
                return;
            }
            parts.Store.BuyPrototype(kind);
            manipulator.FinishManipulation();
        }
        else if (!item.IsTile)
        {
            manipulator.CancelManipulation(justRemove: false);
        }
    }

    private async Task BuyCurtain(ShopItem item, IRoomObjectPrototype kind)
    {
        if (!await IsPaid(item))
            return;
        parts.Store.BuyPrototype(kind);
        manipulator.NewCurtain(kind);
    }

    private async Task BuyFeed(ShopItem item)
    {
        if (!await IsPaid(item))
            return;
        parts.Life.AddFeed(item.Eater, item.Feed!.GetFeedType());
        ui.UpdateLifeObjects();
        game.Save();
    }

    private async Task Widen(RoomExpandDirection direction, int cost)
    {
        if (!await Pay(ShopShelves.Widening, shelves.SpaceId, cost))
        {
            messages.SpaceNotSold();
            return;
        }
        AmplitudeService.LogEvent("Increase_Room");
        var step = parts.Storage.GetExpandSize();
        var isLength = direction == RoomExpandDirection.Length;
        parts.Storage.AddSize(isLength ? 0 : step, isLength ? step : 0);
        game.Save();
    }

    private async Task<bool> IsPaid(ShopItem item)
    {
        if (!api.IsNetworkAvailable)
        {
            messages.NoNetwork();
            return false;
        }
        if (await Pay(item.InnerName, item.ServerId, item.Price))
            return true;
        messages.NotSold();
        return false;
    }

    /// <summary>Nothing else can be done in the room until the answer is here.</summary>
    private async Task<bool> Pay(string thing, int serverId, int price)
    {
        game.IncServerLock();
        ui.SetStoreButtonInteractable(false);
        ui.SetExitButtonInteractable(false);
        try
        {
            return await cashier.Pay(thing, serverId, price);
        }
        finally
        {
            game.DecServerLock();
            ui.SetStoreButtonInteractable(true);
            ui.SetExitButtonInteractable(true);
        }
    }
}
