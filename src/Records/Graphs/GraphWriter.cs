/*
 * Turns a graph of stored values into one binary stream, or that stream as base64. Each call makes
 * its own writer. The graph's root is queued first, and the queue is worked off until no object
 * that was referred to remains unwritten. Lists and maps are first spread into the private fields
 * that the runtime's own collections have, so they take the same path as other objects. Each value
 * is then written where it stands or as a reference to an id, and an object met for the first time
 * joins the queue. The ids, the queue and the class descriptions are shared by all steps and hold
 * for a single stream.
 */
using System.Runtime.InteropServices;

namespace Zorvishek.Records.Graphs;

/// <summary>
/// Writes a graph in the MS-NRBF format, as the runtime's own formatter lays it out: structures in place, the objects
/// of classes after the one that refers to them, every member with its type.
/// </summary>
public sealed class GraphWriter
{
    /// <summary>
    /// The root has id 1 and the library 2, so the first id handed out after them is 3.
    /// </summary>
    private const int LibraryId = 2;

    private readonly GraphBuffer _out;
    /// <summary>
    /// Compared by reference: the same instance met twice becomes one object and a reference, while
    /// two equal but separate instances are both written.
    /// </summary>
    private readonly Dictionary<object, int> _ids = new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// Objects that have an id, and perhaps references in the stream, but whose content is still to
    /// be written.
    /// </summary>
    private readonly Queue<(object Value, int Id)> _waiting = new();
    /// <summary>
    /// Holds only the latest description for each type; one with other members replaces it.
    /// </summary>
    private readonly Dictionary<GraphType, Layout> _layouts = [];
    /// <summary>
    /// The id given out last. It is raised before use, so no id is given twice in one stream.
    /// </summary>
    private int _lastId = LibraryId;

    private GraphWriter(GraphBuffer buffer) => _out = buffer;

    /// <summary>
    /// The bytes are copied into an array of their own before the buffer is disposed.
    /// </summary>
    public static byte[] ToBytes(GraphObject root)
    {
        using var buffer = new GraphBuffer();
        new GraphWriter(buffer).Graph(root);
        return buffer.Written.ToArray();
    }

    /// <summary>The form in which records travel to the server and back.</summary>
    public static string ToBase64(GraphObject root)
    {
        using var buffer = new GraphBuffer();
        new GraphWriter(buffer).Graph(root);
        return Convert.ToBase64String(buffer.Written);
    }

    private void Graph(GraphObject root)
    {
        const int rootId = 1;
        Record(RecordKind.Header, rootId);
        // The header id, which the format places between the root id and the two version numbers.
        _out.Int32(-1);
        _out.Int32(1); // version 1.0
        _out.Int32(0);
        Record(RecordKind.Library, LibraryId);
        _out.Text(GraphType.Library);

        // The root gets its id before anything is written, so a member that points back to it
        // becomes a reference to 1 and not a second copy.
        _ids[root] = rootId;
        _waiting.Enqueue((root, rootId));
        // Writing an object may queue more, so the loop ends only when every reference has its
        // object in the stream.
        while (_waiting.TryDequeue(out var next))
            Object(next.Value, next.Id);
        _out.Byte((byte)RecordKind.End);
    }

    /// <summary>
    /// Writes one queued object under the id that it got when it was queued; references to that id
    /// may stand in the stream already, so it must not change here.
    /// </summary>
    private void Object(object value, int id)
    {
        switch (value)
        {
            case GraphObject graph:
                Members(graph, id);
                break;
            case GraphList list:
                Members(Spread(list), id);
                break;
            case GraphMap map:
                Members(Spread(map), id);
                break;
            case GraphArray array:
                Elements(array, id);
                break;
            case Array plain:
                PlainArray(plain, id);
                break;
            default:
                throw new ArgumentException(
                    $"{value.GetType()} has no stored form: use GraphObject, GraphList or GraphMap."
                );
        }
    }

    /// <summary>Objects of one class and the same member types are described once.</summary>
    private void Members(GraphObject graph, int id)
    {
        var members = graph.Span;
        // An object that fits the known description needs only its own id and that of the object
        // which carried the description. If objects of one type alternate between two sets of
        // members, each change writes a full description again.
        if (_layouts.TryGetValue(graph.Type, out var layout) && layout.Fits(members))
        {
            Record(RecordKind.ClassWithId, id);
            _out.Int32(layout.Id);
        }
        else
        {
            layout = new Layout(id, members);
            _layouts[graph.Type] = layout;
            Describe(graph, layout);
        }

        for (var i = 0; i < members.Length; i++)
        {
            // The layout has given a primitive's type, so only its bytes follow. Such a value is
            // never null, because TypeOf describes a null in a primitive member as Object, which
            // goes through Value.
            if (layout.Types[i].Kind == GraphKind.Primitive)
                Plain(members[i].Value!);
            else
                Value(members[i].Value);
        }
    }

