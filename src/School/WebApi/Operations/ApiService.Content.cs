using System.Text.Encodings.Web;
using System.Text.Json;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The store of content records, and the voiced names that refer to its recordings.</summary>
public sealed partial class ApiService
{
    /// <summary>In bytes. Libraries hold pictures of 28 million points, sent as text.</summary>
    private const int LargestRecord = 160 * 1024 * 1024;

    private static readonly JsonSerializerOptions _plainJson = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // megabytes of Base64 keep their "+"
    };

    public Task<IReadOnlyList<GameDataInfoResponse>?> SearchGameDataByTags(
        IReadOnlyList<string> tags,
        IReadOnlyList<string> metaTags,
        bool isFullMatch,
        bool showTags,
        CancellationToken cancel = default
    )
    {
        var form = new Form { { "strict_match", isFullMatch }, { "show_tags", showTags } };
        if (tags.Count > 0)
            form.Add("tag_names", string.Join(',', tags));
        if (metaTags.Count > 0)
            form.Add("meta_tag_names", string.Join(',', metaTags));
        return SendForData<IReadOnlyList<GameDataInfoResponse>>(ApiMethodType.GAME_DATA_GET_BY_TAG, form, cancel);
    }

    public Task<IReadOnlyList<TagResponse>?> GetAllTags() =>
        SendForData<IReadOnlyList<TagResponse>>(ApiMethodType.GAME_DATA_TAGS_GET_ALL);

    /// <summary>The server gives the record its id.</summary>
    public async Task<GameDataInfoResponse?> GameDataAdd(GameDataRequestData record)
    {
        var info = await SendForData<GameDataInfoResponse>(ApiMethodType.GAME_DATA_STORE, record.ToForm());
        Logger.Log("GameData added to server");
        return info;
    }

    public Task<BaseResponse?> GameDataAddMany(IReadOnlyList<GameDataRequestData> records)
    {
        var data = records.Select(record => record.ToForm().ToDictionary());
        return SendRequest<BaseResponse>(
            ApiMethodType.GAME_DATA_STORE_MANY,
            JsonSerializer.Serialize(new { data }, _plainJson)
        );
    }

    /// <param name="whole">The save that this request begins or goes on with. Without it the record is changed at once.</param>
    public Task<BaseResponse?> GameDataUpdate(GameDataRequestData record, JointSave? whole = null)
    {
        var form = new Form { { "game_data_id", record.ID }, { "name", record.Name } };
        foreach (var (name, value) in record.ToForm())
            form.Add(name, value);
        whole?.AddTo(form, isLast: false);
        return SendOver<BaseResponse>(
            ApiMethodType.GAME_DATA_UPDATE,
            form,
            "hashes_before",
            record.KnownHashes,
            record.Hashsum
        );
    }

    public Task<BaseResponse?> GameDataDelete(int id) =>
        SendRequest<BaseResponse>(ApiMethodType.GAME_DATA_DELETE, new Form { { "game_data_id", id } });

    /// <summary>Records whose hash is still right come back without their data.</summary>
    /// <exception cref="RequestException">
    /// As always. When the answer <see cref="RequestException.IsTooLong"/>, each of the records can be had alone.
    /// </exception>
    public async Task<IReadOnlyList<GameDataGetResponse>> GameDataGetMany(
        IReadOnlyList<GameDataRequestData> records,
        bool isContentEditor,
        CancellationToken cancel = default
    )
    {
        var body = JsonSerializer.Serialize(
            new { game_data_ids = records.Select(r => r.ID), hashes = records.Select(r => r.Hashsum) }
        );
        var request = Compose(
            isContentEditor ? ApiMethodType.GAME_DATA_GET_MANY : ApiMethodType.GAME_DATA_GET_MANY_NEW
        ) with
        {
            BodyString = body,
        };
        if (records.Count == 1)
            request = request with { LargestAnswer = LargestRecord };
        var answer = await Send(
            request,
            answer => answer.Data.ToResponse<Response<IReadOnlyList<GameDataGetResponse>>>(),
            cancel
        );
        answer.ThrowIfRefused();
        return answer.Data ?? [];
    }

    /// <param name="additionalNames">Other forms of the name.</param>
    public Task CreatePupil(
        string name,
        IReadOnlyList<int> soundIds,
        IReadOnlyList<string> additionalNames,
        HashSet<string>? saves = null
    ) =>
        ChangePupil(
            ApiMethodType.PUPIL_CREATE,
            new Form
            {
                { "name", name },
                { "subname", additionalNames.Where(other => other != name) },
                { "game_data_ids", soundIds },
            },
            "Pupil store failed: ",
            saves
        );

    /// <inheritdoc cref="CreatePupil"/>
    public Task UpdatePupil(
        string name,
        string oldName,
        IReadOnlyList<int> soundIds,
        IReadOnlyList<string> additionalNames,
        HashSet<string>? saves = null
    ) =>
        ChangePupil(
            ApiMethodType.PUPIL_UPDATE,
            new Form
            {
                { "name", name },
                { "old_name", oldName },
                { "subname", additionalNames.Where(other => other != name) },
                { "game_data_ids", soundIds },
            },
            "Pupil store failed: ",
            saves
        );

    public Task DeletePupil(string name) =>
        ChangePupil(ApiMethodType.PUPIL_DELETE, new Form { { "name", name } }, "Pupil Delete failed: ", null);

    public async Task<IReadOnlyList<NameByNames>> GetAllPupils(CancellationToken cancel = default)
    {
        var pupils = await Logged(
            SendForData<IReadOnlyList<PupilGetApiResponse>>(ApiMethodType.PUPIL_GET_ALL, cancel: cancel),
            "GetAllPupils failed: "
        );
        return [.. (pupils ?? throw RequestException.Unreadable()).Select(pupil => pupil.ToName())];
    }

    /// <summary>None for a name that was never voiced.</summary>
    public async Task<NameByNames?> GetPupil(string name, CancellationToken cancel = default)
    {
        var pupils = await Logged(
            SendForData<IReadOnlyList<PupilGetApiResponse>>(
                ApiMethodType.PUPIL_GET_SOUNDS,
                new Form { { "name", name } },
                cancel
            ),
            "GetPupil failed: "
        );
        return pupils is [var first, ..] ? first.ToName() : null;
    }

    private async Task ChangePupil(ApiMethodType key, Form form, string failed, HashSet<string>? saves)
    {
        var answer = await Logged(SendSave<BaseResponse>(key, form, saves), failed);
        answer.ThrowIfRefused();
    }

    private static async Task<T> Logged<T>(Task<T> request, string failed)
    {
        try
        {
            return await request;
        }
        catch (RequestException failure)
        {
            Logger.LogError(failed + failure.Message);
            throw;
        }
    }
}
