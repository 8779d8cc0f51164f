using System.Reflection;
using Autofac;

namespace Zorvishek.School.Core;

/// <summary>
/// Gives services to objects that a reader made: accounts, children, courses, lessons and games. Such an object
/// declares a public method <c>Construct</c> and names in it what it needs.
/// </summary>
public sealed class RecordServices(ILifetimeScope scope)
{
    public T Fill<T>(T record)
        where T : class
    {
        for (var type = record.GetType(); type is not null; type = type.BaseType)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
            if (type.GetMethod("Construct", own) is not { } construct)
                continue;

            var services = construct.GetParameters().Select(p => scope.Resolve(p.ParameterType));
            construct.Invoke(record, [.. services]);
        }
        return record;
    }
}