    /// <summary>
    /// The format wants all names, then all type tags, then all type details, so the two loops over
    /// the types can't be merged. Only a class of the program ends with the library's id.
    /// </summary>
    private void Describe(GraphObject graph, Layout layout)
    {
        var ofProgram = graph.Type.IsOfProgram;
        Record(ofProgram ? RecordKind.Class : RecordKind.SystemClass, layout.Id);
        _out.Text(graph.ClassName);
        _out.Int32(layout.Names.Length);
        foreach (var name in layout.Names)
            _out.Text(name);
        foreach (var type in layout.Types)
            _out.Byte((byte)Tag(type));
        foreach (var type in layout.Types)
            TypeDetails(type);
        if (ofProgram)
            _out.Int32(LibraryId);
    }

    private void Value(object? value)
    {
        switch (value)
        {
            case null:
                _out.Byte((byte)RecordKind.Null);
                break;
            // A text is written in place when first met and is never queued; the same instance
            // later becomes a reference to it.
            case string text:
                if (_ids.TryGetValue(text, out var written))
                {
                    Record(RecordKind.Reference, written);
                    break;
                }
                Record(RecordKind.String, _ids[text] = ++_lastId);
                _out.Text(text);
                break;
            // An enumeration value is stored as a structure with the single field value__. Its id
            // is not kept in _ids, since structures are never referred to, and so each occurrence
            // is written in full.
            case GraphEnum number:
                Members(
                    new GraphObject(GraphType.Enumeration(number.ClassName)) { { "value__", number.Value } },
                    ++_lastId
                );
                break;
            // The same structure met twice is written twice, each time under a new id.
            case GraphObject { Type.IsStructure: true } structure:
                Members(structure, ++_lastId);
                break;
            // Reached by plain values whose place is not declared primitive, such as a number in
            // an object member or in a nullable one. The type code has to go before the bytes, as
            // nothing else tells the reader their width.
            case ValueType:
                _out.Byte((byte)RecordKind.Primitive);
                _out.Byte((byte)GraphType.Of(value.GetType()).Code);
                Plain(value);
                break;
            default:
                // If two members hold the same list and it is the first object met, it gets id 3
                // and is queued once, and both members write a reference to 3.
                if (!_ids.TryGetValue(value, out var id))
                {
                    _ids[value] = id = ++_lastId;
                    _waiting.Enqueue((value, id));
                }
                Record(RecordKind.Reference, id);
                break;
        }
    }

    private void Elements(GraphArray array, int id)
    {
        var type = array.ElementType;
        switch (type.Kind)
        {
            case GraphKind.Primitive:
                Record(RecordKind.PrimitiveArray, id);
                _out.Int32(array.Items.Count);
                _out.Byte((byte)type.Code);
                foreach (var item in array.Items)
                {
                    // The items stand side by side without a type of their own. A long among ints
                    // would take 8 bytes where the reader expects 4, so the exact type is
                    // demanded, and null is refused too.
                    if (item?.GetType() != type.Primitive)
                        throw new ArgumentException($"A list of {type} can't hold {item ?? "nothing"}.");
                    Plain(item!);
                }
                return;
            case GraphKind.String:
                Record(RecordKind.StringArray, id);
                _out.Int32(array.Items.Count);
                break;
            case GraphKind.Object:
                Record(RecordKind.ObjectArray, id);
                _out.Int32(array.Items.Count);
                break;
            // Arrays of anything else use the general record, which spells out shape, rank, length
            // and element type. Here the rank is 1.
            default:
                Record(RecordKind.Array, id);
                _out.Byte((byte)ArrayShape.Single);
                _out.Int32(1);
                _out.Int32(array.Items.Count);
                _out.Byte((byte)Tag(type));
                TypeDetails(type);
                break;
        }
        foreach (var item in array.Items)
            Value(item);
    }

