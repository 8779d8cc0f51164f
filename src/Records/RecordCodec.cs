using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <summary>
/// Content records to stored graphs and back. A record never carries another one: members that hold records are stored
/// as ids, and come back as <see cref="NestedRecords"/> to be fetched. May be used on any thread.
/// </summary>
public sealed class RecordCodec(RecordClasses classes)
{
    public GraphObject ToGraph(ContentData record)
    {
        (record as IStoredHooks)?.OnSerializing();
        var recordClass = classes.Of(record.GetType());
        var graph = new GraphObject(recordClass.Stored);
        var sharing = new GraphSharing();
        foreach (var member in recordClass.Members)
        {
            var value = member.Get(record);
            if (member.IsRecordList)
            {
                if (value is not IEnumerable<ContentData?> records)
                    continue; // comes back as an empty list
                graph.AddRecords(member.Name, [.. records.OfType<ContentData>().Select(r => r.ID)]);
            }
            else if (member.RecordType is not null)
            {
                graph.AddRecord(member.Name, value is ContentData { ID: not 0 } nested ? nested.ID : null);
            }
            else
            {
                var form = member.Form!;
                graph.Add(member.Name, value is null ? null : form.ToGraph(value, sharing), form.Type);
            }
        }
        return graph;
    }

    /// <summary>The record under the id that it was asked for, its other records still missing.</summary>
    /// <exception cref="GraphFormatException">The bytes are damaged, or hold no content record.</exception>
    public ReadRecord Read(byte[] stored, int id) => FromGraph(GraphReader.Read(stored, classes.Knows), id);

    public ReadRecord FromGraph(GraphObject graph, int id)
    {
        var recordClass = classes.Of(graph);
        if (!recordClass.Type.IsSubclassOf(typeof(ContentData)))
            throw new GraphFormatException($"{graph.ClassName} is no content record.");

        var record = (ContentData)recordClass.Make();
        var nested = new List<NestedRecords>();
        var sharing = new GraphSharing();
        foreach (var member in recordClass.Members)
        {
            if (!member.IsReadBack)
                continue;
            if (member.Name == nameof(ContentData.ID))
                member.Put(record, id);
            else if (member.RecordType is null)
                member.Put(record, Value(member, graph[member.Name], sharing));
            else if (NestedRecords.Read(record, member, graph[member.Name], classes.Of(member.RecordType)) is { } found)
                nested.Add(found);
        }

        foreach (var hooks in sharing.AfterReading)
            hooks.OnDeserialized();
        (record as IStoredHooks)?.OnDeserialized();
        return new ReadRecord(record, nested);
    }

    /// <summary>An object that is no content record, or is to be stored with all that it holds: field by field.</summary>
    public byte[] WritePlain(object root) =>
        GraphWriter.ToBytes((GraphObject)classes.FormOf(root.GetType()).ToGraph(root, new GraphSharing()));

    /// <exception cref="GraphFormatException">The bytes are damaged, or hold something else.</exception>
    public T ReadPlain<T>(byte[] stored)
    {
        var sharing = new GraphSharing();
        try
        {
            var root = (T)classes.FormOf(typeof(T)).FromGraph(GraphReader.Read(stored, classes.Knows), sharing);
            foreach (var hooks in sharing.AfterReading)
                hooks.OnDeserialized();
            return root;
        }
        catch (InvalidCastException other)
        {
            throw new GraphFormatException($"The graph holds no {typeof(T).Name}.", other);
        }
    }

    /// <summary>A member that is absent or of another type becomes empty, and costs nothing else.</summary>
    private static object? Value(RecordMember member, object? stored, GraphSharing sharing)
    {
        try
        {
            return stored is null ? null : member.Form!.FromGraph(stored, sharing);
        }
        catch (InvalidCastException)
        {
            return null;
        }
    }
}
