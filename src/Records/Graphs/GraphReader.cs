/*
 * Turns the bytes of a .NET binary-formatted graph into GraphObject, GraphList, GraphMap,
 * GraphArray and plain arrays. Read decodes the bytes to records, then Value walks them from the
 * root, going through Object, List, Map and Array and back into itself for what they hold. A
 * reader serves one graph: its fields carry the values already built, the types already described,
 * the current depth and the array places still allowed.
 */
using System.Formats.Nrbf;
using System.Reflection.Metadata;
using System.Runtime.Serialization;

namespace Zorvishek.Records.Graphs;

/// <summary>
/// Reads a stored graph without loading a single type that it names. Whatever the bytes hold, the outcome is a graph or
/// a <see cref="GraphFormatException"/>, and memory stays in proportion to the bytes.
/// </summary>
public sealed class GraphReader
{
    private const int DeepestNesting = 100;

    /// <summary>Places in arrays that a stream may claim without bytes for them: the free places of lists.</summary>
    private const int FreePlaces = 1 << 18;

    private readonly Func<string, bool>? _isKnownClass;
    /// <summary>
    /// Finished and half-filled values by record id. Containers are entered before their contents
    /// are read, so a shared object stays one object and a cycle ends at the entry instead of
    /// recursing.
    /// </summary>
    private readonly Dictionary<SerializationRecordId, object> _read = [];
    private readonly Dictionary<TypeName, GraphType> _types = new(ReferenceEqualityComparer.Instance);
    private long _placesLeft;
    private int _depth;

    private GraphReader(long placesLeft, Func<string, bool>? isKnownClass)
    {
        _placesLeft = placesLeft;
        _isKnownClass = isKnownClass;
    }

    /// <param name="isKnownClass">Refuses a graph that holds an object of any other class; none takes them all.</param>
    public static GraphObject Read(byte[] bytes, Func<string, bool>? isKnownClass = null)
    {
        try
        {
            var root = NrbfDecoder.Decode(new MemoryStream(bytes, writable: false));
            // The allowance is for the whole graph, not per array: 1,000 bytes may claim 1,000 +
            // 262,144 = 263,144 places together.
            var reader = new GraphReader((long)bytes.Length + FreePlaces, isKnownClass);
            // A root that is a list, map, array or enumeration is refused too. This exception is
            // not among those caught below, so it leaves unwrapped.
            return reader.Value(root) as GraphObject ?? throw new GraphFormatException("The graph holds no object.");
        }
        catch (Exception damage)
            when (damage
                    is SerializationException
                        or IOException
                        or NotSupportedException
                        or ArgumentException
                        or InvalidCastException
                        or InvalidOperationException
                        or KeyNotFoundException
                        or FormatException
                        or OverflowException
            )
        {
            throw new GraphFormatException("The graph is damaged.", damage);
        }
    }

    private object? Value(object? raw)
    {
        // Numbers, null and other values that are no records need no conversion.
        if (raw is not SerializationRecord record)
            return raw;
        if (record is PrimitiveTypeRecord plain)
            return plain.Value;
        if (_read.TryGetValue(record.Id, out var known))
            return known;
        // Counts the containers now open, so the 101st inside one another is refused. A reference
        // to a known record has returned above and costs no depth.
        if (_depth == DeepestNesting)
            throw new GraphFormatException("The graph is nested too deeply.");

        _depth++;
        var value = record switch
        {
            ClassRecord graph => Object(graph),
            ArrayRecord array => Array(array),
            _ => throw new GraphFormatException($"The graph holds a {record.RecordType}."),
        };
        // Skipped when an exception passes, which does not matter because Read gives up the reader
        // then.
        _depth--;
        return value;
    }

    private object Object(ClassRecord record)
    {
        // Comes first, so an enumeration is never put to _isKnownClass.
        if (EnumerationValue(record) is { } number)
            return new GraphEnum(record.TypeName.FullName, number);

        var type = TypeOf(record.TypeName);
        // Only plain classes are put to the filter. Lists, maps and tuples pass, and the objects
        // inside them are asked about when Value reaches them.
        if (type.Kind == GraphKind.Class && _isKnownClass?.Invoke(type.Name) == false)
            throw new GraphFormatException($"A record can't hold a {type}.");
        switch (type.Kind)
        {
            case GraphKind.List:
                return List(record, type);
            case GraphKind.Map:
                return Map(record, type);
            case GraphKind.Class or GraphKind.Tuple:
                var graph = new GraphObject(type);
                _read[record.Id] = graph; // before its members: they may refer back
                foreach (var name in record.MemberNames)
                    graph.Add(name, Value(record.GetRawValue(name)));
                return graph;
            default:
                throw new GraphFormatException($"A record can't hold an object of {type}.");
        }
    }

    /// <summary>An enumeration is known by its form, not by its name, so it needs no place in the list of classes.</summary>
    private static object? EnumerationValue(ClassRecord record)
    {
        const string value = "value__";
        return
            record.HasMember(value) && record.MemberNames.Count() == 1 && record.GetRawValue(value) is ValueType number
            ? number
            : null;
    }

