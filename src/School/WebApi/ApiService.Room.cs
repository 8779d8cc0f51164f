namespace Zorvishek.School.WebApi;

/// <summary>The room and the shop of the account's current child.</summary>
public sealed partial class ApiService
{
    /// <summary>
    /// The server keeps a room for the child that it was last told of: nobody may tell it of another one while a room is
    /// under way.
    /// </summary>
    private readonly SemaphoreSlim _childTurn = new(1);
    private int _childOnServer;

    /// <summary>The saved room; "NaN" or nothing when there is none yet.</summary>
    public async Task<Response<string>?> RoomLoad(int childId)
    {
        using var turn = await TakeChildTurn();
        if (_childOnServer != childId)
            (await TellCurrentChild(childId)).ThrowIfRefused();
        return await SendRequest<Response<string>>(ApiMethodType.ROOM_LOAD);
    }

    /// <param name="roomFile">The whole room as Base64.</param>
    public async Task RoomSave(int childId, string roomFile)
    {
        using var turn = await TakeChildTurn();
        if (_childOnServer != childId)
            throw new RequestException("The server would take the room for another child's.");
        await SendForData<string>(ApiMethodType.ROOM_SAVE, new Form { { "state_file", roomFile } }, default);
    }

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

    private async Task<Response<ChildAnswer>?> TellCurrentChild(int id)
    {
        _childOnServer = 0;
        var form = new Form { { "current_child_id", id } };
        var answer = await SendRequest<Response<ChildAnswer>>(ApiMethodType.SET_CURRENT_CHILD, form);
        _childOnServer = answer?.Success == true ? id : 0;
        return answer;
    }

    private async Task<IDisposable> TakeChildTurn()
    {
        await _childTurn.WaitAsync();
        return new ChildTurn(_childTurn);
    }

    private sealed class ChildTurn(SemaphoreSlim turn) : IDisposable
    {
        public void Dispose() => turn.Release();
    }
}
