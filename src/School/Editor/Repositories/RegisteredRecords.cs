using Zorvishek.Records;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Records that the service also lists, as lessons or games.</summary>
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
        var request = await Write(record, metaTags);
        var stored = await api.GameDataAdd(request);
        record.ID = stored?.Id ?? throw RequestException.Unreadable();
        record.KnownHashes = [request.Hashsum];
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

    /// <summary>As it is sent, however it changes meanwhile. Made on a worker.</summary>
    public Task<GameDataRequestData> Write(ContentData record, IReadOnlyList<string> metaTags) =>
        Task.Run(() => GameDataRequestData.Of(record, codec, tags: [], metaTags));
}