    private GraphList List(ClassRecord record, GraphType type)
    {
        var list = new GraphList(type.Element);
        _read[record.Id] = list;
        // A list is stored with its spare places: three elements may lie in an array of four, with
        // _size 3. The fourth place is counted against the allowance but not read.
        var size = record.GetInt32("_size");
        var items = record.GetArrayRecord("_items") ?? throw new GraphFormatException("A list has no places.");
        if (size < 0 || size > Count(items))
            throw new GraphFormatException("A list claims more than it holds.");

        // Reserved only after the check above, so a false _size can't ask for memory.
        list.Capacity = size;
        if (items is SZArrayRecord<SerializationRecord> objects)
        {
            foreach (var item in objects.GetArray().AsSpan(0, size))
                list.Add(Value(item));
        }
        else
        {
            var plain = Plain(items);
            for (var i = 0; i < size; i++)
                list.Add(plain.GetValue(i));
        }
        return list;
    }

    private GraphMap Map(ClassRecord record, GraphType type)
    {
        var map = new GraphMap(type.Arguments[0], type.Arguments[1]);
        _read[record.Id] = map;
        // A dictionary that never held anything is stored without its pairs, so their absence
        // means an empty map.
        if (!record.HasMember("KeyValuePairs") || record.GetArrayRecord("KeyValuePairs") is not { } entries)
            return map;

        // Called for its check alone, before GetArray makes the array.
        Count(entries);
        foreach (var item in ((SZArrayRecord<SerializationRecord>)entries).GetArray())
        {
            // The pair is opened here rather than through Value, so it adds no depth and no entry
            // in _read. Repeated keys are kept, since GraphMap only appends.
            var entry = item as ClassRecord;
            if (entry is null || Value(entry.GetRawValue("key")) is not { } key)
                throw new GraphFormatException("A map holds an entry without a key.");
            map.Add(key, Value(entry.GetRawValue("value")));
        }
        return map;
    }

    private object Array(ArrayRecord record)
    {
        Count(record);
        // Arrays of plain values and those with several dimensions go to Plain, which refuses
        // elements that are not plain.
        if (record is not SZArrayRecord<SerializationRecord> objects)
            return _read[record.Id] = Plain(record);

        var items = new object?[objects.Length];
        var array = new GraphArray(TypeOf(record.TypeName).Element, items);
        // The array holds this same items object, so the places filled below show up in it.
        _read[record.Id] = array;
        var records = objects.GetArray();
        for (var i = 0; i < items.Length; i++)
            items[i] = Value(records[i]);
        return array;
    }

    private Array Plain(ArrayRecord record)
    {
        var type = TypeOf(record.TypeName);
        var element = type.Element.Kind == GraphKind.String ? typeof(string) : type.Element.Primitive;
        if (element is null || type.Rank > 2)
            throw new GraphFormatException($"A record can't hold a {type}.");
        // MakeArrayType(1) would give int[*], a different type from int[], hence the separate case
        // for one dimension.
        return record.GetArray(type.Rank == 1 ? element.MakeArrayType() : element.MakeArrayType(type.Rank));
    }

    /// <summary>The elements an array claims. A run of nothing takes a few bytes, so they are counted before they are made.</summary>
    private long Count(ArrayRecord record)
    {
        // A 3 by 4 array takes 12 places. A product beyond the range of long throws
        // OverflowException, which Read reports as damage.
        var count = 1L;
        foreach (var length in record.Lengths)
            count = checked(count * length);
        _placesLeft -= count;
        return _placesLeft >= 0
            ? count
            : throw new GraphFormatException("The graph claims more than its bytes can hold.");
    }

    private GraphType TypeOf(TypeName name)
    {
        if (!_types.TryGetValue(name, out var type))
            _types[name] = type = Describe(name);
        return type;
    }

    /// <summary>
    /// Arrays and generic types are taken apart first, each part going back through TypeOf, then
    /// the simple types are tried. Only a name left after that must come from GraphType.Library to
    /// count as a class.
    /// </summary>
    private GraphType Describe(TypeName name)
    {
        if (name.IsArray)
            return GraphType.Array(TypeOf(name.GetElementType()), name.GetArrayRank());
        if (name.IsConstructedGenericType)
        {
            var arguments = name.GetGenericArguments();
            return (name.GetGenericTypeDefinition().FullName, arguments.Length) switch
            {
                (GraphType.ListName, 1) => GraphType.List(TypeOf(arguments[0])),
                (GraphType.MapName, 2) => GraphType.Map(TypeOf(arguments[0]), TypeOf(arguments[1])),
                (GraphType.TupleName, 2) => GraphType.Tuple(TypeOf(arguments[0]), TypeOf(arguments[1])),
                (GraphType.EntryName, 2) => GraphType.Map(TypeOf(arguments[0]), TypeOf(arguments[1])).Entry,
                _ => throw new GraphFormatException($"A record can't hold a {name.FullName}."),
            };
        }
        if (GraphType.Simple(name.FullName) is { } simple)
            return simple;
        if (name.AssemblyName?.FullName != GraphType.Library)
            throw new GraphFormatException($"{name.FullName} is no class of the program.");
        return GraphType.Class(name.FullName);
    }
}
