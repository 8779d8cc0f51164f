using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The server's sounds: a list of their names, and the records that were last heard or chosen.</summary>
public sealed class SoundsTable(ContentDataRepository repository, WorkNotices notices, TimeProvider time)
{
    public const int MaxCashSize = 15;

    /// <summary>Why a sound of the list was not loaded.</summary>
    internal const string Gone = "Его больше нет, или сервер не отвечает.";

    private readonly List<SoundData> _loaded = []; // the oldest first

    /// <summary>
    /// Each call makes a table of its own, which pages filter as they like. Its columns are the id, the name, and what a
    /// <see cref="PlaySoundView"/> plays.
    /// </summary>
    /// <exception cref="RequestException">The sounds can't be had.</exception>
    public async Task<Table<(int Id, string Name)>> LoadSoundsInfo(
        SoundsPlayer player,
        IReadOnlyList<string>? tags = null,
        CancellationToken cancel = default
    )
    {
        using var loading = notices.Loading();
        Clear(); // a sound may have changed
        var table = new Table<(int Id, string Name)>(
            sound => sound.Id,
            sound => sound.Name,
            sound => new SoundToPlay(sound.Id, player)
        );
        foreach (var sound in await repository.GetAll_IDandNames_ofType<SoundData>(tags, cancel))
            table.AddRow(sound);
        return table;
    }

    /// <summary>None when it is gone, or can't be had.</summary>
    public async Task<SoundData?> LoadSingleSound(int id)
    {
        if (_loaded.Find(sound => sound.ID == id) is { } known)
            return known;
        if (await repository.GetByID<SoundData>(id) is not { } record)
        {
            Logger.LogError($"[LoadSingleSound] Sound loading failed: {id}");
            return null;
        }
        if (_loaded.Count == MaxCashSize)
            _loaded.RemoveAt(0);
        _loaded.Add(record);
        return record;
    }

    public async Task<SoundClip?> LoadClip(int id) =>
        await LoadSingleSound(id) is { } sound ? await SoundUploader.Load(sound, time) : null;

    private void Clear()
    {
        foreach (var sound in _loaded)
            sound.Clip?.Dispose();
        _loaded.Clear();
    }
}
