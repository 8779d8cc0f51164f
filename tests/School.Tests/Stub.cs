using System.Reflection;

namespace Zorvishek.School.Tests;

/// <summary>
/// An object of a wide interface of which a test needs two properties: it keeps what is set, and does nothing else.
/// <code>var child = Stub.Of&lt;IChild&gt;(("ID", 3));</code>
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

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        var property = method!.Name[(method.Name.IndexOf('_') + 1)..];
        if (method.Name.StartsWith("set_", StringComparison.Ordinal))
            _values[property] = arguments![0];

        var type = method.ReturnType;
        return _values.TryGetValue(property, out var value) && method.Name.StartsWith("get_", StringComparison.Ordinal)
                ? value
            : type.IsValueType && type != typeof(void) ? Activator.CreateInstance(type)
            : null;
    }
}
