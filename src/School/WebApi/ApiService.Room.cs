namespace Zorvishek.School.WebApi;

/// <summary>The room and the shop of the account's current child.</summary>
public sealed partial class ApiService
{
    /// <summary>The saved room; "NaN" or nothing when there is none yet.</summary>
    public Task<Response<string>?> RoomLoad(CancellationToken cancel = default) =>
        SendRequest<Response<string>>(ApiMethodType.ROOM_LOAD, cancel: cancel);

    /// <param name="roomFile">The whole room as Base64.</param>
    public Task<string?> RoomSave(string roomFile, CancellationToken cancel = default) =>
        SendForData<string>(ApiMethodType.ROOM_SAVE, new Form { { "state_file", roomFile } }, cancel);

    public Task<IReadOnlyList<ApiRoomItem>?> RoomGetItems(CancellationToken cancel = default) =>
        SendForData<IReadOnlyList<ApiRoomItem>>(ApiMethodType.ROOM_ITEMS_GET, null, cancel);

    /// <summary>Everything that has a price, for the staff.</summary>
    public Task<IReadOnlyList<ApiRoomItem>?> RoomGetItemsAdmin(CancellationToken cancel = default) =>
        SendForData<IReadOnlyList<ApiRoomItem>>(ApiMethodType.ROOM_ADMIN_ITEMS_GET, null, cancel);

    public Task<GameDataGetResponse?> RoomItemBuy(int id, CancellationToken cancel = default) =>
        SendForData<GameDataGetResponse>(
            ApiMethodType.ROOM_BUY_ITEM_POST,
            new Form { { "indoor_item_id", id } },
            cancel
        );

    /// <summary>Gives a kind of thing its first price.</summary>
    public Task<GameDataGetResponse?> RoomCreateItems(
        string innerId,
        int ticketsCount,
        CancellationToken cancel = default
    ) =>
        SendForData<GameDataGetResponse>(
            ApiMethodType.ROOM_UPDATE_ITEM_POST,
            new Form { { "tickets_count", ticketsCount }, { "inner_id", innerId } },
            cancel
        );

    public Task<string?> UpdateRoomItem(
        int id,
        string innerId,
        int ticketsCount,
        string name,
        bool remove,
        CancellationToken cancel = default
    ) =>
        SendForData<string>(
            ApiMethodType.ROOM_UPDATE_ITEM_POST,
            new Form
            {
                { "tickets_count", ticketsCount },
                { "inner_id", innerId },
                { "id", id },
                { "name", name },
                { "remove", remove },
            },
            cancel
        );
}
