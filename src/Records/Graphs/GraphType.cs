using System.Collections.Frozen;

namespace Zorvishek.Records.Graphs;

/// <summary>
/// What a stored value is declared as. Two types are equal when their stored names are. A class name converts to a
/// <see cref="GraphType"/> by itself, so <c>GraphType.List("TextureData")</c> is a list of pictures.
/// </summary>
public sealed class GraphType : IEquatable<GraphType>
{
    /// <summary>The library that every class of the program is recorded under. Stored records depend on it.</summary>
    public const string Library = "Zorvishek, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";

    private const string SystemLibrary = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";

    public static readonly GraphType Object = new(GraphKind.Object, "System.Object");
    public static readonly GraphType String = new(GraphKind.String, "System.String");

    private static readonly FrozenDictionary<Type, GraphType> _primitives = new Dictionary<Type, GraphType>
    {
        [typeof(bool)] = new(PrimitiveCode.Boolean, typeof(bool)),
        [typeof(byte)] = new(PrimitiveCode.Byte, typeof(byte)),
        [typeof(char)] = new(PrimitiveCode.Char, typeof(char)),
        [typeof(decimal)] = new(PrimitiveCode.Decimal, typeof(decimal)),
        [typeof(double)] = new(PrimitiveCode.Double, typeof(double)),
        [typeof(short)] = new(PrimitiveCode.Int16, typeof(short)),
        [typeof(int)] = new(PrimitiveCode.Int32, typeof(int)),
        [typeof(long)] = new(PrimitiveCode.Int64, typeof(long)),
        [typeof(sbyte)] = new(PrimitiveCode.SByte, typeof(sbyte)),
        [typeof(float)] = new(PrimitiveCode.Single, typeof(float)),
        [typeof(TimeSpan)] = new(PrimitiveCode.TimeSpan, typeof(TimeSpan)),
        [typeof(DateTime)] = new(PrimitiveCode.DateTime, typeof(DateTime)),
        [typeof(ushort)] = new(PrimitiveCode.UInt16, typeof(ushort)),
        [typeof(uint)] = new(PrimitiveCode.UInt32, typeof(uint)),
        [typeof(ulong)] = new(PrimitiveCode.UInt64, typeof(ulong)),
    }.ToFrozenDictionary();

    private static readonly FrozenDictionary<string, GraphType> _simpleByName = _primitives
        .Values.Append(Object)
        .Append(String)
        .ToFrozenDictionary(type => type.Name);

    private readonly string _ownName;
    private string? _name;
    private string? _qualifiedName;

    // Types made of this one, kept because their names are long and asked for at every object.
    private GraphType? _list;
    private GraphType? _map;
    private GraphType? _array;
    private GraphType? _entry;
    private GraphType? _comparer;
    private GraphType? _boxed;

    private GraphType(PrimitiveCode code, Type type)
        : this(GraphKind.Primitive, type.FullName!)
    {
        Code = code;
        Primitive = type;
    }

    private GraphType(GraphKind kind, string ownName, params GraphType[] arguments)
    {
        Kind = kind;
        _ownName = ownName;
        Arguments = arguments;
    }

    /// <summary>The full name as it stands in the stream.</summary>
    public string Name => _name ??= FullName();

    /// <summary>The type of a list's or an array's elements; of a nullable value; of a map's keys.</summary>
    public GraphType Element => Arguments[0];

    internal GraphKind Kind { get; }
    internal IReadOnlyList<GraphType> Arguments { get; }
    internal PrimitiveCode Code { get; }

    /// <summary>The runtime's own type of a primitive; nothing for all others.</summary>
    internal Type? Primitive { get; }
    internal int Rank { get; private init; }

    /// <summary>Structures stand in place; the objects of classes are referred to.</summary>
    internal bool IsStructure { get; private init; }
    internal bool IsOfProgram =>
        Kind is GraphKind.Class or GraphKind.Enumeration || (Kind == GraphKind.Array && Element.IsOfProgram);

    /// <summary>A number, a truth value, a character, a time or a text.</summary>
    public static GraphType Of<T>() => Of(typeof(T));

