using System.Collections;
using System.Reflection;

namespace Zorvishek.Records;

/// <summary>One field of an object that is stored as it is, under the name that the runtime's formatter gives it.</summary>
internal sealed record PlainField(string Name, StoredForm Form, Func<object, object?> Get, Action<object, object?> Set)
{
    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public static IEnumerable<PlainField> Of(Type type, RecordClasses classes)
    {
        var fields = type.GetFields(All).Where(field => !IsList(field.DeclaringType!));
        foreach (var field in fields.Where(IsStored))
            yield return Make(field, field.Name);

        for (var above = type.BaseType; above is not null && above != typeof(object); above = above.BaseType)
        {
            if (IsList(above))
            {
                foreach (var field in OfList(above, classes))
                    yield return field;
                yield break;
            }

            // Private fields of the classes above are out of reach by their own name and carry that of their class.
            var name = above.GetCustomAttribute<StoredAsAttribute>()?.Name.Split('.', '+')[^1] ?? above.Name;
            foreach (var field in above.GetFields(All).Where(f => f.IsPrivate && IsStored(f)))
                yield return Make(field, $"{name}+{field.Name}");
        }

        PlainField Make(FieldInfo field, string name) =>
            new(name, RecordMember.Describe(field, field.FieldType, classes), field.GetValue, field.SetValue);
    }

    private static bool IsList(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    private static bool IsStored(FieldInfo field)
    {
        if (field.FieldType.IsAssignableTo(typeof(Delegate)) || field.IsDefined(typeof(NotStoredAttribute)))
            return false;

        // An automatic property's field: the mark stands on the property.
        var end = field.Name.IndexOf(">k__BackingField", StringComparison.Ordinal);
        return end < 0
            || field.DeclaringType!.GetProperty(field.Name[1..end], All)?.IsDefined(typeof(NotStoredAttribute)) != true;
    }

    /// <summary>A class that is itself a list keeps the list's places beside its own fields.</summary>
    private static IEnumerable<PlainField> OfList(Type list, RecordClasses classes)
    {
        var items = classes.FormOf(list.GetGenericArguments()[0].MakeArrayType());
        var number = classes.FormOf(typeof(int));
        yield return new("_items", items, Items, (owner, value) => Fill((IList)owner, (Array?)value));
        yield return new(
            "_size",
            number,
            owner => ((IList)owner).Count,
            (owner, value) => Cut((IList)owner, (int)value!)
        );
        yield return new("_version", number, _ => 0, (_, _) => { });

        object Items(object owner)
        {
            var array = Array.CreateInstance(list.GetGenericArguments()[0], ((IList)owner).Count);
            ((IList)owner).CopyTo(array, 0);
            return array;
        }
    }

    private static void Fill(IList list, Array? items)
    {
        list.Clear();
        foreach (var item in items ?? Array.Empty<object>())
            list.Add(item);
    }

    /// <summary>The stored places include free ones behind the last item.</summary>
    private static void Cut(IList list, int count)
    {
        while (list.Count > Math.Max(count, 0))
            list.RemoveAt(list.Count - 1);
    }
}
