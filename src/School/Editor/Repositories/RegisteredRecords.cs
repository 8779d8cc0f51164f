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

    public async Task Update(
        ContentData record,
        IReadOnlyList<string> metaTags,
        Func<ApiService, Task<BaseResponse?>> register
    )
    {
        (await api.GameDataUpdate(await Request(record, metaTags))).ThrowIfRefused();
        (await register(api)).ThrowIfRefused();
    }

    private Task<GameDataRequestData> Request(ContentData record, IReadOnlyList<string> metaTags) =>
        Task.Run(() => GameDataRequestData.Of(record, codec, tags: [], metaTags));
}
