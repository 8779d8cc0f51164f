/*
 * Each change of child starts a search with a new number. It loads the kept recordings and
 * announces them, then asks the server if there is a network, announces what came and stores it
 * for the next time. NewChildNameFound can therefore be raised twice for one child, and with null
 * when there is no usable recording. The searches share _search, and a search whose number is no
 * longer the current one must neither announce nor store anything.
 */
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Shell;

/// <summary>
/// Finds the recordings of the current child's name: first those on the device, which are there at once and without a
/// network, then the server's, which take their place.
/// </summary>
public sealed class NameSearcher : INameSearcher, IDisposable
{
    private readonly ApiService _api;
    private readonly ISaveLoader _content;
    private readonly UsersContentLocalDataSaveLoader _local;
    private readonly TimeProvider _time;
    private readonly CancellationTokenSource _ended = new();
    /// <summary>
    /// Has to be compared again after an await, since the child may have changed in the meantime.
    /// </summary>
    private int _search; // an answer for the child before changes nothing

    public NameSearcher(ApiService api, ISaveLoader content, UsersContentLocalDataSaveLoader local, TimeProvider time)
    {
        _api = api;
        _content = content;
        _local = local;
        _time = time;
        local.ChildChanged += OnChildChanged;
        if (local.CurrentChild is not null)
            OnChildChanged();
    }

    public event Action<VoicedName?>? NewChildNameFound;

    /// <summary>Names are compared in this form: "ЁЖИК" is "Ежик".</summary>
    public static string ConvertToLowerAndTurnE(string? text)
    {
        // Null or blank text gives an empty string. Only the very first letter is raised, so
        // "АННА-МАРИЯ" becomes "Анна-мария".
        text = (text ?? "").ToLowerInvariant().Replace('ё', 'е');
        return string.IsNullOrWhiteSpace(text) ? "" : char.ToUpperInvariant(text[0]) + text[1..];
    }

    public void Dispose()
    {
        _local.ChildChanged -= OnChildChanged;
        // Makes the number of a running search stale, so that one which gets past the cancellation
        // still announces nothing.
        _search++;
        _ended.Cancel();
    }

    private void OnChildChanged() => Search(++_search).Unawaited();

    private async Task Search(int search)
    {
        try
        {
            if (_local.CurrentChild is not { } child)
                return;
            var name = ConvertToLowerAndTurnE(child.Name);
            // Told even when nothing is kept: the null takes the former child's name out of use
            // before the server is asked.
            Tell(search, name, await LoadClips(Kept(child.VoicesLocalData)));
            if (search == _search && _api.IsNetworkAvailable)
                await AskServer(search, name, child.VoicesLocalData);
        }
        catch (OperationCanceledException) when (_ended.IsCancellationRequested) { }
    }

    /// <summary>Whatever fails, the recordings on the device stay and go on being used.</summary>
    private async Task AskServer(int search, string name, VoicesLocalData voices)
    {
        NameByNames? record;
        try
        {
            record = await _api.GetPupil(name, _ended.Token);
        }
        catch (RequestException e)
        {
            Logger.LogError($"<color=red>[NameSearcher] Loading voicedName for ({name}) failed:</color> {e.Message}");
            return;
        }
        if (search != _search)
            return;
        // An answer without a record is not a failure: the kept recordings are dropped, and null
        // sends listeners back to their default.
        if (record is null)
        {
            Logger.Log($"<color=yellow>[NameSearcher] Server has no entry for Name: {name}</color>");
            voices.Clear();
            _local.Update();
            Tell(search, name, null);
            return;
        }

        try
        {
            var recordings = await Fetch(record);
            // Announced before it is stored, so the name can be spoken without waiting for the
            // files to be written.
            Tell(search, name, await LoadClips(recordings));
            if (search == _search)
                await Keep(search, voices, record, recordings);
        }
        catch (Exception e) when (e is IOException or InvalidCastException or UnauthorizedAccessException)
        {
            Logger.LogError($"<color=red>[NameSearcher] Loading sounds for ({name}) failed: :</color>{e.Message}");
        }
    }

