/*
 * Turns values into graph nodes and back, with one form object for each type. StoredForm.Make
 * picks the form by the type's shape, and forms of containers hold those of their elements, so a
 * call to ToGraph or FromGraph runs down through the nested forms. One GraphSharing goes along
 * through the whole run and maps each source object to its result. Forms for lists, arrays, maps
 * and classes look there first and enter their result before filling it; that order is what ends
 * cycles.
 */
using System.Reflection;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <summary>
/// How values of one type go into a graph and come out of it. A value of another type in the graph throws an
/// <see cref="InvalidCastException"/>, which costs the member it stands in.
/// </summary>
internal abstract class StoredForm(GraphType type)
{
    public GraphType Type { get; } = type;

    /// <summary>
    /// Takes no null: the forms that hold others write or read null themselves.
    /// </summary>
    public abstract object ToGraph(object value, GraphSharing sharing);

    public abstract object FromGraph(object value, GraphSharing sharing);

    /// <exception cref="NotSupportedException">Names the type that has no stored form.</exception>
    public static StoredForm Make(Type type, RecordClasses classes)
    {
        if (type.IsEnum)
            return new EnumForm(type);
        // Arrays of plain elements go into the graph whole, with any number of dimensions, as for
        // int[,]. Others, such as int?[], are turned item by item.
        if (type.IsArray && type.GetElementType() is { } element)
            return Plain(element) is null
                ? Generic(typeof(ArrayForm<>), element)
                : new PlainForm(type, GraphType.Array(GraphType.Of(element), type.GetArrayRank()));
        if (Plain(type) is { } plain)
            return new PlainForm(type, plain);
        if (type.IsGenericType)
        {
            var arguments = type.GetGenericArguments();
            var definition = type.GetGenericTypeDefinition();
            if (definition == typeof(List<>))
                return Generic(typeof(ListForm<>), arguments);
            if (definition == typeof(Dictionary<,>))
                return Generic(typeof(MapForm<,>), arguments);
            // A List of int? thus becomes a ListForm that holds a NullableForm, which holds the
            // PlainForm of int.
            if (definition == typeof(Nullable<>))
                return new NullableForm(classes.FormOf(arguments[0]));
            if (definition == typeof(ValueTuple<,>))
                return Generic(typeof(TupleForm<,>), arguments);
        }
        // The message is only the type's name, because RecordMember.Describe builds it into its
        // own sentence.
        return classes.CanStore(type) ? new ClassForm(type, classes) : throw new NotSupportedException(type.Name);

        // The inner forms are asked for before the constructor is invoked by reflection, so their
        // NotSupportedException comes out bare and Describe can catch it.
        StoredForm Generic(Type form, params Type[] arguments) =>
            (StoredForm)
                Activator.CreateInstance(
                    form.MakeGenericType(arguments),
                    [.. arguments.Select(argument => (object)classes.FormOf(argument))]
                )!;
    }

    /// <summary>Enumerations and interfaces of the program have always stood in this namespace.</summary>
    protected static string NameOf(Type type) =>
        type.GetCustomAttribute<StoredAsAttribute>()?.Name ?? $"Core.{type.Name}";

    private static GraphType? Plain(Type type) =>
        type == typeof(string)
        || type.IsPrimitive
        || type == typeof(decimal)
        || type == typeof(DateTime)
        || type == typeof(TimeSpan)
            ? GraphType.Of(type)
            : null;
}

/// <summary>Numbers, texts and arrays of them stand in the graph as they are.</summary>
internal sealed class PlainForm(Type type, GraphType stored) : StoredForm(stored)
{
    public override object ToGraph(object value, GraphSharing sharing) => value;

    /// <summary>
    /// The type must match exactly: a stored int is refused where a long is declared.
    /// </summary>
    public override object FromGraph(object value, GraphSharing sharing) =>
        value.GetType() == type ? value : throw new InvalidCastException();
}

internal sealed class EnumForm(Type type) : StoredForm(GraphType.Enumeration(NameOf(type)))
{
    private readonly Type _number = Enum.GetUnderlyingType(type);

    public override object ToGraph(object value, GraphSharing sharing) =>
        new GraphEnum(Type.Name, Convert.ChangeType(value, _number));

