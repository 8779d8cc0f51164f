using System.Reflection;
using System.Runtime.CompilerServices;

namespace Zorvishek.Records;

/// <summary>One stored member of a content record.</summary>
public sealed class RecordMember
{
    private readonly Func<object, object?> _get;
    private readonly Action<object, object?> _set;

    private RecordMember(
        MemberInfo member,
        Type type,
        bool isReadBack,
        Func<object, object?> get,
        Action<object, object?> set,
        RecordClasses classes
    )
    {
        (Name, Type, IsReadBack, _get, _set) = (member.Name, type, isReadBack, get, set);
        if (type.IsAssignableTo(typeof(ContentData)))
            RecordType = type;
        else if (type.IsGenericType && type.GetGenericArguments()[0].IsAssignableTo(typeof(ContentData)))
            (RecordType, IsRecordList) = (type.GetGenericArguments()[0], true);
        else
            Form = Describe(member, type, classes);
    }

    public string Name { get; }
    public Type Type { get; }

    /// <summary>The class of the other records that the member holds; none when it holds plain data.</summary>
    public Type? RecordType { get; }

    /// <summary>The member is a list of records.</summary>
    public bool IsRecordList { get; }

    /// <summary>False for a property whose value is worked out anew: it is written for other readers.</summary>
    public bool IsReadBack { get; }

    /// <summary>How plain data is stored. Records are stored by their ids.</summary>
    internal StoredForm? Form { get; }

    public object? Get(ContentData record) => _get(record);

    /// <summary>Nothing empties the member: a number becomes zero.</summary>
    public void Set(ContentData record, object? value) => _set(record, value);

    /// <summary>For values from outside: what the record's own setter refuses leaves the member as it was.</summary>
    internal void Put(ContentData record, object? value)
    {
        try
        {
            _set(record, value);
        }
        catch (TargetInvocationException) { }
    }

    internal static RecordMember? Of(PropertyInfo property, RecordClasses classes)
    {
        if (IsRunTimeOnly(property, property.PropertyType) || property.IsDefined(typeof(NotInRecordAttribute)))
            return null;

        var isReadBack = property.IsDefined(typeof(SerializeThrowAttribute)) || BackingField(property) is not null;
        return new(property, property.PropertyType, isReadBack, property.GetValue, property.SetValue, classes);
    }

    internal static RecordMember? Of(FieldInfo field, RecordClasses classes) =>
        IsRunTimeOnly(field, field.FieldType)
            ? null
            : new(field, field.FieldType, isReadBack: true, field.GetValue, field.SetValue, classes);

    internal static bool IsRunTimeOnly(MemberInfo member, Type type) =>
        type.IsInterface || type.IsAssignableTo(typeof(Delegate)) || member.IsDefined(typeof(NotStoredAttribute));

    internal static StoredForm Describe(MemberInfo member, Type type, RecordClasses classes)
    {
        try
        {
            return classes.FormOf(type);
        }
        catch (NotSupportedException unknown)
        {
            throw new InvalidOperationException(
                $"{member.DeclaringType}.{member.Name} can't be stored: mark it [NotStored], or give {unknown.Message} a [StoredAs].",
                unknown
            );
        }
    }

    private static FieldInfo? BackingField(PropertyInfo property) =>
        property.DeclaringType!.GetField(
            $"<{property.Name}>k__BackingField",
            BindingFlags.Instance | BindingFlags.NonPublic
        )
            is { } field
        && field.IsDefined(typeof(CompilerGeneratedAttribute))
            ? field
            : null;
}
