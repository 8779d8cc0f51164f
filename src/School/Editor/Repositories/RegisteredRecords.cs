using Zorvishek.Records;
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
        var stored = await api.GameDataAdd(await Request(record, metaTags));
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
        ContentData record,
        IReadOnlyList<string> metaTags,
        Func<ApiService, Task<BaseResponse?>> register,
        ContentData? before = null
    )
    {
        (await api.GameDataUpdate(await Request(record, metaTags))).ThrowIfRefused();
        try
        {
            (await register(api)).ThrowIfRefused();
        }
        catch when (before is not null)
        {
            await api.GameDataUpdate(await Request(before, metaTags));
            throw;
        }
    }

    private Task<GameDataRequestData> Request(ContentData record, IReadOnlyList<string> metaTags) =>
        Task.Run(() => GameDataRequestData.Of(record, codec, tags: [], metaTags));
}
