using System.Reflection;
using System.Runtime.CompilerServices;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <summary>
/// What is stored of one class. <see cref="Members"/> are those of a content record: its public properties, then its
/// public fields, its own before inherited ones. The writer, the reader, the filing of pictures and the freeing of
/// memory all walk this one table.
/// </summary>
public sealed class RecordClass
{
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.DeclaredOnly | BindingFlags.Public;

    private readonly RecordClasses _classes;
    private readonly Lazy<IReadOnlyList<RecordMember>> _members;
    private readonly Lazy<IReadOnlyList<PlainField>> _fields;
    private readonly ConstructorInfo? _constructor;

    internal RecordClass(RecordClasses classes, Type type, string storedName)
    {
        _classes = classes;
        Type = type;
        Stored = GraphType.Class(storedName, type.IsValueType);
        _constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        _members = new(() => [.. Properties(), .. PublicFields()]);
        _fields = new(() => [.. PlainField.Of(type, classes)]);
    }

    public Type Type { get; }
    public string StoredName => Stored.Name;
    public IReadOnlyList<RecordMember> Members => _members.Value;

    internal GraphType Stored { get; }

    /// <summary>All fields, for objects that are stored as they are and not member by member.</summary>
    internal IReadOnlyList<PlainField> Fields => _fields.Value;

    /// <summary>The object as its constructor leaves it; without one all is empty.</summary>
    internal object Make() => _constructor?.Invoke(null) ?? RuntimeHelpers.GetUninitializedObject(Type);

    private IEnumerable<RecordMember> Properties() =>
        Chain()
            .SelectMany(type => type.GetProperties(Declared))
            .DistinctBy(property => property.Name) // redeclared ones follow the rule of the class nearest
            .Where(property => property.SetMethod is { IsPublic: true } && property.GetMethod is { IsPublic: true })
            .Where(property => property.GetIndexParameters().Length == 0)
            .Select(property => RecordMember.Of(property, _classes))
            .OfType<RecordMember>();

    private IEnumerable<RecordMember> PublicFields() =>
        Chain()
            .SelectMany(type => type.GetFields(Declared))
            .DistinctBy(field => field.Name)
            .Select(field => RecordMember.Of(field, _classes))
            .OfType<RecordMember>();

    private IEnumerable<Type> Chain()
    {
        for (var type = Type; type is not null && type != typeof(object); type = type.BaseType)
            yield return type;
    }
}