    /// <summary>
    /// Writes a runtime array of plain values; GraphType.Of throws for other element types. Texts
    /// go through Value, as each needs a record of its own or a reference.
    /// </summary>
    private void PlainArray(Array array, int id)
    {
        var type = GraphType.Of(array.GetType().GetElementType()!);
        if (array is string[] texts)
        {
            Record(RecordKind.StringArray, id);
            _out.Int32(texts.Length);
            foreach (var text in texts)
                Value(text);
            return;
        }

        if (array.Rank == 1)
        {
            Record(RecordKind.PrimitiveArray, id);
            _out.Int32(array.Length);
            _out.Byte((byte)type.Code);
        }
        else
        {
            // Each dimension's length is written, then the elements with the last index running
            // fastest. An int[2,3] gives rank 2, lengths 2 and 3, and 24 bytes.
            Record(RecordKind.Array, id);
            _out.Byte((byte)ArrayShape.Rectangular);
            _out.Int32(array.Rank);
            for (var dimension = 0; dimension < array.Rank; dimension++)
                _out.Int32(array.GetLength(dimension));
            _out.Byte((byte)TypeTag.Primitive);
            _out.Byte((byte)type.Code);
        }

        // The memory of these is what the format asks for; the others are spelt out one by one.
        if (
            array.Length > 0
            && type.Code is not (PrimitiveCode.Char or PrimitiveCode.Decimal or PrimitiveCode.DateTime)
        )
        {
            var size = Buffer.ByteLength(array);
            _out.Raw(MemoryMarshal.CreateReadOnlySpan(ref MemoryMarshal.GetArrayDataReference(array), size));
        }
        else
        {
            foreach (var item in array)
                Plain(item!);
        }
    }

    /// <summary>
    /// Writes the bytes alone; the caller must have put the type into the stream already, in a
    /// layout, an array's head or a type code.
    /// </summary>
    private void Plain(object value)
    {
        switch (value)
        {
            case int number:
                _out.Int32(number);
                break;
            case bool truth:
                _out.Byte(truth ? (byte)1 : (byte)0);
                break;
            case float number:
                _out.Int32(BitConverter.SingleToInt32Bits(number));
                break;
            case byte number:
                _out.Byte(number);
                break;
            case sbyte number:
                _out.Byte((byte)number);
                break;
            case short number:
                _out.Int16(number);
                break;
            case ushort number:
                _out.Int16((short)number);
                break;
            case uint number:
                _out.Int32((int)number);
                break;
            case long number:
                _out.Int64(number);
                break;
            case ulong number:
                _out.Int64((long)number);
                break;
            case double number:
                _out.Int64(BitConverter.DoubleToInt64Bits(number));
                break;
            case TimeSpan time:
                _out.Int64(time.Ticks);
                break;
            case DateTime time:
                // Ticks need fewer than 62 bits, which leaves the top two for the kind: 1 for UTC,
                // 2 for local time. The ticks are not converted between zones.
                _out.Int64(time.Ticks | ((long)time.Kind << 62));
                break;
            case char letter:
                // UTF-8 takes one to three bytes for a single char, so four are enough, and only
                // those used are written.
                Span<byte> letters = stackalloc byte[4];
                _out.Raw(letters[..System.Text.Encoding.UTF8.GetBytes([letter], letters)]);
                break;
            case decimal number:
                // The invariant culture keeps the decimal point a point, whatever the machine's
                // settings are.
                _out.Text(number.ToString(System.Globalization.CultureInfo.InvariantCulture));
                break;
            default:
                throw new ArgumentException($"{value.GetType()} is no plain value.");
        }
    }

    /// <summary>
    /// These are the runtime list's own field names. The array holds just the list's items with no
    /// spare room, so three items give _size 3 and an array of 3.
    /// </summary>
    private static GraphObject Spread(GraphList list) =>
        new(GraphType.List(list.ElementType))
        {
            { "_items", new GraphArray(list.ElementType, list) },
            { "_size", list.Count },
            { "_version", list.Count },
        };

    private static GraphObject Spread(GraphMap map)
    {
        var type = GraphType.Map(map.KeyType, map.ValueType);
        var spread = new GraphObject(type)
        {
            { "Version", map.Entries.Count },
            { "Comparer", new GraphObject(type.Comparer) },
            { "HashSize", map.Entries.Count },
        };
        // An empty map has no pairs member at all. Empty and filled maps of one type therefore
        // have three and four members and can't share a description.
        if (map.Entries.Count > 0)
        {
            // Keys and values carry the map's declared types, so a null text is still described as
            // a text. Entries are structures and stand in place inside the array.
            GraphObject[] entries =
            [
                .. map.Entries.Select(entry => new GraphObject(type.Entry)
                {
                    { "key", entry.Key, map.KeyType },
                    { "value", entry.Value, map.ValueType },
                }),
            ];
            spread.Add("KeyValuePairs", new GraphArray(type.Entry, entries));
        }
        return spread;
    }

    /// <summary>
    /// The type that the stream states for a member, which decides how its value is written. An
    /// int? holding 5 is described as System.Int32 and written with a type code, while an empty one
    /// keeps its nullable type and is written as null.
    /// </summary>
    private static GraphType TypeOf(in GraphMember member) =>
        member.Declared switch
        {
            null => TypeOf(member.Value),
            { Kind: GraphKind.Nullable } declared when member.Value is not null => declared.Boxed,
            { Kind: GraphKind.Primitive } => TypeOf(member.Value), // a value of another width would shift all that follows
            var declared => declared,
        };

