using System.Reflection;
using System.Runtime.CompilerServices;

namespace Zorvishek.School.Core;

/// <summary>The class behind a log line as the log names it.</summary>
public readonly record struct LogCaller(string Key, string ShortName, string Namespace)
{
    public static LogCaller Of(MethodBase? method, string memberName)
    {
        if (method is null)
            return new(memberName, "", "");
        if (method.DeclaringType is null)
            return new("NoType", "NoType", "");

        var type = WrittenClass(method.DeclaringType);
        if (string.IsNullOrEmpty(type.Namespace))
            return new(memberName.Length > 0 ? $"MissFN_{memberName}" : "NoAnyName", type.Name, "");

        return new(type.FullName ?? $"{type.Namespace}.{type.Name}", type.Name, type.Namespace);
    }

    /// <summary>Async methods and lambdas run in classes that the compiler made inside the written one.</summary>
    private static Type WrittenClass(Type type)
    {
        while (type.IsDefined(typeof(CompilerGeneratedAttribute), inherit: false) && type.DeclaringType is { } outer)
            type = outer;
        return type;
    }
}
