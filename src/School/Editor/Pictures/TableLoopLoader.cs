/*
 * Keeps decoded thumbnails for at most the 30 ids last asked for. Want replaces the wish list,
 * frees what fell out of it and starts LoadPages unless it is running already. That loop fetches
 * what is missing in batches, decodes it on pool threads and raises Loaded for each id it stores.
 * Find only looks into what is held and never starts a load.
 */
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <param name="Size">Of the whole picture. Empty when there is none, or no longer.</param>
public sealed record Thumbnail(Picture? Picture, string Size);

/// <summary>
/// Small pictures for the rows on the screen and those around them. It holds no others, however long the list is.
/// </summary>
public sealed class TableLoopLoader(ContentDataRepository repository, Clock clock, CancellationToken ended)
{
    /// <summary>
    /// ImagesTable also takes this as how far to look around the seen rows. With 12 rows seen, 18
    /// places are left: 9 below and 9 above, if there are that many.
    /// </summary>
    public const int Most = 30;

    private const int BatchSize = 15;
    private const int Side = 96;
    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(2);

    private readonly Dictionary<int, Thumbnail> _held = [];
    private IReadOnlyList<int> _wanted = [];
    private bool _isLoading;

    /// <summary>The picture with this id is there.</summary>
    public event Action<int>? Loaded;

    /// <summary>
    /// Null means not loaded yet. A Thumbnail without a Picture means that the load is done and
    /// there is nothing to show.
    /// </summary>
    public Thumbnail? Find(int id) => _held.GetValueOrDefault(id);

    /// <summary>Fetches what is missing and lets go of all others.</summary>
    /// <param name="ids">The most urgent first.</param>
    public void Want(IEnumerable<int> ids)
    {
        _wanted = [.. ids.Take(Most)];
        // Copied to a list first, because Forget removes from the dictionary being read.
        foreach (var id in _held.Keys.Except(_wanted).ToList())
            Forget(id);
        if (!_isLoading)
            LoadPages().Unawaited();
    }

    public void Clear()
    {
        _wanted = [];
        foreach (var id in _held.Keys.ToList())
            Forget(id);
    }

    private async Task LoadPages()
    {
        _isLoading = true;
        try
        {
            // The missing ids are worked out anew each turn, so a Want made during a load is
            // served by this same loop. 30 new ids take two turns of 15.
            while (_wanted.Where(id => !_held.ContainsKey(id)).Take(BatchSize).ToList() is { Count: > 0 } missing)
            {
                // A failed batch is still missing, so after the pause it is asked for again,
                // unless the wishes have changed.
                if (!await TryLoad(missing))
                    await Task.Delay(s_pause, clock, ended);
            }
        }
        catch (OperationCanceledException) when (ended.IsCancellationRequested) { }
        finally
        {
            _isLoading = false;
        }
    }

    private async Task<bool> TryLoad(List<int> ids)
    {
        IReadOnlyList<TextureData> records;
        try
        {
            records = await repository.GetImagesPage(ids);
        }
        catch (Exception failure) when (failure is IOException or RequestException)
        {
            Logger.Log($"[ImagesTable] Loading page failed: {failure.Message}");
            return false;
        }

        var thumbnails = await Task.WhenAll(records.Select(record => Task.Run(() => Make(record), ended)));
        var made = records
            .Select(record => record.ID)
            .Zip(thumbnails)
            .ToDictionary(pair => pair.First, pair => pair.Second);
        foreach (var id in ids.Where(id => _wanted.Contains(id)))
        {
            // An id the server sent no record for gets an empty thumbnail. Otherwise it would stay
            // missing and the loop would ask for it without end.
            _held[id] = made.GetValueOrDefault(id) ?? new Thumbnail(null, "");
            Loaded?.Invoke(id);
        }
        return true;
    }

    private void Forget(int id)
    {
        _held.Remove(id, out var thumbnail);
        thumbnail?.Picture?.Destroy();
    }

    private static Thumbnail Make(TextureData record)
    {
        try
        {
            var size = Pixels.SizeOf(record.data ?? []);
            return new(new Picture(Pixels.Decode(record.data!, Side)), $"{size.X} X {size.Y}");
        }
        catch (InvalidDataException damage)
        {
            Logger.LogError($"Picture {record.ID} can't be shown: {damage.Message}");
            return new(null, "");
        }
    }
}