    /// <summary>
    /// Any whole number is taken, whatever its width: a byte 2 becomes the value 2 of an
    /// enumeration based on int. A number without a named value passes too.
    /// </summary>
    public override object FromGraph(object value, GraphSharing sharing) =>
        value is GraphEnum { Value: sbyte or byte or short or ushort or int or uint or long or ulong } number
            ? Enum.ToObject(type, number.Value)
            : throw new InvalidCastException();
}

/// <summary>
/// The runtime boxes a nullable as its bare value or as null, so there is nothing to unwrap here.
/// </summary>
internal sealed class NullableForm(StoredForm element) : StoredForm(GraphType.Nullable(element.Type))
{
    public override object ToGraph(object value, GraphSharing sharing) => element.ToGraph(value, sharing);

    public override object FromGraph(object value, GraphSharing sharing) => element.FromGraph(value, sharing);
}

internal sealed class TupleForm<T1, T2>(StoredForm first, StoredForm second)
    : StoredForm(GraphType.Tuple(first.Type, second.Type))
{
    public override object ToGraph(object value, GraphSharing sharing)
    {
        var (item1, item2) = ((T1, T2))value;
        return new GraphObject(Type)
        {
            { "Item1", item1 is null ? null : first.ToGraph(item1, sharing), first.Type },
            { "Item2", item2 is null ? null : second.ToGraph(item2, sharing), second.Type },
        };
    }

    /// <summary>
    /// An item of the wrong type throws through and costs the whole pair, not just that item.
    /// </summary>
    public override object FromGraph(object value, GraphSharing sharing)
    {
        var pair = (GraphObject)value;
        return (first.Item<T1>(pair["Item1"], sharing), second.Item<T2>(pair["Item2"], sharing));
    }
}

internal sealed class ListForm<T>(StoredForm element) : StoredForm(GraphType.List(element.Type))
{
    public override object ToGraph(object value, GraphSharing sharing)
    {
        if (sharing.Find(value) is { } shared)
            return shared;

        var list = (List<T>)value;
        var graph = new GraphList(element.Type) { Capacity = list.Count };
        // Entered while still empty, so a list that is reached again through its own items is
        // found and not walked twice.
        sharing.Keep(value, graph);
        foreach (var item in list)
            graph.Add(item is null ? null : element.ToGraph(item, sharing));
        return graph;
    }

    public override object FromGraph(object value, GraphSharing sharing)
    {
        // If the same graph was read before as another type, the cast throws and costs only the
        // member that asked for it.
        if (sharing.Find(value) is { } shared)
            return (List<T>)shared;

        var graph = (GraphList)value;
        var list = new List<T>(graph.Count);
        sharing.Keep(value, list);
        foreach (var item in graph)
            list.Add(element.Item<T>(item, sharing));
        return list;
    }
}

internal sealed class ArrayForm<T>(StoredForm element) : StoredForm(GraphType.Array(element.Type))
{
    public override object ToGraph(object value, GraphSharing sharing)
    {
        if (sharing.Find(value) is { } shared)
            return shared;

        var array = (T[])value;
        var items = new object?[array.Length];
        // The items are filled in after the array was handed over, so the graph must hold this
        // very array for them to show up.
        var graph = new GraphArray(element.Type, items);
        sharing.Keep(value, graph);
        for (var i = 0; i < items.Length; i++)
            items[i] = array[i] is { } item ? element.ToGraph(item, sharing) : null;
        return graph;
    }

    public override object FromGraph(object value, GraphSharing sharing)
    {
        if (sharing.Find(value) is { } shared)
            return (T[])shared;

        var graph = (GraphArray)value;
        var array = new T[graph.Items.Count];
        sharing.Keep(value, array);
        for (var i = 0; i < array.Length; i++)
            array[i] = element.Item<T>(graph.Items[i], sharing);
        return array;
    }
}

internal sealed class MapForm<TKey, TValue>(StoredForm key, StoredForm value)
    : StoredForm(GraphType.Map(key.Type, value.Type))
    where TKey : notnull
{
    public override object ToGraph(object map, GraphSharing sharing)
    {
        if (sharing.Find(map) is { } shared)
            return shared;

        var graph = new GraphMap(key.Type, value.Type);
        sharing.Keep(map, graph);
        foreach (var (entryKey, entryValue) in (Dictionary<TKey, TValue>)map)
            graph.Add(key.ToGraph(entryKey, sharing), entryValue is null ? null : value.ToGraph(entryValue, sharing));
        return graph;
    }

    public override object FromGraph(object graph, GraphSharing sharing)
    {
        if (sharing.Find(graph) is { } shared)
            return (Dictionary<TKey, TValue>)shared;

        var map = new Dictionary<TKey, TValue>();
        sharing.Keep(graph, map);
        // Setting by index lets the last of two equal keys win, where Add would throw. The map
        // comes back with the default comparer.
        foreach (var (entryKey, entryValue) in (GraphMap)graph)
            map[(TKey)key.FromGraph(entryKey, sharing)] = value.Item<TValue>(entryValue, sharing);
        return map;
    }
}

