using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// The server's content records as staff work with them: found by tags, stored, changed and deleted. What the server
/// refuses ends in a <see cref="RequestException"/>. Writing can't be cancelled: half of it would be worse than all.
/// </summary>
public sealed class ContentDataRepository(ApiService api, ISaveLoader cache, RecordCodec codec)
{
    /// <summary>None when there is no such record, or none that can be had.</summary>
    /// <param name="isContentEditor">Records in its lists come with their own records.</param>
    /// <exception cref="InvalidCastException">It is a record of another kind.</exception>
    public async Task<T?> GetByID<T>(int id, bool isContentEditor = false)
        where T : ContentData => (T?)await cache.Load(id, new LoadOptions { IsAdminPanel = isContentEditor });

    /// <summary>For who changes the record and stores it again. None when there is no such record.</summary>
    /// <exception cref="IOException">Something of it can't be had, and would be lost.</exception>
    public async Task<T?> GetWhole<T>(int id)
        where T : ContentData => (await Load<T>([id])).FirstOrDefault();

    /// <summary>
    /// The records without those that belong in them: to be looked at, never to be stored. An empty place for each that the
    /// server doesn't have.
    /// </summary>
    /// <exception cref="IOException">Some could not be asked for.</exception>
    public async Task<IReadOnlyList<T?>> GetBare<T>(IReadOnlyList<int> ids)
        where T : ContentData
    {
        var options = new LoadOptions
        {
            AllowNulls = true,
            DownloadChildContentData = false,
            MustBeWhole = true,
        };
        return [.. (await cache.Load(ids, options)).Select(record => record as T)];
    }

    /// <summary>The records that carry all of the tags.</summary>
    public Task<IReadOnlyList<T>> GetAllOfType<T>(
        IReadOnlyList<string>? tags = null,
        CancellationToken cancel = default
    )
        where T : ContentData, IRecordKind
    {
        Log<T>("content data", tags);
        return GetByTags<T>(tags ?? [], T.MetaTags, isFullMatch: true, showTags: true, cancel);
    }

    /// <summary>The same without the records themselves, in the server's order.</summary>
    public async Task<IReadOnlyList<(int Id, string Name)>> GetAll_IDandNames_ofType<T>(
        IReadOnlyList<string>? tags = null,
        CancellationToken cancel = default
    )
        where T : ContentData, IRecordKind
    {
        Log<T>("content data ID", tags);
        var found = await api.SearchGameDataByTags(tags ?? [], T.MetaTags, isFullMatch: true, showTags: false, cancel);
        return [.. (found ?? []).Select(entry => (entry.Id, entry.Name))];
    }

    /// <summary>Records that can't be read are left out.</summary>
    /// <param name="isFullMatch">All of the tags, or one of them. Meta tags always count all.</param>
    public async Task<IReadOnlyList<T>> GetByTags<T>(
        IReadOnlyList<string> tags,
        IReadOnlyList<string> metaTags,
        bool isFullMatch,
        bool showTags,
        CancellationToken cancel = default
    )
        where T : ContentData
    {
        var found = await api.SearchGameDataByTags(tags, metaTags, isFullMatch, showTags, cancel);
        return await Load<T>([.. (found ?? []).Select(entry => entry.Id)]);
    }

    /// <exception cref="IOException">Some could not be asked for.</exception>
    public Task<IReadOnlyList<TextureData>> GetImagesPage(IReadOnlyList<int> ids) => Load<TextureData>(ids);

    /// <summary>In the server's order.</summary>
    public async Task<IReadOnlyList<string>> GetAllTags() =>
        [.. (await api.GetAllTags() ?? []).Select(tag => tag.TagName)];

    /// <summary>Stores a new record and gives it its id. A record that was not stored stays a new one.</summary>
    public async Task<int> Create<T>(T record)
        where T : ContentData, IRecordKind
    {
        // the record knows its id, so the id comes first
        var place = await api.GameDataAdd(GameDataRequestData.Of(new ContentData(), codec, [], ContentData.MetaTags));
        var blank = record.ID;
        record.ID = place?.Id ?? throw RequestException.Unreadable();
        record.KnownHashes = []; // it may be a copy of another one
        try
        {
            await Update(record);
            return record.ID;
        }
        catch
        {
            record.ID = blank;
            throw;
        }
    }

    public async Task CreateGameDataMany<T>(IReadOnlyList<T> records)
        where T : ContentData, IRecordKind
    {
        var requests = await Task.WhenAll(records.Select(Request));
        (await api.GameDataAddMany(requests)).ThrowIfRefused();
    }

    /// <exception cref="RequestException">Also once when somebody else has changed the record since it was read.</exception>
    public async Task Update<T>(T record)
        where T : ContentData, IRecordKind => (await api.GameDataUpdate(await Request(record))).ThrowIfRefused();

    public Task Save<T>(T record)
        where T : ContentData, IRecordKind => record.IsBlank ? Create(record) : Update(record);

    public async Task Delete(int id) => (await api.GameDataDelete(id)).ThrowIfRefused();

    private async Task<IReadOnlyList<T>> Load<T>(IReadOnlyList<int> ids)
        where T : ContentData => [.. (await cache.Load(ids, new LoadOptions { MustBeWhole = true })).Cast<T>()];

    /// <summary>Made on a worker: a picture that was painted is encoded now.</summary>
    private Task<GameDataRequestData> Request<T>(T record)
        where T : ContentData, IRecordKind =>
        Task.Run(() => GameDataRequestData.Of(record, codec, record.tags, T.MetaTags));

    private static void Log<T>(string what, IReadOnlyList<string>? tags) =>
        Logger.Log(
            $"<color=blue><b>[{nameof(ContentDataRepository)}]</b> Getting all {what} of Type <b>{typeof(T).Name}</b></color>\n tags = {string.Join(" | ", tags ?? [])}"
        );
}
