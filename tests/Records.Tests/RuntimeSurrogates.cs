/*
 * Tells BinaryFormatter how to take apart and rebuild classes that carry StoredAs but aren't
 * marked Serializable. GetSurrogate decides whether this object handles a type, GetObjectData
 * writes its members and SetObjectData puts them back. Both get their members from MembersOf, so
 * names and types agree in the two directions. In plain mode, or for a class that isn't a content
 * record, the members are fields, otherwise public properties and fields. The exchange tests also
 * use Record and FieldsOf to build their own data.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Serialization;

namespace Zorvishek.Records.Tests;

/// <summary>
/// Lets the runtime's formatter store the program's classes, which are not marked for it, by rules written a second
/// time: a content record member by member with ids for other records, anything else field by field.
/// </summary>
internal sealed class RuntimeSurrogates(bool plain = false) : ISurrogateSelector, ISerializationSurrogate
{
    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// Shared by both modes, so the mode is part of the key: the same record class has fields in
    /// one and public members in the other.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, bool), Member[]> _members = new();

    public ISerializationSurrogate? GetSurrogate(Type type, StreamingContext context, out ISurrogateSelector selector)
    {
        selector = this;
        // Null hands the type back to the formatter's default handling, which suits types marked
        // Serializable.
        return type.IsDefined(typeof(StoredAsAttribute)) && !type.IsSerializable ? this : null;
    }

    public void ChainSelector(ISurrogateSelector selector) => throw new NotSupportedException();

    public ISurrogateSelector? GetNextSelector() => null;

    public void GetObjectData(object obj, SerializationInfo info, StreamingContext context)
    {
        foreach (var (name, type, get, _) in MembersOf(obj.GetType()))
        {
            var value = get(obj);
            if (plain)
                info.AddValue(name, value, type);
            else if (type.IsAssignableTo(typeof(ContentData)))
                info.AddValue(name, value is ContentData { ID: not 0 } one ? one.ID : null, typeof(int?));
            else if (!IsRecordList(type))
                info.AddValue(name, value, type);
            else if (value is IEnumerable<ContentData?> records)
                info.AddValue(name, records.OfType<ContentData>().Select(r => r.ID).ToList(), typeof(List<int>));
        }
    }

    public object SetObjectData(
        object obj,
        SerializationInfo info,
        StreamingContext context,
        ISurrogateSelector? selector
    )
    {
        // The formatter hands over an object on which no constructor has run. Running it on this
        // same object first sets the initial values; afterwards it would overwrite what was read.
        obj.GetType().GetConstructor(All, [])?.Invoke(obj, null);
        foreach (var (name, type, _, set) in MembersOf(obj.GetType()))
        {
            if (plain)
                set(obj, info.GetValue(name, type));
            else if (type.IsAssignableTo(typeof(ContentData)))
                set(obj, Record(type, (int?)info.GetValue(name, typeof(int?))));
            else if (IsRecordList(type))
            {
                // Built as the member's own list type, with a bare record for each id in the
                // stored order.
                var list = (System.Collections.IList)Activator.CreateInstance(type)!;
                foreach (var id in (List<int>)info.GetValue(name, typeof(List<int>))!)
                    list.Add(Record(type.GetGenericArguments()[0], id));
                set(obj, list);
            }
            else
                set(obj, info.GetValue(name, type));
        }
        return obj;
    }

    /// <summary>
    /// Gives a record with nothing but its id filled in beyond its initial values, or null when
    /// there is no id.
    /// </summary>
    public static ContentData? Record(Type type, int? id)
    {
        if (id is null)
            return null;
        var record = (ContentData)Activator.CreateInstance(type)!;
        record.ID = id.Value;
        return record;
    }

    private static bool IsRecordList(Type type) =>
        type.IsGenericType && type.GetGenericArguments()[0].IsAssignableTo(typeof(ContentData));

    private Member[] MembersOf(Type type) =>
        _members.GetOrAdd((type, plain), key => [.. plain || !IsRecord(type) ? FieldsOf(type) : FindMembers(type)]);

    /// <summary>All that a plain object is made of, under the names that the runtime gives its fields.</summary>
    public static IEnumerable<Member> FieldsOf(Type type)
    {
        // Reflection returns the type's own fields together with inherited ones that aren't
        // private. The private ones of base classes have to be collected level by level below.
        foreach (var field in type.GetFields(All).Where(f => IsStored(f, f.FieldType)))
            yield return new(field.Name, field.FieldType, field.GetValue, field.SetValue);
        for (var above = type.BaseType; above is not null; above = above.BaseType)
        {
            // Only the last part of the stored name serves as prefix: for "Tests.Person" the field
            // _secret is listed as "Person+_secret".
            var name = above.GetCustomAttribute<StoredAsAttribute>()?.Name.Split('.')[^1];
            // Limited to private fields, since the others were already returned above and would
            // otherwise appear twice.
            foreach (var field in above.GetFields(All).Where(f => f.IsPrivate && IsStored(f, f.FieldType)))
                yield return new($"{name}+{field.Name}", field.FieldType, field.GetValue, field.SetValue);
        }
    }

    private static IEnumerable<Member> FindMembers(Type type)
    {
        foreach (var property in type.GetProperties())
        {
            // A property needs a public setter to count, so one that is computed or set only
            // inside its class is left out.
            if (
                property.GetSetMethod() is not null
                && IsStored(property, property.PropertyType)
                && IsInRecord(property)
            )
                yield return new(property.Name, property.PropertyType, property.GetValue, property.SetValue);
        }
        foreach (var field in type.GetFields())
        {
            if (!field.IsStatic && IsStored(field, field.FieldType))
                yield return new(field.Name, field.FieldType, field.GetValue, field.SetValue);
        }
    }

    private static bool IsRecord(Type type) => type.IsAssignableTo(typeof(ContentData));

    private static bool IsInRecord(PropertyInfo property) =>
        !property.IsDefined(typeof(NotInRecordAttribute)) && !property.PropertyType.IsInterface;

    /// <summary>
    /// An auto-property's backing field doesn't carry the property's NotStored, so the property is
    /// looked up by the name between the angle brackets: "&lt;Service&gt;k__BackingField" gives
    /// "Service". The delegate check has to come first, because the field behind an event is
    /// generated too but has no brackets in its name, and cutting it would throw.
    /// </summary>
    private static bool IsStored(MemberInfo member, Type type) =>
        !member.IsDefined(typeof(NotStoredAttribute))
        && !type.IsAssignableTo(typeof(Delegate))
        && !(
            member.IsDefined(typeof(CompilerGeneratedAttribute))
            && member
                .DeclaringType!.GetProperty(member.Name[1..member.Name.IndexOf('>')], All)!
                .IsDefined(typeof(NotStoredAttribute))
        );

    public sealed record Member(string Name, Type Type, Func<object, object?> Get, Action<object, object?> Set);
}
