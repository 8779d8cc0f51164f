/*
 * Wraps BinaryFormatter so that its output carries the program's stored names and its input is
 * resolved back to the program's types. Writing goes through BindToName and NameOf, reading
 * through BindToType and Resolve, and both directions must agree on GraphType.Library as the
 * assembly name. The constructor collects the types that may be found by name. Both mappings are
 * cached per instance, while a new BinaryFormatter is made for each call.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Runtime.Serialization;
using System.Runtime.Serialization.Formatters;
using System.Runtime.Serialization.Formatters.Binary;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests;

/// <summary>The runtime's own formatter, which judges ours. It knows the program's classes by their stored names.</summary>
internal sealed class RuntimeFormatter : SerializationBinder
{
    private readonly Dictionary<string, Type> _types;
    private readonly ConcurrentDictionary<Type, string?> _names = new();
    private readonly ConcurrentDictionary<(string, string), Type> _bound = new();

    /// <summary>
    /// Enums and interfaces are taken without the attribute, as StoredName gives them a fallback
    /// name. That name ignores the namespace, so two types may share it; DistinctBy then keeps the
    /// first, where ToDictionary alone would throw.
    /// </summary>
    public RuntimeFormatter(params IEnumerable<Assembly> assemblies) =>
        _types = assemblies
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsDefined(typeof(StoredAsAttribute)) || type.IsEnum || type.IsInterface)
            .DistinctBy(StoredName)
            .ToDictionary(StoredName);

    public ISurrogateSelector? Surrogates { get; init; }

    public byte[] Write(object graph)
    {
        var stream = new MemoryStream();
        Formatter().Serialize(stream, graph);
        return stream.ToArray();
    }

    public object Read(byte[] bytes) => Formatter().Deserialize(new MemoryStream(bytes));

    public override void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        // Nothing keeps the runtime's own name, which is right for all that holds no class of ours.
        typeName = _names.GetOrAdd(serializedType, NameOf);
        assemblyName = IsOurs(serializedType) ? GraphType.Library : null;
    }

    public override Type BindToType(string assemblyName, string typeName) =>
        _bound.GetOrAdd(
            (assemblyName, typeName),
            names =>
            {
                var name = TypeName.Parse(names.Item2);
                // A plain name from our library is looked up directly, and a name missing from
                // _types throws. Arrays, generics and the runtime's types go through Resolve.
                return names.Item1 == GraphType.Library && name.IsSimple ? _types[name.FullName] : Resolve(name);
            }
        );

    /// <summary>
    /// Takes the name apart from the outside in: for a list of weeks the definition comes from the
    /// core library and the argument from _types. For the runtime's types only the full name is
    /// used, because the stored assembly name is the old mscorlib, whereas the types are found
    /// wherever object lives.
    /// </summary>
    private Type Resolve(TypeName name) =>
        name.IsArray ? Resolve(name.GetElementType()).MakeArrayType()
        : name.IsConstructedGenericType
            ? Resolve(name.GetGenericTypeDefinition()).MakeGenericType([.. name.GetGenericArguments().Select(Resolve)])
        : name.AssemblyName?.FullName == GraphType.Library ? _types[name.FullName]
        : typeof(object).Assembly.GetType(name.FullName, throwOnError: true)!;

    /// <summary>
    /// Null means that the runtime's own name will do. A generic type is spelled out with each
    /// argument and its assembly, since an argument may be one of ours at any depth:
    /// List&lt;Lesson&gt; becomes the full name of List`1 followed by [[Tests.Lesson, library]].
    /// </summary>
    private static string? NameOf(Type type)
    {
        if (IsOurs(type))
            return type.IsArray ? $"{NameOf(type.GetElementType()!)}[]" : StoredName(type);
        if (!type.IsGenericType)
            return null;
        var arguments = type.GetGenericArguments()
            .Select(argument =>
                $"[{NameOf(argument) ?? argument.FullName}, {(IsOurs(argument) ? GraphType.Library : "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089")}]"
            );
        return $"{type.GetGenericTypeDefinition().FullName}[{string.Join(',', arguments)}]";
    }

    /// <summary>
    /// A generic list of our classes is not ours, because List itself belongs to the core library;
    /// an array is judged by its element type.
    /// </summary>
    private static bool IsOurs(Type type) =>
        type.Assembly != typeof(object).Assembly && (!type.IsArray || IsOurs(type.GetElementType()!));

    /// <summary>
    /// Tool, which has no attribute, becomes Core.Tool.
    /// </summary>
    private static string StoredName(Type type) =>
        type.GetCustomAttribute<StoredAsAttribute>()?.Name ?? $"Core.{type.Name}";

    private BinaryFormatter Formatter() =>
        new()
        {
            Binder = this,
            SurrogateSelector = Surrogates,
            TypeFormat = FormatterTypeStyle.TypesAlways,
            AssemblyFormat = FormatterAssemblyStyle.Simple,
        };
}
