namespace Zorvishek.Records;

/// <summary>A record of the content store: a lesson, a game, a picture, a sound. Everything is addressed by its id.</summary>
[StoredAs("Assets.Scripts.Common.Data.ContentData")]
public class ContentData : ILoader
{
    /// <summary>The kinds under which such a record is searched for on the server.</summary>
    public static IReadOnlyList<string> MetaTags => [nameof(ContentData)];

    /// <summary>The picture's or sound's file, or the record's own once it was moved to its lesson.</summary>
    [NotStored]
    protected string? _path;

    public virtual int ID { get; set; }
    public virtual string? Name { get; set; }
    public List<string> tags = [];

    /// <summary>Records that belong in this one and were left out when it was read: their ids and members.</summary>
    [NotStored]
    public Dictionary<int, string> SerializationMembers { get; } = [];

    /// <summary>Members of which something has not arrived, though the server may have it.</summary>
    [NotStored]
    public HashSet<string> MissingMembers { get; } = [];

    /// <summary>
    /// The hashes of what the server had when this was read, and of all that was sent since. A copy shares them: it goes on
    /// from the same state.
    /// </summary>
    [NotStored]
    public HashSet<string> KnownHashes { get; set; } = [];

    /// <summary>Made here and not yet stored on the server.</summary>
    public bool IsBlank => ID <= 0;

    public string? FilePath => _path;

    public void SetPath(string? path) => _path = path;

    public void AddSerializationInfo(int id, string memberName) => SerializationMembers.Add(id, memberName);

    public void RemoveSerializationInfo(int id) => SerializationMembers.Remove(id);

    public virtual Task Load() => Task.CompletedTask;

    public virtual void Save() { }
}
