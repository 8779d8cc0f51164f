using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Any content record by its id. What the device holds is compared with the server by its hash, and only what has
/// changed is sent. Records are read on workers and handed out once everything that belongs in them has come. Finished
/// records are not kept: whoever asked for one owns it.
/// </summary>
public sealed class ContentSaveLoader(
    ApiService api,
    RecordCodec codec,
    ContentFolder folder,
    SoundFiles sounds,
    CrashReports crashReports,
    TimeProvider time
) : ISaveLoader, IDisposable
{
    private const int BatchSize = 15;

    /// <summary>How long a child waits for the news of a game that lies on the device.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly Lock _lock = new();

    /// <summary>Who asks for a record alone must not be waited for by who needs all that belongs in it.</summary>
    private Dictionary<(int Id, bool IsWhole), TreeNode> _promisedContent = [];
    private CancellationTokenSource _cleared = new();

    public Task<ContentData?> Load(int id, params IReadOnlyList<Type> typesToIgnore) =>
        Load(id, new LoadOptions { TypesToIgnore = typesToIgnore });

    public async Task<ContentData?> Load(int id, LoadOptions options) =>
        await Load([id], options) is [var record, ..] ? record : null;

    public async Task<IReadOnlyList<ContentData?>> Load(IReadOnlyList<int> ids, LoadOptions? options = null)
    {
        var loaded = await LoadShelved(ids, options ?? new(), parent: null);
        if (options is { MustBeWhole: true } && loaded.Failure is { } failure)
            throw new IOException($"Something of {string.Join(", ", ids)} has not arrived.", failure);
        return loaded.Records;
    }

    public void Clear()
    {
        Dictionary<(int, bool), TreeNode> forgotten;
        CancellationTokenSource cleared;
        lock (_lock)
        {
            forgotten = _promisedContent;
            cleared = _cleared;
            _promisedContent = [];
            _cleared = new();
        }
        cleared.Cancel();
        foreach (var node in forgotten.Values)
        {
            node.Failure = new OperationCanceledException();
            node.Resolve(null);
        }
    }

    public void Dispose() => Clear();

    private async Task<Loaded> LoadShelved(IReadOnlyList<int> ids, LoadOptions options, TreeNode? parent)
    {
        if (options is not { Shelf: { } shelf, LoadPath: null })
            return await Load(ids, options, parent);

        int[] wanted = [.. ids.Where(id => id > 0).Distinct()];
        var found = await Task.WhenAll(wanted.Select(id => Task.Run(() => shelf.Find(id))));
        var records = wanted.Zip(found).ToDictionary(pair => pair.First, pair => pair.Second);

        int[] missing = [.. wanted.Where(id => records[id] is null)];
        var loaded = await Load(missing, options with { AllowNulls = true }, parent);
        var failure = loaded.Failure;
        foreach (var record in loaded.Records.OfType<ContentData>())
        {
            records[record.ID] = record;
            var refusal = await Task.Run(() => ContentFolder.Try(() => shelf.Keep(record)));
            failure ??= refusal;
        }

        var all = ids.Where(id => id > 0).Select(id => records[id]);
        return new([.. all.Where(record => record is not null || options.AllowNulls)], failure, loaded.Missing);
    }

    private async Task<Loaded> Load(IReadOnlyList<int> ids, LoadOptions options, TreeNode? parent)
    {
        var waited = new List<TreeNode>(ids.Count);
        var promises = new List<Task<ContentData?>>(ids.Count);
        var added = new List<TreeNode>();
        CancellationToken cleared;
        lock (_lock)
        {
            cleared = _cleared.Token;
            foreach (var id in ids.Where(id => id > 0))
            {
                var key = (id, options.DownloadChildContentData);
                if (!_promisedContent.TryGetValue(key, out var node))
                {
                    _promisedContent.Add(key, node = new TreeNode(id, key.DownloadChildContentData));
                    added.Add(node);
                }
                // A record inside itself would never be ready: it stays away from its own member.
                var canWait = parent?.TryAddChild(node) ?? true;
                promises.Add(canWait ? node.Promise : Task.FromResult<ContentData?>(null));
                if (canWait)
                    waited.Add(node);
            }
        }

        foreach (var batch in added.Chunk(BatchSize))
            _ = Task.Run(() => LoadBatch(batch, options, cleared), CancellationToken.None);
        var records = await Task.WhenAll(promises);
        return new(
            options.AllowNulls ? records : [.. records.Where(record => record is not null)],
            waited.Find(node => node.Failure is not null)?.Failure,
            [.. waited.Where(node => node.IsMissing).Select(node => node.Value)]
        );
    }

    private async Task LoadBatch(TreeNode[] batch, LoadOptions options, CancellationToken cleared)
    {
        try
        {
            var copies = batch
                .Select(node => ContentFolder.TryRead(options.LoadPath ?? folder.PathOf(node.Value)))
                .ToArray();
            var answers = await AskServer(batch, copies, options, cleared);
            for (var i = 0; i < batch.Length; i++)
            {
                cleared.ThrowIfCancellationRequested();
                ReadRecord? read = null;
                if (copies[i] is null && answers is null)
                    batch[i].Failure = new IOException(
                        $"Record {batch[i].Value} is not here, and there is no network."
                    );
                else
                    read = Read(batch[i], copies[i], answers?.GetValueOrDefault(batch[i].Value), options);
                copies[i] = null; // the record holds what it needs of it
                Complete(batch[i], read, options).Unawaited();
            }
        }
        catch (OperationCanceledException) when (cleared.IsCancellationRequested) { }
        catch (RequestException e) when (e.IsTooLong && batch.Length > 1)
        {
            foreach (var node in batch) // one after the other, or they would fill the memory all the same
                await LoadBatch([node], options, cleared);
        }
        catch (Exception failure)
        {
            var ids = string.Join(" | ", batch.Select(node => node.Value));
            if (failure is RequestException { Refusal: null })
                Logger.Log($"Records {ids} have not arrived: {failure.Message}");
            else
                Report($"Exception for ids {ids} \n Error {failure.Message}", failure);
            foreach (var node in batch)
            {
                node.Failure = failure;
                Resolve(node, null);
            }
        }
    }

    /// <summary>A record with a file of its own opens from there, whatever becomes of the request.</summary>
    private async Task<Dictionary<int, string?>?> AskServer(
        TreeNode[] batch,
        byte[]?[] copies,
        LoadOptions options,
        CancellationToken cleared
    )
    {
        if (options.LoadPath is null || options.MustBeWhole || !IsSound(copies[0], batch[0].Value))
            return await LoadApi(batch, copies, options, cleared);

        using var patience = new CancellationTokenSource(s_patience, time);
        using var either = CancellationTokenSource.CreateLinkedTokenSource(cleared, patience.Token);
        try
        {
            return await LoadApi(batch, copies, options, either.Token);
        }
        catch (Exception e) when (e is RequestException or OperationCanceledException)
        {
            cleared.ThrowIfCancellationRequested();
            Logger.Log($"Record {batch[0].Value} could not be compared with the server: {e.Message}");
            return null;
        }
    }

    private bool IsSound(byte[]? copy, int id)
    {
        try
        {
            return copy is not null && codec.Read(copy, id) is not null;
        }
        catch (GraphFormatException)
        {
            return false;
        }
    }

    /// <summary>What the server sends because the device's copy is missing, old or damaged; none without a network.</summary>
    private async Task<Dictionary<int, string?>?> LoadApi(
        TreeNode[] batch,
        byte[]?[] copies,
        LoadOptions options,
        CancellationToken cleared
    )
    {
        if (!api.IsNetworkAvailable)
            return null;

        var wanted = batch.Select((node, i) => GameDataRequestData.Of(node.Value, copies[i])).ToList();
        var answers = await api.GameDataGetMany(wanted, options.IsAdminPanel, cleared);
        return answers.DistinctBy(a => a.GameDataId).ToDictionary(a => a.GameDataId, a => a.Binary);
    }

    private ReadRecord? Read(TreeNode node, byte[]? copy, string? sent, LoadOptions options)
    {
        var id = node.Value;
        try
        {
            var stored = sent is null ? copy : Convert.FromBase64String(sent);
            if (stored is null)
            {
                crashReports.Report(
                    new FileNotFoundException(
                        $"Server had no file for {id} OR file from server is broken, not returning it"
                    )
                );
                return null;
            }

            var read = codec.Read(stored, id);
            read.Record.KnownHashes.Add(GameDataRequestData.GetMd5Hash(stored));
            if (sent is not null && options.CreateBinary)
                node.Failure = ContentFolder.TrySave(options.LoadPath ?? folder.PathOf(id), stored);
            if (read.Record is SoundData sound && options.Shelf is null)
                Write(sound);
            return read;
        }
        catch (Exception damage) // whatever a record does when it is read costs that record alone
        {
            if (sent is null)
                node.Failure = damage; // the server's may be sound
            Report(
                $"LoadApi error for id:{id}, length:{sent?.Length ?? copy?.Length} \n Error {damage.Message}",
                damage
            );
            return null;
        }
    }

    private void Write(SoundData sound)
    {
        try
        {
            sounds.Write(sound);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogError(e.Message);
        }
    }

    /// <summary>Hands the record out when the records that belong in it are there.</summary>
    private async Task Complete(TreeNode node, ReadRecord? read, LoadOptions options)
    {
        try
        {
            if (read is not null && options.DownloadChildContentData)
                await LoadNested(node, read, options);
            else
            {
                foreach (var nested in read?.Nested ?? [])
                    nested.Note();
            }
        }
        catch (Exception e)
        {
            node.Failure = e;
            throw;
        }
        finally
        {
            Resolve(node, read?.Record);
        }
    }

    private async Task LoadNested(TreeNode node, ReadRecord read, LoadOptions options)
    {
        var groups = read
            .Nested.Where(nested => !(nested.IsList && options.TypesToIgnore.Any(nested.RecordType.IsAssignableTo)))
            .GroupBy(nested => nested.IsList && options.IsAdminPanel);
        foreach (var group in groups)
        {
            if (node.Promise.IsCompleted)
                return; // nobody waits any more

            var ids = group.SelectMany(nested => nested.Ids).Where(id => id > 0).Distinct().ToList();
            var nestedOptions = new LoadOptions
            {
                AllowNulls = true,
                IsAdminPanel = group.Key,
                CreateBinary = false,
                DownloadChildContentData = group.Key,
                Shelf = options.Shelf,
            };
            var loaded = await LoadShelved(ids, nestedOptions, parent: node);
            node.Failure ??= loaded.Failure;
            var byId = ids.Zip(loaded.Records).ToDictionary(pair => pair.First, pair => pair.Second);
            foreach (var nested in group)
            {
                nested.Fill(byId.GetValueOrDefault);
                if (nested.Ids.Any(loaded.Missing.Contains))
                    nested.NoteMissing();
            }
        }
    }

    private void Resolve(TreeNode node, ContentData? record)
    {
        lock (_lock)
        {
            if (_promisedContent.GetValueOrDefault((node.Value, node.IsWhole)) == node)
                _promisedContent.Remove((node.Value, node.IsWhole));
        }
        node.Resolve(record);
    }

    private void Report(string text, Exception cause) => crashReports.Report(new InvalidDataException(text, cause));

    /// <param name="Failure">Why something has not arrived or can't be kept.</param>
    /// <param name="Missing">The ids of what has not arrived, though the server may have it.</param>
    private sealed record Loaded(
        IReadOnlyList<ContentData?> Records,
        Exception? Failure,
        IReadOnlyCollection<int> Missing
    );
}