    public static GraphType Of(Type type) =>
        type == typeof(string) ? String
        : _primitives.TryGetValue(type, out var known) ? known
        : throw new ArgumentException($"{type} is no plain value: describe it by GraphType.Class, List, Map or Array.");

    /// <summary>A class of the program; <paramref name="isStructure"/> for what is a <c>struct</c>.</summary>
    public static GraphType Class(string name, bool isStructure = false) =>
        new(GraphKind.Class, name) { IsStructure = isStructure };

    public static GraphType Enumeration(string name) => new(GraphKind.Enumeration, name) { IsStructure = true };

    public static GraphType List(GraphType element) => element._list ??= new(GraphKind.List, ListName, element);

    public static GraphType Map(GraphType key, GraphType value) =>
        value._map is { } known && ReferenceEquals(known.Element, key)
            ? known
            : value._map = new(GraphKind.Map, MapName, key, value);

    public static GraphType Array(GraphType element, int rank = 1) =>
        rank > 1
            ? new(GraphKind.Array, "", element) { Rank = rank }
            : element._array ??= new(GraphKind.Array, "", element) { Rank = 1 };

    public static GraphType Nullable(GraphType element) =>
        new(GraphKind.Nullable, NullableName, element) { IsStructure = true };

    /// <summary>A pair of values, such as the key (course, is it the main one).</summary>
    public static GraphType Tuple(GraphType first, GraphType second) =>
        new(GraphKind.Tuple, TupleName, first, second) { IsStructure = true };

    public static implicit operator GraphType(string className) => Class(className);

    public bool Equals(GraphType? other) =>
        ReferenceEquals(this, other) || (other is not null && Kind == other.Kind && Name == other.Name);

    public override bool Equals(object? obj) => Equals(obj as GraphType);

    public override int GetHashCode() => Name.GetHashCode();

    public override string ToString() => Name;

    internal const string ListName = "System.Collections.Generic.List`1";
    internal const string MapName = "System.Collections.Generic.Dictionary`2";
    internal const string NullableName = "System.Nullable`1";
    internal const string TupleName = "System.ValueTuple`2";
    internal const string EntryName = "System.Collections.Generic.KeyValuePair`2";

    /// <summary>How a map tells its keys apart: plain values by their own equality, those of the program as objects.</summary>
    internal GraphType Comparer => _comparer ??= new(GraphKind.Comparer, ComparerName, Element);

    /// <summary>How the runtime declares a nullable member that holds a value.</summary>
    internal GraphType Boxed => _boxed ??= new(GraphKind.Boxed, Element.Name);

    internal GraphType Entry => _entry ??= new(GraphKind.Entry, EntryName, [.. Arguments]) { IsStructure = true };

    internal static GraphType? Simple(string name) => _simpleByName.GetValueOrDefault(name);

    private string ComparerName =>
        Element.Kind is GraphKind.Primitive or GraphKind.String or GraphKind.Tuple
            ? "System.Collections.Generic.GenericEqualityComparer`1"
            : "System.Collections.Generic.ObjectEqualityComparer`1";

    private string FullName() =>
        Kind == GraphKind.Array ? $"{Element.Name}[{new string(',', Rank - 1)}]"
        : Arguments.Count == 0 ? _ownName
        : $"{_ownName}[{string.Join(',', Arguments.Select(a => $"[{a.QualifiedName}]"))}]";

    private string QualifiedName => _qualifiedName ??= $"{Name}, {(IsOfProgram ? Library : SystemLibrary)}";
}

internal enum GraphKind
{
    Primitive,
    String,
    Object,
    Class,
    Enumeration,
    List,
    Map,
    Array,
    Nullable,
    Boxed,
    Tuple,
    Entry,
    Comparer,
}

/// <summary>The numbers of the stream format for plain values.</summary>
internal enum PrimitiveCode : byte
{
    None = 0,
    Boolean = 1,
    Byte = 2,
    Char = 3,
    Decimal = 5,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,
    DateTime = 13,
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
}
