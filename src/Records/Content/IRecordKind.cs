namespace Zorvishek.Records;

/// <summary>A kind of record that can be searched for on the server.</summary>
public interface IRecordKind
{
    /// <summary>The tags that every record of this kind carries beside its own.</summary>
    static abstract IReadOnlyList<string> MetaTags { get; }
}
