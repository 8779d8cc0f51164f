using System.Collections;
using System.Runtime.InteropServices;

namespace Zorvishek.Records.Graphs;

/// <summary>
/// An object of a stored graph without its class: the stored class name and the members in their order. With it a
/// graph can be written, read and looked at by who has no record classes:
/// <code>
/// var picture = new GraphObject("TextureData")
/// {
///     { "ID", 12 },
///     { "Name", "кот" },
///     { "data", File.ReadAllBytes("cat.png") },
///     { "tags", GraphList.Of("звери", "дом") },
/// };
/// picture.AddRecord("Preview", 40); // another record is stored by its id only
/// byte[] stored = GraphWriter.ToBytes(picture); // ToBase64 for the wire
/// var back = GraphReader.Read(stored);
/// </code>
/// A value is nothing, a number, a truth value, a time or a text; an array of these with one or two dimensions
/// (<c>byte[]</c>, <c>bool[,]</c>); a <see cref="GraphEnum"/>, <see cref="GraphList"/>, <see cref="GraphMap"/>,
/// <see cref="GraphArray"/> or another <see cref="GraphObject"/>. One object that stands in two places is stored once.
/// </summary>
public sealed class GraphObject(GraphType type) : IEnumerable<GraphMember>
{
    private readonly List<GraphMember> _members = [];
    private List<int>? _records;

    public GraphType Type { get; } = type;

    public string ClassName => Type.Name;

    public IReadOnlyList<GraphMember> Members => _members;

    /// <summary>The ids of all records that were added to this one, in their order, repeats included.</summary>
    public IReadOnlyList<int> Records => _records ?? [];

    internal ReadOnlySpan<GraphMember> Span => CollectionsMarshal.AsSpan(_members);

    /// <summary>The member's value, nothing when it is absent. Setting it keeps the member's place.</summary>
    public object? this[string name]
    {
        get => TryGet(name, out var value) ? value : null;
        set
        {
            var index = _members.FindIndex(member => member.Name == name);
            if (index < 0)
                Add(name, value);
            else
                _members[index] = new GraphMember(name, value, null);
        }
    }

    /// <param name="declared">Tells what an empty member is of; a value speaks for itself.</param>
    public void Add(string name, object? value, GraphType? declared = null) =>
        _members.Add(new GraphMember(name, value, declared));

    /// <summary>Another record in this one: stored by its id, or as nothing.</summary>
    public void AddRecord(string name, int? id)
    {
        Add(name, id, GraphType.Nullable(GraphType.Of<int>()));
        if (id is { } known)
            (_records ??= []).Add(known);
    }

    /// <summary>A list of other records: stored by their ids.</summary>
    public void AddRecords(string name, IEnumerable<int> ids)
    {
        var list = GraphList.Of(ids);
        Add(name, list);
        (_records ??= []).AddRange(list.Cast<int>());
    }

    public bool TryGet(string name, out object? value)
    {
        foreach (ref readonly var member in Span)
        {
            if (member.Name == name)
            {
                value = member.Value;
                return true;
            }
        }
        value = null;
        return false;
    }

    public IEnumerator<GraphMember> GetEnumerator() => _members.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public readonly record struct GraphMember(string Name, object? Value, GraphType? Declared);

/// <summary>A value of an enumeration of the program; <paramref name="Value"/> is its number.</summary>
public sealed record GraphEnum(string ClassName, object Value);

/// <summary>A list whose elements are declared as <paramref name="elementType"/>.</summary>
public sealed class GraphList(GraphType elementType) : List<object?>
{
    public GraphType ElementType { get; } = elementType;

    public static GraphList Of<T>(params IEnumerable<T> items)
    {
        var list = new GraphList(GraphType.Of<T>());
        foreach (var item in items)
            list.Add(item);
        return list;
    }
}

/// <summary>An array of objects. Arrays of plain values are the language's own.</summary>
public sealed class GraphArray(GraphType elementType, IReadOnlyList<object?> items)
{
    public GraphType ElementType { get; } = elementType;
    public IReadOnlyList<object?> Items { get; } = items;
}

/// <summary>A map; its entries keep their order.</summary>
public sealed class GraphMap(GraphType keyType, GraphType valueType) : IEnumerable<KeyValuePair<object, object?>>
{
    private readonly List<KeyValuePair<object, object?>> _entries = [];

    public GraphType KeyType { get; } = keyType;
    public GraphType ValueType { get; } = valueType;
    public IReadOnlyList<KeyValuePair<object, object?>> Entries => _entries;

    public void Add(object key, object? value) => _entries.Add(new(key, value));

    public IEnumerator<KeyValuePair<object, object?>> GetEnumerator() => _entries.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
