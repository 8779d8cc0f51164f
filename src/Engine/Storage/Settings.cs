using System.Text.Json;

namespace Zorvishek.Engine.Storage;

/// <summary>
/// Settings in one readable file. They are in force at once and written in the background; <see cref="Flush"/> waits
/// for the disk. Some stand nowhere else, such as tickets that the server has not paid: a second file holds the same, for
/// the day when the first is damaged or lost.
/// </summary>
public sealed class Settings : ISettings, IDisposable
{
    private readonly string _path;
    private readonly string _copy;
    private readonly Lock _file = new();
    private readonly Lock _lock = new();
    private readonly SortedDictionary<string, object> _values = new(StringComparer.Ordinal);
    private bool _unsaved;

    public Settings(DataFolder folder)
    {
        _path = folder.At("settings.json");
        _copy = folder.At("settings.copy.json");
        var first = JsonFile.Read<Dictionary<string, JsonElement>>(_path);
        var read = first ?? JsonFile.Read<Dictionary<string, JsonElement>>(_copy);
        IsNew = read is null;
        foreach (var (key, value) in read ?? [])
        {
            if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number))
                _values[key] = number;
            else if (value.ValueKind == JsonValueKind.String)
                _values[key] = value.GetString()!;
            else
                ProgramLog.Write(LogKind.Warning, $"{_path}: \"{key}\" is neither a whole number nor a text.");
        }
        if (first is null && !IsNew)
            Change(static () => { }); // there shall be two again
    }

    public bool IsNew { get; }

    public bool Has(string key)
    {
        lock (_lock)
            return _values.ContainsKey(key);
    }

    public int GetInt(string key, int missing = 0) => Get(key, missing);

    public string GetText(string key, string missing = "") => Get(key, missing);

    public void Set(string key, int value) => Change(() => _values[key] = value);

    public void Set(string key, string value) => Change(() => _values[key] = value);

    public void Delete(string key) => Change(() => _values.Remove(key));

    public void DeleteAll() => Change(_values.Clear);

    public void Flush()
    {
        lock (_file)
        {
            KeyValuePair<string, object>[] values;
            lock (_lock)
            {
                if (!_unsaved)
                    return;
                _unsaved = false;
                values = [.. _values];
            }

            try
            {
                var content = JsonFile.ToBytes(new Dictionary<string, object>(values));
                WholeFile.Write(_path, content);
                WholeFile.Write(_copy, content);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                lock (_lock)
                    _unsaved = true; // the next change or flush tries again
                ProgramLog.Write(LogKind.Error, $"The settings could not be saved: {e.Message}");
            }
        }
    }

    public void Dispose() => Flush();

    private T Get<T>(string key, T missing)
    {
        lock (_lock)
            return _values.GetValueOrDefault(key) is T value ? value : missing;
    }

    private void Change(Action change)
    {
        lock (_lock)
        {
            change();
            _unsaved = true;
        }
        Task.Run(Flush);
    }
}
