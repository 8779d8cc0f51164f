using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>
/// How many of each thing the child was given for its tickets. The server counts what it has sold: if that is more, an
/// answer was lost on the way, and the child still waits for its thing.
/// </summary>
public sealed class PurchaseBook(RoomPaths paths)
{
    private const string FileName = "bought";

    private readonly Dictionary<string, int> _given = [];

    /// <summary>The book can't be read: what the server has sold counts as given.</summary>
    public bool IsLost { get; private set; }

    public bool HasAny => _given.Values.Any(count => count > 0);

    public int Given(string thing) => _given.GetValueOrDefault(thing);

    public void Set(string thing, int count) => _given[thing] = count;

    public void Load(int childID)
    {
        _given.Clear();
        IsLost = false;
        var path = Path.Combine(paths.GetSaveDirectoryPath(childID), FileName);
        if (!File.Exists(path))
            return;
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(path)));
            for (var left = reader.ReadInt32(); left > 0; left--)
                _given[reader.ReadString()] = reader.ReadInt32();
        }
        catch (Exception damage) when (damage is EndOfStreamException or FormatException)
        {
            Logger.LogError($"{damage}");
            IsLost = true;
        }
    }

    public void Save(int childID)
    {
        if (_given.Count == 0)
            return;
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(_given.Count);
        foreach (var (thing, count) in _given.OrderBy(entry => entry.Key, StringComparer.Ordinal))
        {
            writer.Write(thing);
            writer.Write(count);
        }
        paths.Write(childID, FileName, bytes.ToArray());
    }
}
