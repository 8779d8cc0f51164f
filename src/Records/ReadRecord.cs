using System.Collections;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <param name="Nested">The other records that belong in this one and are still to be fetched.</param>
public sealed record ReadRecord(ContentData Record, IReadOnlyList<NestedRecords> Nested);

/// <summary>
/// A member of a record that holds another record, or a list of them. Until <see cref="Fill"/> a list holds
/// placeholders that know only their ids, and a single member what the constructor gave it.
/// </summary>
public sealed class NestedRecords
{
    private readonly ContentData _owner;
    private readonly RecordMember _member;

    private NestedRecords(ContentData owner, RecordMember member, IReadOnlyList<int> ids) =>
        (_owner, _member, Ids) = (owner, member, ids);

    public IReadOnlyList<int> Ids { get; }
    public bool IsList => _member.IsRecordList;

    /// <summary>The class that the member is declared to hold.</summary>
    public Type RecordType => _member.RecordType!;

    /// <summary>Puts the records in. A missing one leaves an empty place.</summary>
    public void Fill(Func<int, ContentData?> find)
    {
        if (!IsList)
        {
            _member.Put(_owner, Fitting(Ids[0]));
            return;
        }

        var list = (IList)_member.Get(_owner)!;
        for (var i = 0; i < Ids.Count; i++)
        {
            // An id of 0 or less was never stored: its placeholder is all there is.
            if (Ids[i] > 0)
                list[i] = Fitting(Ids[i]);
        }

        ContentData? Fitting(int id) => find(id) is { } record && RecordType.IsInstanceOfType(record) ? record : null;
    }

    /// <summary>Notes what the member is waiting for, so that it can be put in later from a file.</summary>
    public void Note()
    {
        if (IsList)
            return;
        if (!_owner.SerializationMembers.ContainsKey(Ids[0]))
            _owner.AddSerializationInfo(Ids[0], _member.Name);
        else
            _member.Put(_owner, null);
    }

    /// <summary>Tells the record that something of this member has not arrived.</summary>
    public void NoteMissing() => _owner.MissingMembers.Add(_member.Name);

    internal static NestedRecords? Read(ContentData owner, RecordMember member, object? stored, RecordClass recordClass)
    {
        if (!member.IsRecordList)
        {
            if (stored is int id)
                return new(owner, member, [id]);
            member.Put(owner, null);
            return null;
        }

        var list = (IList)Activator.CreateInstance(member.Type)!;
        member.Put(owner, list);
        if (stored is not GraphList graph || !graph.TrueForAll(id => id is int))
            return null;

        int[] ids = [.. graph.Cast<int>()];
        foreach (var id in ids)
        {
            var placeholder = (ContentData)recordClass.Make();
            placeholder.ID = id;
            list.Add(placeholder);
        }
        return ids.Length == 0 ? null : new(owner, member, ids);
    }
}
