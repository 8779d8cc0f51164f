using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Records that the service also lists, as lessons or games: each change is sent to the store, then to the list.</summary>
public sealed class RegisteredRecords(ApiService api, RecordCodec codec)
{
    /// <summary>Gives the record its id. Where only the list refuses it, it is a new one again.</summary>
    public async Task Create(
        ContentData record,
        IReadOnlyList<string> metaTags,
        Func<ApiService, Task<BaseResponse?>> register
    )
    {
        var blank = record.ID;
        var stored = await api.GameDataAdd(await Write(record, metaTags));
        record.ID = stored?.Id ?? throw RequestException.Unreadable();
        try
        {
            (await register(api)).ThrowIfRefused();
        }
        catch
        {
            record.ID = blank;
            throw;
        }
    }

    /// <param name="before">Put back when only the list refuses the record: what is said to have failed must not show.</param>
    public async Task Update(
        GameDataRequestData record,
        Func<ApiService, Task<BaseResponse?>> register,
        GameDataRequestData? before
    )
    {
        (await api.GameDataUpdate(record)).ThrowIfRefused();
        try
        {
            (await register(api)).ThrowIfRefused();
        }
        catch when (before is not null)
        {
            await PutBack(before);
            throw;
        }
    }

    private async Task PutBack(GameDataRequestData before)
    {
        try
        {
            (await api.GameDataUpdate(before)).ThrowIfRefused();
        }
        catch (RequestException failure)
        {
            Logger.LogError($"Record {before.ID} stays half saved: {failure.Message}");
            throw new StaffException(
                "Сервер сохранил только часть, и вернуть прежнее не удалось. Сохраните ещё раз, чтобы дети не увидели половину."
            );
        }
    }

    /// <summary>As it is sent, so that it can be sent again however it changes meanwhile. Made on a worker.</summary>
    public Task<GameDataRequestData> Write(ContentData record, IReadOnlyList<string> metaTags) =>
        Task.Run(() => GameDataRequestData.Of(record, codec, tags: [], metaTags));
}