    private void Tell(int search, string name, VoicedName? found)
    {
        if (search != _search)
            return;
        if (found is not null)
            Logger.Log($"<color=blue>[NameSearcher] Загружена озвучка для ребенка с именем: {name}</color>");
        NewChildNameFound?.Invoke(found);
    }

    private static List<VoiceItem> Kept(VoicesLocalData voices)
    {
        var recordings = new List<VoiceItem>();
        foreach (var entry in voices.SoundsLocalData)
        {
            var recording = new VoiceItem(entry.SpeechType) { ID = entry.Id };
            recording.SetPath(entry.FilePath);
            recordings.Add(recording);
        }
        return recordings;
    }

    /// <summary>The place in the record's list tells the tone.</summary>
    private async Task<List<VoiceItem>> Fetch(NameByNames record)
    {
        // The index becomes the tone below, so ids beyond the number of tones are cut off.
        var ids = record.SoundsIDs.Take(Enum.GetValues<NameVariants>().Length).ToList();
        var loaded = await _content.Load(ids, new LoadOptions { MustBeWhole = true });
        var recordings = new List<VoiceItem>();
        for (var i = 0; i < ids.Count; i++)
        {
            // A missing recording leaves a gap and does not shift the rest: if the second of three
            // ids was not loaded, the others still get tones 0 and 2.
            if (loaded.FirstOrDefault(item => item!.ID == ids[i]) is not { } item)
                continue;
            // Without a copy, an id listed at places 0 and 2 would give two entries that are the
            // same object, both with tone 2.
            var recording = (VoiceItem)((VoiceItem)item).Clone(); // one may serve for several tones
            recording.SpeechType = (NameVariants)i;
            recordings.Add(recording);
        }
        return recordings;
    }

    /// <summary>None without the calm recording, which most phrases need.</summary>
    private async Task<VoicedName?> LoadClips(List<VoiceItem> recordings)
    {
        if (recordings.Count == 0)
            return null;

        // All are loaded side by side; one that yields no clip is sorted out below and does not
        // spoil the others.
        await Task.WhenAll(recordings.Select(recording => SoundUploader.Load(recording, _time, _ended.Token)));
        var name = new VoicedName();
        foreach (var recording in recordings)
            name.Sounds[recording.SpeechType] = recording;

        var missing = name.Sounds.Where(sound => sound.Value.Clip is null).Select(sound => sound.Key).ToList();
        if (missing.Count > 0)
            Logger.Log(
                $"<color=red>[NameSearcher] В озвучке отбраковано ({missing.Count}) произношения имени: </color>{string.Concat(missing.Select(tone => $"\n{tone}"))}"
            );
        missing.ForEach(tone => name.Sounds.Remove(tone));
        // The other tones are given up as well when Main is missing, even if they loaded.
        return name.Sounds.ContainsKey(NameVariants.Main) ? name : null;
    }

    /// <summary>First the files, then the list: whoever is interrupted still has the recordings of before.</summary>
    private async Task Keep(int search, VoicesLocalData voices, NameByNames record, List<VoiceItem> recordings)
    {
        // Only recordings with a clip are written and listed, so a rejected one is not offered
        // again from the device.
        recordings = recordings.FindAll(recording => recording.Clip is not null);
        await voices.WriteFiles([.. recordings.Select(recording => (recording.ID, recording.data!))]);
        // The child may have changed during the writing; the old list then stays as it was.
        if (search != _search)
            return;

        voices.SoundsLocalData.Clear();
        // Names to match lie in the order of the tones, like the ids; where that list is shorter,
        // an empty name is stored.
        foreach (var recording in recordings)
            voices.CreateVoiceLocalItemData(
                recording.ID,
                recording.SpeechType,
                record.NamesToMatch.ElementAtOrDefault((int)recording.SpeechType) ?? "",
                recording.SamplesLength,
                recording.Channels,
                recording.Frequency
            );
        _local.Update();
    }
}