    private static GraphType TypeOf(object? value) =>
        value switch
        {
            null => GraphType.Object,
            GraphObject graph => graph.Type,
            GraphList list => GraphType.List(list.ElementType),
            GraphMap map => GraphType.Map(map.KeyType, map.ValueType),
            GraphEnum number => GraphType.Enumeration(number.ClassName),
            GraphArray array => GraphType.Array(array.ElementType),
            Array array => GraphType.Array(GraphType.Of(array.GetType().GetElementType()!), array.Rank),
            _ => GraphType.Of(value.GetType()),
        };

    /// <summary>
    /// The order matters: only one-dimensional arrays of primitives, texts or objects have short
    /// tags. An int[,] falls through to SystemClass, and so does a list of the program's classes,
    /// since the list itself belongs to the runtime.
    /// </summary>
    private static TypeTag Tag(GraphType type) =>
        type switch
        {
            { Kind: GraphKind.Primitive } => TypeTag.Primitive,
            { Kind: GraphKind.String } => TypeTag.String,
            { Kind: GraphKind.Object } => TypeTag.Object,
            { Kind: GraphKind.Array, Rank: 1, Element.Kind: GraphKind.Primitive } => TypeTag.PrimitiveArray,
            { Kind: GraphKind.Array, Rank: 1, Element.Kind: GraphKind.String } => TypeTag.StringArray,
            { Kind: GraphKind.Array, Rank: 1, Element.Kind: GraphKind.Object } => TypeTag.ObjectArray,
            { IsOfProgram: true } => TypeTag.Class,
            _ => TypeTag.SystemClass,
        };

    /// <summary>
    /// Must follow the same tag that was written for the type. Texts, objects and arrays of these
    /// need no more than the tag, so nothing is added for them.
    /// </summary>
    private void TypeDetails(GraphType type)
    {
        switch (Tag(type))
        {
            case TypeTag.Primitive:
                _out.Byte((byte)type.Code);
                break;
            case TypeTag.PrimitiveArray:
                _out.Byte((byte)type.Element.Code);
                break;
            case TypeTag.SystemClass:
                _out.Text(type.Name);
                break;
            case TypeTag.Class:
                _out.Text(type.Name);
                _out.Int32(LibraryId);
                break;
        }
    }

    private void Record(RecordKind kind, int id)
    {
        _out.Byte((byte)kind);
        _out.Int32(id);
    }

    /// <summary>The description of a class that stands in the stream already.</summary>
    private sealed class Layout
    {
        /// <summary>
        /// Types come from the values as well as the declarations, so the layout describes what
        /// this object really holds.
        /// </summary>
        public Layout(int id, ReadOnlySpan<GraphMember> members)
        {
            Id = id;
            Names = new string[members.Length];
            Types = new GraphType[members.Length];
            for (var i = 0; i < members.Length; i++)
                (Names[i], Types[i]) = (members[i].Name, TypeOf(members[i]));
        }

        public int Id { get; }
        public string[] Names { get; }
        public GraphType[] Types { get; }

        /// <summary>
        /// Names must match in order, and types as TypeOf sees them now. A member declared int that
        /// held 5 and is now null changes from Int32 to Object, so the object needs a new
        /// description.
        /// </summary>
        public bool Fits(ReadOnlySpan<GraphMember> members)
        {
            if (members.Length != Names.Length)
                return false;
            for (var i = 0; i < members.Length; i++)
            {
                if (members[i].Name != Names[i] || !Types[i].Equals(TypeOf(members[i])))
                    return false;
            }
            return true;
        }
    }
}

/// <summary>
/// These numbers go into the stream as single bytes, so they are fixed by the format and can't be
/// renumbered.
/// </summary>
internal enum RecordKind : byte
{
    Header = 0,
    ClassWithId = 1,
    SystemClass = 4,
    Class = 5,
    String = 6,
    Array = 7,
    Primitive = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    PrimitiveArray = 15,
    ObjectArray = 16,
    StringArray = 17,
}

internal enum TypeTag : byte
{
    Primitive = 0,
    String = 1,
    Object = 2,
    SystemClass = 3,
    Class = 4,
    ObjectArray = 5,
    StringArray = 6,
    PrimitiveArray = 7,
}

/// <summary>
/// Decides what follows the rank in a general array record: one length for Single, one for each
/// dimension for Rectangular.
/// </summary>
internal enum ArrayShape : byte
{
    Single = 0,
    Rectangular = 2,
}