/// <summary>An object of the program, field by field. What it is, it says itself: the declared type may be a base.</summary>
internal sealed class ClassForm(Type type, RecordClasses classes)
    : StoredForm(GraphType.Class(NameOf(type), type.IsValueType))
{
    public override object ToGraph(object value, GraphSharing sharing)
    {
        if (sharing.Find(value) is { } shared)
            return shared;

        // Goes by the object's own class, not the declared one; a derived class without its own
        // StoredAs entry throws here. The hook on the next line runs before any field is read, so
        // it can still fill them.
        var stored = classes.Of(value.GetType());
        (value as IStoredHooks)?.OnSerializing();
        var graph = new GraphObject(stored.Stored);
        // A structure is boxed anew each time it is fetched, so its identity means nothing and
        // keeping it would gain nothing.
        if (!type.IsValueType)
            sharing.Keep(value, graph);
        if (value is IStoredMembers own)
        {
            own.GetObjectData(graph);
            return graph;
        }
        foreach (var field in stored.Fields)
        {
            var content = field.Get(value);
            graph.Add(field.Name, content is null ? null : field.Form.ToGraph(content, sharing), field.Form.Type);
        }
        return graph;
    }

    public override object FromGraph(object value, GraphSharing sharing)
    {
        // The declared type is checked here as well, since the object may have been made for a
        // member of another type.
        if (sharing.Find(value) is { } shared)
            return type.IsInstanceOfType(shared) ? shared : throw new InvalidCastException();

        var graph = (GraphObject)value;
        // A class name that isn't listed throws a GraphFormatException, which is not the kind that
        // costs just one member.
        var stored = classes.Of(graph);
        // Checked before Make, so no constructor runs for an object that doesn't fit.
        if (!stored.Type.IsAssignableTo(type))
            throw new InvalidCastException();

        var made = stored.Make();
        if (!type.IsValueType)
            sharing.Keep(value, made);
        if (made is IStoredMembers own)
        {
            own.SetObjectData(graph);
            return made;
        }
        // The order of Fields counts: in a class derived from a list, _items fills it and _size
        // then cuts the free places. Four stored places with a size of 3 leave three items.
        foreach (var field in stored.Fields)
        {
            // A field that the graph lacks keeps the value from the constructor.
            if (!graph.TryGet(field.Name, out var content))
                continue;
            try
            {
                // A structure is changed inside its box, and that same box is returned. Null sets
                // a number to zero.
                field.Set(made, content is null ? null : field.Form.FromGraph(content, sharing));
            }
            catch (InvalidCastException)
            {
                // The field keeps what the constructor gave it; the rest of the object is sound.
            }
        }
        // Only noted, as objects in a cycle may still be half filled now. Objects held by this one
        // stand before it in the list, except where a cycle leads back.
        if (made is IStoredHooks hooks)
            sharing.AfterReading.Add(hooks);
        return made;
    }
}

internal static class StoredFormExtensions
{
    /// <summary>
    /// Null becomes the type's default, so 0 for an int. The cast also unboxes a bare int to int?,
    /// which NullableForm relies on.
    /// </summary>
    public static T Item<T>(this StoredForm form, object? value, GraphSharing sharing) =>
        value is null ? default! : (T)form.FromGraph(value, sharing);
}

/// <summary>What has been turned already, so that an object that stands in two places stays one, and cycles end.</summary>
internal sealed class GraphSharing
{
    /// <summary>
    /// Compares by reference: two separate objects that call themselves equal must stay two. Keys
    /// are the objects turned from, values what they became, in either direction.
    /// </summary>
    private readonly Dictionary<object, object> _turned = new(ReferenceEqualityComparer.Instance);

    public List<IStoredHooks> AfterReading { get; } = [];

    public object? Find(object value) => _turned.GetValueOrDefault(value);

    public void Keep(object value, object turned) => _turned[value] = turned;
}
