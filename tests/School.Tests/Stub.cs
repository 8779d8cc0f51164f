using System.Reflection;

namespace Zorvishek.School.Tests;

/// <summary>
/// An object of a wide interface of which a test needs two members: it keeps what is set, and does nothing else.
/// A method answers the value that stands under its name, or runs the action.
/// <code>var child = Stub.Of&lt;IChild&gt;(("ID", 3), ("Load", () => loaded = true));</code>
/// </summary>
public class Stub : DispatchProxy
{
    private readonly Dictionary<string, object?> _values = [];

    public static T Of<T>(params ReadOnlySpan<(string Property, object? Value)> values)
        where T : class
    {
        var stub = Create<T, Stub>();
        Set(stub, values);
        return stub;
    }

    /// <summary>Sets properties that the interface only reads.</summary>
    public static void Set(object stub, params ReadOnlySpan<(string Property, object? Value)> values)
    {
        foreach (var (property, value) in values)
            ((Stub)stub)._values[property] = value;
    }

    /// <summary>Raises an event for the one who listened last.</summary>
    public static void Raise(object stub, string name) => ((Action?)((Stub)stub)._values[name])?.Invoke();

    /// <inheritdoc cref="Raise(object, string)"/>
    public static void Raise<T>(object stub, string name, T argument) =>
        ((Action<T>?)((Stub)stub)._values[name])?.Invoke(argument);

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        var accessor = method!.IsSpecialName;
        var member = accessor ? method.Name[(method.Name.IndexOf('_') + 1)..] : method.Name;
        if (accessor && !method.Name.StartsWith("get_", StringComparison.Ordinal))
        {
            var isGone = method.Name.StartsWith("remove_", StringComparison.Ordinal);
            _values[member] = isGone ? null : arguments![0];
            return null;
        }

        var type = method.ReturnType;
        return _values.GetValueOrDefault(member) switch
        {
            Delegate action when !accessor => action.DynamicInvoke(
                action.Method.GetParameters().Length == 0 ? null : arguments
            ),
            null when type.IsValueType && type != typeof(void) => Activator.CreateInstance(type),
            var value => value,
        };
    }
}
